// The turning circle that any screen shows while it waits for something. One for the whole run. (A page of the parents'
// area has its own, the Preloader; the bar that fills in the menu is LoadingScreenController.)
//
//   LoadingLayer::ShowLoadingLayer();
//
// It doesn't count: one hide ends any number of shows.
#pragma once

#include "engine/scene/world.h"

namespace toolkit {

class LoadingLayer : public engine::Component {
 public:
  static void ShowLoadingLayer();
  static void HideLoadingLayer();

  void Fields(engine::FieldList& f) override { f("clockwiseRotation", _clockwiseRotation); }
  void OnStart() override;

 private:
  static void SetShown(bool shown);
  static inline engine::PerRun<engine::Ref<LoadingLayer>> _instance;
  static inline engine::PerRun<engine::Ref<engine::SceneObject>> _loaderObject;  // its first child
  bool _clockwiseRotation = true;                                                // the drawn one turns the other way
};

}  // namespace toolkit
