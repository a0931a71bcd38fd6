#include "minigame/kit/thought_bubble.h"

#include <ranges>

namespace minigame {
namespace {
const Registered<ThoughtBubble> kThoughtBubble("minigame/ThoughtBubble");
}

void ThoughtBubble::Fields(FieldList& f) {
  f("parts", parts)("item", item)("head", head)("partSeconds", partSeconds)("hideSeconds", hideSeconds);
  f("showEase", showEase)("hideEase", hideEase)("hidesTogether", hidesTogether);
}

void ThoughtBubble::OnCreated() {
  if (head != Vec2()) {
    parts.at(0)->SetLocalPosition(head);
    parts.at(1)->SetLocalPosition(head * 0.77f);
  }
  Close();
}

void ThoughtBubble::Close() {
  running_.Kill();
  for (const auto& part : parts) {
    KillTweens(part);
    part->SetScale(0);
  }
  item->Object().SetScale(0);
}

Task<> ThoughtBubble::Show(PictureRef picture, float itemScale, Callback<> onFirstPart) {
  Close();
  item->SetPicture(std::move(picture));
  running_ = Sequence();
  for (const auto& part : parts) {
    running_.Add(ScaleTo(part, 1, partSeconds).Ease(showEase));
    if (part == parts.front()) running_.Call(onFirstPart);
  }
  running_.Add(ScaleTo(item->Object(), itemScale, partSeconds).Ease(showEase));
  co_await running_;
}

Task<> ThoughtBubble::Hide() {
  running_.Kill();
  running_ = Sequence();
  running_.Add(ScaleTo(item->Object(), 0, hideSeconds).Ease(hideEase));
  for (const auto& part : std::views::reverse(parts)) {
    const Tween closes = ScaleTo(part, 0, hideSeconds).Ease(hideEase);
    if (hidesTogether && part != parts.back()) running_.Join(closes);
    else running_.Add(closes);
  }
  co_await Seconds(hideSeconds);
}

}  // namespace minigame
