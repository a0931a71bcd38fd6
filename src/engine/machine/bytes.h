// A file that nobody needs whole, such as a film: a small tablet has less memory left than that takes. It lies in memory,
// on the device or in a pack, and is read piece by piece, from any thread.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace engine {

class Bytes {
 public:
  virtual ~Bytes() = default;
  virtual std::uint64_t Size() const = 0;
  // Answers how many have come: fewer than `most` only at the end, or when the file is damaged.
  virtual std::size_t Read(std::uint64_t from, void* into, std::size_t most) const = 0;
};
using BytesRef = std::shared_ptr<const Bytes>;

BytesRef InMemory(std::string bytes);
BytesRef InFile(const std::string& fullPath);  // none when there is no such file

}  // namespace engine
