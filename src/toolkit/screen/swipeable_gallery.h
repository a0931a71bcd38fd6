// An endless strip of pictures that slides one step at a time:
//
//   C' A B C A'       A is in view at first
//
// The copies at the ends make room for a slide beyond the last picture. After it the strip jumps to the real one, which
// nobody sees.
#pragma once

#include <vector>

#include "engine/screen/controls.h"

namespace toolkit {

class SwipeableGallery : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;

  void SetContent(std::vector<engine::PictureRef> content);  // in place of all that it shows
  void Move(int direction);                                  // -1: the previous one, 1: the next
  void ResetSize();                                          // as it was at the start, and lays out anew

  engine::Ref<engine::SceneObject> _container;   // its first child, an image, is the template of all slots
  engine::Ref<engine::SceneObject> _navigation;  // two children, with a button as the first child of each
  bool _hasNavigation = true;
  bool _isScalable = false;  // a step is as wide as the gallery, whatever the pictures are
  engine::Ease _transitionEase = engine::Ease::OutSine;
  float _transitionTime = 0.3f;  // seconds
  float _padding = 40;
  std::vector<engine::PictureRef> _images;

 private:
  void Build();
  void EndSlide();
  void ShowSlot(int index);
  void SetButtonsInteractable(bool interactable);
  engine::Ref<engine::SceneObject> Slot(int index) const { return _container->Child(index); }
  int Count() const { return _container->ChildCount() - 2; }  // of the real pictures

  engine::Vec2 _size;
  int _currentImageIndex = 0;
  bool _isMoving = false;
};

}  // namespace toolkit
