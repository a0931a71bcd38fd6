/*
 * Grows and shrinks an object in groups of pulses parted by pauses, in one endless task. `Play`
 * hands the token of a new cancel source to each wait and tween of that loop, and `Stop` cancels
 * it. The counter outlives a stop, so the next start goes on within the group that was left.
 */
#include "workshop/pulse.h"

#include <utility>

namespace workshop {

static const engine::Registered<Pulse> kPulse("workshop/Pulse");

void Pulse::Fields(engine::FieldList& f) {
  f("pulseCount", _pulseCount)("pulseTime", _pulseTime)("pulseDelay", _pulseDelay)("pulseScale", _pulseScale);
  f("isPlayingOnEnable", _isPlayingOnEnable);
  f.Does("Play", &Pulse::Play).Does("Stop", &Pulse::Stop);
}

void Pulse::OnEnabled() {
  if (_isPlayingOnEnable) Play();
}

void Pulse::OnDisabled() {
  KillTweens(Object());  // it stays as large as it is
  Stop();
}

void Pulse::Play() {
  // A second loop would scale the same object and share the counter.
  if (playing_) return;
  playing_.emplace();
  PulseOnAndOn(playing_->Token());
}

void Pulse::Stop() {
  if (auto playing = std::exchange(playing_, std::nullopt)) playing->Cancel();
}

engine::Task<> Pulse::PulseOnAndOn(engine::CancelToken token) {
  for (;;) {
    if (_counter == _pulseCount) {
      _counter = 0;
      co_await engine::Milliseconds(_pulseDelay * 1000, token);
    }
    ++_counter;
    co_await ScaleTo(Object(), _pulseScale, _pulseTime).Ease(engine::Ease::InOutSine).With(token);
    co_await ScaleTo(Object(), 1, _pulseTime).Ease(engine::Ease::InOutSine).With(token);
  }
}

}  // namespace workshop
