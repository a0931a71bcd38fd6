#include "engine/base/json.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

std::string Nested(int levels) { return std::string(levels, '[') + std::string(levels, ']'); }

// All that is done with a nested answer goes as deep as it does, and a server could send any depth.
TEST(JsonTest, WhatIsNestedTooDeeplyIsRefused) {
  EXPECT_EQ(Json::Parse(Nested(150), "list").Write(), Nested(150));
  EXPECT_THROW(Json::Parse(Nested(1000000), "list"), JsonError);
  std::string objects;
  for (int i = 0; i < 30000; ++i) objects += R"({"a":)";
  EXPECT_THROW(Json::Parse(objects, "objects"), JsonError);
  const std::string quoted = R"(["\"\\", ")" + std::string(5000, '[') + "\"]";
  EXPECT_EQ(Json::Parse(quoted, "text").Items().size(), 2u) << "brackets in a text are letters";
}

}  // namespace
}  // namespace engine
