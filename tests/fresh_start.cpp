// In every test program: whatever the test before it has left, each test finds the app's own content and an English device.
#include <gtest/gtest.h>

#include "engine/machine/content.h"
#include "engine/machine/device.h"

namespace {

class FreshStart : public testing::EmptyTestEventListener {
 public:
  FreshStart() {
    engine::SetDeviceLanguage("en");
    device_ = engine::Device();
  }

 private:
  void OnTestStart(const testing::TestInfo&) override {
    engine::SetContentFolder(content_);
    engine::Device() = device_;
  }
  const std::string content_ = engine::ContentFolder();
  engine::DeviceFacts device_;
};

// Before the first test, when all that the two stand on has been set up.
class Begin : public testing::Environment {
  void SetUp() override { testing::UnitTest::GetInstance()->listeners().Append(new FreshStart); }
};
const auto* const kBegin = testing::AddGlobalTestEnvironment(new Begin);

}  // namespace
