/*
 * Gives each tracked object a numbered place in one table and reuses places that were let go, with
 * a new turn so that old references no longer match.
 */
#include "engine/base/ref.h"

namespace engine {
namespace {
std::vector<std::uint32_t>& FreePlaces() {
  static auto* free = new std::vector<std::uint32_t>;  // outlives every static that still holds objects
  return *free;
}
}  // namespace

std::vector<Tracked::Entry>& Tracked::Table() {
  static auto* table = new std::vector<Entry>;
  return *table;
}

Tracked::Tracked() {
  auto& table = Table();
  auto& free = FreePlaces();
  if (free.empty()) {
    place_ = static_cast<std::uint32_t>(table.size());
    table.push_back({this, 1});
  } else {
    place_ = free.back();
    free.pop_back();
    table[place_].thing = this;
  }
}

Tracked::~Tracked() { LetGo(); }

void Tracked::LetGo() {
  if (letGo_) return;
  letGo_ = true;
  auto& entry = Table()[place_];
  entry.thing = nullptr;
  // Turn 0 marks a Ref that points to nothing, so a counter that wraps skips it.
  if (++entry.turn == 0) entry.turn = 1;
  FreePlaces().push_back(place_);
}

}  // namespace engine
