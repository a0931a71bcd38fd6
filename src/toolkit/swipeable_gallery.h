// An endless strip of pictures that slides one step at a time:
//
//   C' A B C A'       A is in view at first
//
// The copies at the ends make room for a slide beyond the last picture. After it the strip jumps to the real one, which
// nobody sees.
#pragma once

#include <vector>

#include "engine/controls.h"

namespace toolkit {

class SwipeableGallery : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;

  void SetContent(std::vector<engine::PictureRef> content);  // in place of all that it shows
  void Move(int direction);                                  // -1: the previous one, 1: the next
  void ResetSize();                                          // as it was at the start, and lays out anew

  engine::Ref<engine::SceneObject> container;   // its first child, an image, is the template of all slots
  engine::Ref<engine::SceneObject> navigation;  // two children, with a button as the first child of each
  bool hasNavigation = true;
  bool isScalable = false;  // a step is as wide as the gallery, whatever the pictures are
  engine::Ease transitionEase = engine::Ease::OutSine;
  float transitionTime = 0.3f;  // seconds
  float padding = 40;
  std::vector<engine::PictureRef> images;

 private:
  void Build();
  void EndSlide();
  void ShowSlot(int index);
  void SetButtonsInteractable(bool interactable);
  engine::Ref<engine::SceneObject> Slot(int index) const { return container->Child(index); }
  int Count() const { return container->ChildCount() - 2; }  // of the real pictures

  engine::Vec2 size_;
  int currentImageIndex_ = 0;
  bool isMoving_ = false;
};

}  // namespace toolkit
