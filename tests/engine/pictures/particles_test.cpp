/*
 * Steps emitters at a fixed sixtieth of a second with a seeded random source, so the number of
 * living particles can be worked out from rate, life and frames. The fixture's Run drives Step,
 * the tests switch the emitter in between, and the particles are then counted or measured. Counts
 * of streams allow one more or less, as a birth or a death may fall on either side of a frame.
 */
#include "engine/pictures/particles.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

class ParticlesTest : public testing::Test {
 protected:
  void Run(ParticleEmitter& emitter, float seconds, Vec2 at = {}) {
    // Rounds to whole frames, so 0.25 seconds are 15 steps; cutting off instead could lose a step
    // to float error.
    for (int i = 0; i < std::lround(seconds * 60); ++i) emitter.Step(1 / 60.0f, Affine::Place(at, 0, {1, 1}), random);
  }
  std::mt19937_64 random{1};
};

TEST_F(ParticlesTest, AStreamStopsWhileThoseInTheAirLiveOn) {
  ParticleEmitter emitter({.rate = 20, .life = {0.5f, 0.5f}});
  Run(emitter, 1);
  EXPECT_FALSE(emitter.IsPlaying());
  emitter.Play();
  Run(emitter, 2);
  // A rate of 20 with half a second of life keeps about 10 in the air, however long it runs.
  EXPECT_NEAR(emitter.Particles().size(), 10, 1);
  emitter.Stop();
  Run(emitter, 0.25f);
  EXPECT_NEAR(emitter.Particles().size(), 5, 1);
  EXPECT_TRUE(emitter.IsPlaying());
  Run(emitter, 0.3f);
  EXPECT_FALSE(emitter.IsPlaying());
  emitter.Play();
  Run(emitter, 0.2f);
  emitter.Stop();
  emitter.Clear();
  EXPECT_FALSE(emitter.IsPlaying());
}

TEST_F(ParticlesTest, EachPlayGivesItsBurst) {
  ParticleEmitter emitter({.rate = 0, .burst = 12, .most = 30});
  // The third burst would make 36, but the limit of 30 cuts it short.
  for (const std::size_t alive : {12, 24, 30}) {
    emitter.Play();
    Run(emitter, 0.1f);
    EXPECT_EQ(emitter.Particles().size(), alive);
  }
  ParticleEmitter timed({.rate = 60, .seconds = 0.5f, .life = {9, 9}});
  timed.Play();
  Run(timed, 2);
  EXPECT_NEAR(timed.Particles().size(), 30, 1);
  EXPECT_FALSE(timed.IsEmitting());
}

TEST_F(ParticlesTest, AQuickFingerDrawsAnEvenTrail) {
  ParticleEmitter emitter({.rate = 600, .life = {9, 9}, .speed = {0, 0}});
  // Moves the emitter to -50 before it plays; the trail must not reach back to there.
  Run(emitter, 0.1f, {-50, 0});
  emitter.Play();
  Run(emitter, 1 / 60.0f, {0, 0});
  Run(emitter, 1 / 60.0f, {10, 0});
  const auto trail = emitter.Particles();
  // Each frame gives about ten: the first ten lie at 0, the next are spread from 0 to 10, so
  // number 15 is expected near 6.
  ASSERT_NEAR(trail.size(), 20, 1);
  for (std::size_t i = 0; i < trail.size(); ++i)
    EXPECT_NEAR(trail[i].place.x, std::max(0.0f, static_cast<float>(i) - 9), 1.1f);
}

TEST_F(ParticlesTest, PresetsStayNearAndFadeSoftly) {
  for (const char* name : {"stars", "confetti", "sparkles", "smoke", "dust", "bubbles", "snow", "rain"}) {
    const auto settings = ParticlePreset(name);
    ASSERT_TRUE(settings) << name;
    ParticleEmitter emitter(*settings);
    emitter.Play();
    for (int i = 0; i < 600; ++i) {
      Run(emitter, 1 / 60.0f);
      if (i > 300) emitter.Stop();
      for (const Particle& p : emitter.Particles()) {
        ASSERT_LT(p.place.Length(), 24) << name;
        ASSERT_TRUE(p.size > 0 && p.size < 2 && p.colour.a >= 0 && p.colour.a <= 1) << name;
      }
    }
  }
  EXPECT_FALSE(ParticlePreset("lightning"));
}

}  // namespace
}  // namespace engine
