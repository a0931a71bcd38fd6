/*
 * Puts a string in memory and an open file behind the same interface. Each Read names its own
 * offset and no position is kept between calls, so threads can share one object without disturbing
 * each other. The file stays open until its last holder lets go.
 */
#include "engine/machine/bytes.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <filesystem>

namespace engine {
namespace {

struct BytesInMemory : Bytes {
  explicit BytesInMemory(std::string all) : all(std::move(all)) {}
  std::uint64_t Size() const override { return all.size(); }
  std::size_t Read(std::uint64_t from, void* into, std::size_t most) const override {
    if (from >= all.size()) return 0;
    // `from` is below the size here, so the subtraction cannot wrap: of 10 bytes, asking for 8
    // from 6 gives 4.
    const std::size_t count = std::min(most, all.size() - static_cast<std::size_t>(from));
    std::memcpy(into, all.data() + from, count);
    return count;
  }
  const std::string all;
};

struct BytesInFile : Bytes {
  BytesInFile(int file, std::uint64_t size) : file(file), size(size) {}
  ~BytesInFile() override { ::close(file); }
  std::uint64_t Size() const override { return size; }
  std::size_t Read(std::uint64_t from, void* into, std::size_t most) const override {
    std::size_t got = 0;
    // pread may bring less than was asked or be interrupted by a signal, so this goes on until the
    // buffer is full, the file ends or an error comes.
    while (got < most) {
      const ssize_t step = ::pread(file, static_cast<char*>(into) + got, most - got, static_cast<off_t>(from + got));
      if (step < 0 && errno == EINTR) continue;
      if (step <= 0) break;
      got += static_cast<std::size_t>(step);
    }
    return got;
  }
  const int file;
  const std::uint64_t size;
};

}  // namespace

BytesRef InMemory(std::string bytes) { return std::make_shared<BytesInMemory>(std::move(bytes)); }

BytesRef InFile(const std::string& fullPath) {
  std::error_code none;
  if (!std::filesystem::is_regular_file(fullPath, none)) return nullptr;
  const int file = ::open(fullPath.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) return nullptr;
  return std::make_shared<BytesInFile>(file, std::filesystem::file_size(fullPath, none));
}

}  // namespace engine
