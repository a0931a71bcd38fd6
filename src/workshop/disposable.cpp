/*
 * Lets an object be disposed of once, by a flag that ThrowIfDisposed checks before Dispose sets
 * it.
 */
#include "workshop/disposable.h"

#include "toolkit/utils/type_name.h"

namespace workshop {

void Disposable::ThrowIfDisposed() const {
  if (isDisposed_) throw ObjectDisposedError(toolkit::FullNameOf(typeid(*this)) + " has been disposed of already");
}

void Disposable::Dispose() {
  ThrowIfDisposed();
  isDisposed_ = true;
}

// The base call goes first: on a second disposal it throws before cts_ is touched.
void DisposableWithCts::Dispose() {
  Disposable::Dispose();
  cts_.Cancel();
}

}  // namespace workshop
