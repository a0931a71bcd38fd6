// What a child plays with says whether it takes touch now, so that heroes who stand by can keep to it.
#pragma once

namespace minigame {

class TakesTouch {
 public:
  virtual ~TakesTouch() = default;
  virtual bool TakesTouchNow() const = 0;
};

}  // namespace minigame
