#include "toolkit/swipeable_gallery.h"

#include "engine/world.h"

using engine::Image;
using engine::Vec2;

namespace toolkit {

static const engine::Registered<SwipeableGallery> kSwipeableGallery("toolkit/SwipeableGallery");

void SwipeableGallery::Fields(engine::FieldList& f) {
  f("container", container)("navigation", navigation)("hasNavigation", hasNavigation)("isScalable", isScalable);
  f("transitionEase", transitionEase)("transitionTime", transitionTime)("padding", padding)("images", images);
  f.Does("Move", &SwipeableGallery::Move).Does("ResetSize", &SwipeableGallery::ResetSize);
}

void SwipeableGallery::OnCreated() {
  size_ = Object().Get<engine::Rectangle>()->Size();
  Build();
}

void SwipeableGallery::SetContent(std::vector<engine::PictureRef> content) {
  EndSlide();  // it would go on over the new strip
  for (int i = container->ChildCount(); i-- > 1;) DestroyNow(Slot(i));
  images = std::move(content);
  Build();
}

void SwipeableGallery::Build() {
  if (images.empty()) return;
  const auto original = Slot(0);
  const Vec2 first = original->LocalPosition().XY();
  const float step = isScalable ? Object().Get<engine::Rectangle>()->Size().x : images.back()->Size().x + padding;

  original->Get<Image>()->picture = images.back();
  const auto addSlot = [&](const engine::PictureRef& picture) {
    const float x = first.x + step * static_cast<float>(container->ChildCount());
    engine::SceneObject& slot = Copy(original, container);
    slot.Get<Image>()->picture = picture;
    slot.SetLocalPosition(Vec2{x, first.y});
  };
  for (const auto& picture : images) addSlot(picture);
  addSlot(images.front());

  ShowSlot(1);
  navigation->SetActive(hasNavigation && images.size() > 1);
}

void SwipeableGallery::Move(int direction) {
  const int target = currentImageIndex_ + direction;
  if (isMoving_ || target < 0 || target >= container->ChildCount()) return;
  SetButtonsInteractable(false);
  isMoving_ = true;
  currentImageIndex_ = target;
  MoveLocalXTo(container, -Slot(target)->LocalPosition().x, transitionTime)
      .Ease(transitionEase)
      .Then({this, [this] { EndSlide(); }});
}

void SwipeableGallery::EndSlide() {
  if (!isMoving_) return;
  KillTweens(container);
  ShowSlot(currentImageIndex_ == 0 ? Count() : currentImageIndex_ > Count() ? 1 : currentImageIndex_);
  isMoving_ = false;
  SetButtonsInteractable(true);
}

void SwipeableGallery::ShowSlot(int index) {
  currentImageIndex_ = index;
  container->SetLocalPosition(Vec2{-Slot(index)->LocalPosition().x, container->LocalPosition().y});
}

void SwipeableGallery::SetButtonsInteractable(bool interactable) {
  for (int i = 0; i < 2; ++i) navigation->Child(i)->Child(0)->Get<engine::Button>()->interactable = interactable;
}

void SwipeableGallery::ResetSize() {
  Object().Get<engine::Rectangle>()->SetSize(size_);
  const bool wasActive = Object().IsActiveSelf();  // switching it over and back lets everything around it lay out anew
  Object().SetActive(!wasActive);
  Object().SetActive(wasActive);
}

}  // namespace toolkit
