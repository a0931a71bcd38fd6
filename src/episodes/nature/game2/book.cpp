#include "episodes/nature/game2/book.h"

#include <utility>

#include "minigame/kit/home.h"

namespace nature::game2 {
namespace {
const Registered<Book> kBook("nature.game2/Book");
constexpr float kHalfTurn = 0.35f;
constexpr int kAbove = 0;  // the order of the page that turns
}  // namespace

Task<> Book::Turn(Ref<SceneObject> page) {
  const auto turning = std::exchange(rightPage_, page);
  page->SetActive(true);
  minigame::SetOrderOfAll(turning, kAbove);
  turning->SetParent(leaf);
  co_await TurnCardTo(leaf, 90, kHalfTurn).Ease(Ease::InSine);
  turning->SetActive(false);
  blank->SetActive(true);
  co_await TurnCardTo(leaf, 180, kHalfTurn).Ease(Ease::OutSine);
  left->SetActive(true);
  if (const auto found = left->Child(turning->name)) found->SetActive(true);
  blank->SetActive(false);
  leaf->SetCardTurn(0);
}

}  // namespace nature::game2
