// In every test program: whatever the test before it has left, each test finds the app's own content, an
// English device and a data folder that goes with this run.
#include <gtest/gtest.h>

#include "engine/machine/content.h"
#include "engine/machine/device.h"
#include "engine/machine/files.h"
#include "temporary_folder.h"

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
    engine::SetDataFolder(data_.path);
    engine::Device() = device_;
  }
  const std::string content_ = engine::ContentFolder();
  const TemporaryFolder data_;
  engine::DeviceFacts device_;
};

// Before the first test, when all that the two stand on has been set up.
class Begin : public testing::Environment {
  void SetUp() override { testing::UnitTest::GetInstance()->listeners().Append(new FreshStart); }
};
const auto* const kBegin = testing::AddGlobalTestEnvironment(new Begin);

}  // namespace
