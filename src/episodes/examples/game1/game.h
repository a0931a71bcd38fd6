// Three shapes find their holes in a board: how a game is made with the drag system.
// An older way to drag things. New games take the pieces of minigame/kit/, first of all drag_to_place.h.
#pragma once

#include "episodes/examples/example_game.h"
#include "minigame/dragsystem/default_drag_handler.h"
#include "minigame/hint_timers.h"

namespace Examples::Example1 {
using namespace minigame::DragSystem;

enum class ShapeType { Square, Triangle, Circe };

class GameItem;

class GameSlot : public BaseSlot {
 public:
  void Fields(FieldList& f) override;
  Example1::ShapeType ShapeType{};
  Ref<GameItem> Item;  // the one that was put into it
};

class GameItem : public DefaultDragHandler {
 public:
  void Fields(FieldList& f) override;
  Example1::ShapeType ShapeType{};

  bool IsCanSetInSlot(Ref<BaseSlot> baseSlot) override;
  Task<> SetInSlot(Ref<BaseSlot> baseSlot) override;
};

class GameItemsFactory {
 public:
  void Fields(FieldList& f);
  Ref<GameItem> CreateSquare() const { return Create(SquareTemplate); }
  Ref<GameItem> CreateTriangle() const { return Create(TriangleTemplate); }
  Ref<GameItem> CreateCircle() const { return Create(CircleTemplate); }

  Ref<SceneObject> ItemsParent, SquareTemplate, TriangleTemplate, CircleTemplate;

 private:
  Ref<GameItem> Create(Ref<SceneObject> original) const { return Copy(original, ItemsParent).Get<GameItem>(); }
};

class Game : public ExampleGame {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  void CheckWin(Ref<BaseSlot> slot);
  bool IsWin() const;

 private:
  void ShowHint();  // after a while in which nothing happens

  Example1::GameItemsFactory GameItemsFactory;
  std::vector<Ref<GameSlot>> slots_;
  std::vector<Ref<GameItem>> items_;
  Ref<HintManager> hint_;
};

}  // namespace Examples::Example1

namespace engine {
template <>
struct EnumNames<Examples::Example1::ShapeType> {
  static constexpr const char* kNames[] = {"Square", "Triangle", "Circe"};
};
}  // namespace engine
