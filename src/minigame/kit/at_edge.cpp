// Keeps a thing at the same distance from the left edge of the screen, however wide that is; from the right one when
// the distance is negative:
//
//   {"name": "pexo", "at": [0, -3.3], "minigame/AtEdge": {"distance": 1.6}}
#include "engine/scene/camera.h"

namespace minigame {
namespace {
using namespace engine;

class AtEdge : public Component {
 public:
  void Fields(FieldList& f) override { f("distance", distance_); }
  void OnStart() override {
    const float edge = Camera::Main()->HalfView().x;
    Object().SetPosition(Vec2{distance_ < 0 ? edge + distance_ : distance_ - edge, Object().Position().y});
  }

 private:
  float distance_ = 0;
};
const Registered<AtEdge> kAtEdge("minigame/AtEdge");

}  // namespace
}  // namespace minigame
