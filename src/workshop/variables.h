// Values that scenes share through a data asset: whoever holds the asset sees the same value and hears of its changes.
//
// Instead of these the app uses data assets: LoadData in engine/scene/fields.h.
#pragma once

#include <memory>
#include <string>
#include <type_traits>

#include "engine/base/events.h"
#include "engine/pictures/pictures.h"
#include "engine/scene/fields.h"
#include "engine/scene/scene_file.h"

namespace workshop {

class Variable {
 public:
  engine::Event<> OnUpdate;
  void InvokeUpdate() { OnUpdate(); }

 protected:
  bool _manualMode = false;  // fixed by the asset: code can't change it
};

template <class T>
class VariableOf : public Variable {
 public:
  void Fields(engine::FieldList& f) { f("manualMode", _manualMode)("value", _value); }

  const T& Value() const { return _value; }

  // Tells everybody, also when the value is the same as before.
  void SetValue(T value) {
    if (_manualMode) return;
    _value = std::move(value);
    OnUpdate();
  }
  void SetValue(const VariableOf& other) { SetValue(other._value); }

  void ApplyChange(T amount)
    requires(std::is_arithmetic_v<T> && !std::is_same_v<T, bool>)
  {
    SetValue(_value + amount);
  }
  void ApplyChange(const VariableOf& other)
    requires(std::is_arithmetic_v<T> && !std::is_same_v<T, bool>)
  {
    ApplyChange(other._value);
  }

 private:
  T _value{};
};

using BoolVariable = VariableOf<bool>;
using FloatVariable = VariableOf<float>;
using IntVariable = VariableOf<int>;
using StringVariable = VariableOf<std::string>;
using TemplateVariable = VariableOf<std::shared_ptr<const engine::Template>>;
using TextureVariable = VariableOf<engine::PictureRef>;

class ColorVariable : public VariableOf<engine::Colour> {
 public:
  ColorVariable() { SetValue(engine::Colour{0, 0, 0, 0}); }
};

}  // namespace workshop
