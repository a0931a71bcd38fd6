// Keeps values as files, one for each key, without holding up a frame:
//
//   FileStorage storage("progress");
//   storage.SaveAsync("chapter1", progress);                       // need not be awaited
//   const auto loaded = co_await storage.LoadAsync<Progress>("chapter1");
//
// One store does one thing after another, so a load sees what was saved before it. Saving and loading never fail: what
// goes wrong is logged, and a load yields the empty value. An optional that is empty deletes the file.
//
// Instead of this the app uses preferences and files: engine/machine/store.h.
#pragma once

#include <memory>
#include <string>

#include "toolkit/utils/type_name.h"
#include "workshop/stored_form.h"
#include "workshop/task_queue.h"

namespace workshop {

class FileStorage {
 public:
  explicit FileStorage(const std::string& fileKey);  // the folder's name; throws when there can be no such folder

  // Without a key the type's full name is the key.
  template <class T>
  engine::Task<> SaveAsync(T data) {
    return SaveAsync(toolkit::FullNameOf(typeid(T)), std::move(data));
  }
  template <class T>
  engine::Task<> SaveAsync(const std::string& key, T data) {
    return OnMainLoop(queue_.Enqueue([folder = _path, key, data = std::move(data)] {
      Save(folder, key, [&] { return StoredForm<T>::Write(data); });
    }));
  }

  template <class T>
  engine::Task<T> LoadAsync() {
    return LoadAsync<T>(toolkit::FullNameOf(typeid(T)));
  }
  template <class T>
  engine::Task<T> LoadAsync(const std::string& key) {
    return OnMainLoop(queue_.Enqueue([folder = _path, key] {
      T data{};
      return Load(folder, key, [&](const engine::Json& json) { StoredForm<T>::Read(data, json); }) ? data : T{};
    }));
  }

  // At this moment: what waits to be saved does not count yet.
  template <class T>
  engine::Task<bool> IsExistsAsync() {
    return IsExistsAsync(toolkit::FullNameOf(typeid(T)));
  }
  engine::Task<bool> IsExistsAsync(const std::string& key) { return Exists(_path, key); }

  std::string GetFullPath(const std::string& key) const { return _path + "/" + key; }

 private:
  static void Save(const std::string& folder, const std::string& key, const std::function<engine::Json()>& write);
  static bool Load(const std::string& folder, const std::string& key,
                   const std::function<void(const engine::Json&)>& read);
  static engine::Task<bool> Exists(std::string folder, std::string key);

  std::string _path;
  TaskQueue queue_;
};

}  // namespace workshop
