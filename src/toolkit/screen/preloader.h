// The turning circle on a page of the parents' area, in place of what is not there yet. (For the whole screen there is
// LoadingLayer, for the content of a card LoadingScreenController.)
#pragma once

#include "engine/screen/canvas_items.h"

namespace toolkit {

// A turning circle over what is being loaded. It goes by itself when nobody hides it for ten seconds.
class Preloader : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void Show();
  void Hide();
  void Rotate();

  float _speed = 1;                          // seconds for one turn
  engine::Ref<engine::SceneObject> _circle;  // carries an image

 private:
  engine::Task<> HideLater();
};

}  // namespace toolkit
