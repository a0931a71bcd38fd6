/*
 * Grows and shrinks its object in an endless loop that Stop ends through a cancel token. playing_
 * holds a value while the loop is wanted, so a second Play changes nothing.
 */
#include "toolkit/pulse.h"

#include <utility>

namespace toolkit {

static const engine::Registered<Pulse> kPulse("toolkit/Pulse");

void Pulse::Fields(engine::FieldList& f) {
  f("pulseCount", pulseCount)("pulseTime", pulseTime)("pulseDelay", pulseDelay)("pulseScale", pulseScale);
  f("isPlayingOnEnable", isPlayingOnEnable);
  f.Does("Play", &Pulse::Play).Does("Stop", &Pulse::Stop);
}

void Pulse::OnEnabled() {
  if (isPlayingOnEnable) Play();
}

void Pulse::OnDisabled() {
  KillTweens(Object());  // it stays as large as it is
  Stop();
}

void Pulse::Play() {
  if (playing_) return;
  playing_.emplace();
  PulseOnAndOn(playing_->Token());
}

void Pulse::Stop() {
  // Emptying playing_ lets a later Play start anew, and makes a second Stop harmless.
  if (auto playing = std::exchange(playing_, std::nullopt)) playing->Cancel();
}

engine::Task<> Pulse::PulseOnAndOn(engine::CancelToken token) {
  for (;;) {
    // With pulseCount 2 the counter starts at 2: pause, reset to 0, pulses at 1 and 2, pause
    // again.
    if (counter_ == pulseCount) {
      counter_ = 0;
      co_await engine::Milliseconds(pulseDelay * 1000, token);
    }
    ++counter_;
    co_await ScaleTo(Object(), pulseScale, pulseTime).Ease(engine::Ease::InOutSine).With(token);
    co_await ScaleTo(Object(), 1, pulseTime).Ease(engine::Ease::InOutSine).With(token);
  }
}

}  // namespace toolkit
