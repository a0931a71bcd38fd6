// The same object for everybody, while anybody holds it:
//
//   static Kept<std::string, const Clip> clips;
//   return clips.Get(path, [&] { return Read(path); });
#pragma once

#include <map>
#include <memory>

namespace engine {

template <class Key, class T>
class Kept {
 public:
  // None may be made: then the next one who asks makes it anew.
  template <class Make>
  std::shared_ptr<T> Get(const Key& key, Make make) {
    if (const auto known = kept_.find(key); known != kept_.end())
      if (auto held = known->second.lock()) return held;
    std::shared_ptr<T> made = make();  // may ask for others
    if (made) kept_[key] = made;
    if (kept_.size() > many_) {
      std::erase_if(kept_, [](const auto& one) { return one.second.expired(); });
      many_ = kept_.size() * 2 + kFew;
    }
    return made;
  }

 private:
  static constexpr std::size_t kFew = 200;
  std::map<Key, std::weak_ptr<T>> kept_;
  std::size_t many_ = kFew;
};

}  // namespace engine
