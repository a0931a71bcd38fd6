// A picture book. At first it is closed; then each turn takes the right-hand page over to the left and bares the next one.
//
//   co_await book->Turn(page);
#pragma once

#include "engine/scene/tasks.h"
#include "engine/scene/world.h"

namespace nature::game2 {
using namespace engine;

class Book : public Component {
 public:
  void Fields(FieldList& f) override { f("left", left)("leaf", leaf)("blank", blank)("cover", rightPage_); }

  // The page lies in the book already, on the right side, and is not active yet.
  Task<> Turn(Ref<SceneObject> page);

  Ref<SceneObject> left;   // the left-hand page. Its children, named like pages, show what was found on them
  Ref<SceneObject> leaf;   // what turns, about the middle of the book
  Ref<SceneObject> blank;  // its back side

 private:
  Ref<SceneObject> rightPage_;
};

}  // namespace nature::game2
