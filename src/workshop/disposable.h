// Base classes for what can be disposed of once. A second time is a mistake of the caller and throws.
//
// Instead of this the app uses components, whose tasks end with them, and CancelSource: engine/scene/tasks.h.
#pragma once

#include <stdexcept>

#include "engine/scene/tasks.h"

namespace workshop {

struct ObjectDisposedError : std::logic_error {
  using std::logic_error::logic_error;
};

class Disposable {
 public:
  virtual ~Disposable() = default;
  bool IsDisposed() const { return isDisposed_; }
  virtual void Dispose();

 protected:
  void ThrowIfDisposed() const;  // names the class
  bool isDisposed_ = false;
};

// Its waits end with it: co_await Seconds(5, Token()).
class DisposableWithCts : public Disposable {
 public:
  const engine::CancelToken& Token() const { return cts_.Token(); }
  void Dispose() override;

 protected:
  engine::CancelSource cts_;
};

}  // namespace workshop
