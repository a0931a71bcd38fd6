#include "toolkit/storage/app_storage.h"

#include <stdexcept>

#include "engine/base/log.h"
#include "engine/base/words.h"
#include "engine/machine/files.h"

namespace toolkit::AppStorage {
namespace {

using engine::LowerCase;

void Save(const std::string& path, const std::string& bytes) {
  if (!engine::WriteData(path, bytes)) throw std::runtime_error("can't write " + path);
}

bool Refuse(const std::string& fileName) {
  if (engine::IsSafeName(fileName)) return false;
  engine::LogError("this is no file name: " + fileName);
  return true;
}

}  // namespace

std::string GetPath(AppSection section, const std::string& fileName, const std::string& extension) {
  if (!engine::IsSafeName(fileName)) throw std::invalid_argument("this is no file name: " + fileName);
  return engine::DataPath(LowerCase(NameOf(section)) + "/" + LowerCase(fileName) + extension);
}

void SaveJSON(AppSection section, const std::string& fileName, const std::string& json) {
  const auto path = GetPath(section, fileName, ".json");
  Save(path, json);
  engine::Log("Json file created at: " + path);
}

std::optional<std::string> LoadJSON(AppSection section, const std::string& fileName) {
  if (Refuse(fileName)) return std::nullopt;
  const auto path = GetPath(section, fileName, ".json");
  auto text = engine::ReadData(path);
  if (!text) engine::LogError("NO such a file: " + path);
  return text;
}

void SaveTexture(AppSection section, const std::string& fileName, const engine::PictureRef& picture) {
  const auto path = GetPath(section, fileName, ".png");
  Save(path, engine::EncodePng(picture->Draw(1)));
  engine::Log("PNG file created at: " + path);
}

engine::PictureRef LoadTexture(AppSection section, const std::string& fileName) {
  if (Refuse(fileName)) return nullptr;
  const auto path = GetPath(section, fileName, ".png");
  const auto bytes = engine::ReadData(path);
  if (!bytes) return nullptr;
  auto pixels = engine::DecodePng(*bytes);
  if (!pixels) {
    engine::LogError("this is no picture: " + path);
    return nullptr;
  }
  return engine::PictureFromPixels(fileName, std::move(*pixels));
}

}  // namespace toolkit::AppStorage
