// A bubble above a figure's head that shows what it thinks of. Its circles open one after the other, then the picture:
//
//   {"name": "bubble", "at": [-0.5, 3.8], "copy": "templates/thought-bubble",
//    "minigame/ThoughtBubble": {"head": [-2.4, -1.8]}}
//
//   bubble->Show(hat, 0.7f);
//   co_await bubble->Hide();
//
// Everything begins closed. Showing and hiding may come at any time, also in the middle of each other.
#pragma once

#include <vector>

#include "engine/pictures/pictures.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/tasks.h"
#include "engine/scene/tweens.h"

namespace minigame {
using namespace engine;

class ThoughtBubble : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;

  std::vector<Ref<SceneObject>> parts;  // in the order in which they open
  Ref<Sprite> item;
  Vec2 head;  // whose thought it is, seen from the cloud: the circles lead there. Without it they stay where they are
  float partSeconds = 0.375f;  // for each part and for the picture
  float hideSeconds = 0.25f;   // for the picture, then for the parts
  Ease showEase = Ease::OutBack, hideEase = Ease::InBack;
  bool hidesTogether = true;  // else the parts close one after the other, the last one first

  // `onFirstPart` is called when the first circle is open. Ends when the picture is there.
  Task<> Show(PictureRef picture, float itemScale = 1, Callback<> onFirstPart = {});
  Task<> Hide();  // ends when the picture is gone; the circles still close
  void Close();   // at once

 private:
  Sequence running_;
};

}  // namespace minigame
