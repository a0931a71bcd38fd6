/*
 * Steps a World by hand to pin down which addresses raise the static flag s_isDeeplinkActivated
 * and how long after the link, be it given to the manager directly or through LinkOpened before
 * any manager exists.
 */
#include "toolkit/scene/deep_link.h"

#include <gtest/gtest.h>

using namespace engine;
using toolkit::ProcessDeepLinkMngr;

TEST(DeepLink, OnlyTheMainPageIsKnown) {
  for (const auto& [url, opens] : {std::pair{"app://open?main", true},
                                   {"app://open?main?more", true},
                                   {"app://open", false},
                                   {"app://open?Main", false},
                                   {"app://open?main&a=1", false},
                                   {"main", false},
                                   {"?", false}}) {
    World world;
    auto& manager = MakeObject("links").Add<ProcessDeepLinkMngr>();
    manager.OnDeepLinkActivated(url);
    // The flag rises between 0.7 and 0.8 s, so both sides of that moment are checked.
    world.Step(0.7);
    EXPECT_FALSE(*ProcessDeepLinkMngr::s_isDeeplinkActivated) << url;
    world.Step(0.1);
    EXPECT_EQ(*ProcessDeepLinkMngr::s_isDeeplinkActivated, opens) << url;
  }
}

TEST(DeepLink, WaitsForTheAppToStartAndComesAtAnyLaterMoment) {
  World world;
  ProcessDeepLinkMngr::LinkOpened("app://open?main");
  world.Step(1);
  MakeObject("links").Add<ProcessDeepLinkMngr>();
  for (int i = 0; i < 2; ++i) {
    world.Step(0.1);
    EXPECT_FALSE(*ProcessDeepLinkMngr::s_isDeeplinkActivated);
    world.Step(0.8);
    // Lowers the flag again, so that round two proves a second link.
    EXPECT_TRUE(std::exchange(*ProcessDeepLinkMngr::s_isDeeplinkActivated, false));
    ProcessDeepLinkMngr::LinkOpened("app://open?main");
  }
}
