/*
 * Keeps a picture that is painted on with strokes, and knows how much of a watched area still
 * differs from a goal. UsePicture or UseColour chooses the paint, Stroke spreads it, and Blend
 * writes each pixel and at once corrects the count of differing ones. Fill and Watch touch
 * everything and therefore count anew. Meanwhile the changed area grows until TakeChanged hands it
 * over. Pixels are four bytes with the colours already multiplied by alpha.
 */
#include "engine/pictures/paint.h"

#include <algorithm>
#include <cstdlib>

namespace engine {
namespace {

// The values matter: new states are zero and so not watched, and kDifferent is one more than
// kDone, which lets Look count by subtraction.
enum : std::uint8_t { kNotWatched, kDone, kDifferent };

constexpr int kOpaque = 128;  // from this alpha on a mask counts

// At least one pixel each way, all transparent. The product starts as size_t so that large sizes
// don't overflow an int.
Pixels BlankPixels(int width, int height) {
  width = std::max(width, 1);
  height = std::max(height, 1);
  return {width, height, std::vector<std::uint8_t>(std::size_t{4} * width * height)};
}

}  // namespace

PaintLayer::PaintLayer(int width, int height) : PaintLayer(BlankPixels(width, height)) {}

PaintLayer::PaintLayer(Pixels start) : pixels_(std::move(start)) {
  const bool isWhole =
      pixels_.width > 0 && pixels_.height > 0 && pixels_.rgba.size() == std::size_t{4} * pixels_.width * pixels_.height;
  // Sizes that don't fit the bytes give one blank pixel, so later indexing can rely on width *
  // height * 4.
  if (!isWhole) pixels_ = BlankPixels(1, 1);
  states_.resize(pixels_.rgba.size() / 4);
  // The first TakeChanged reports the whole layer, as nobody has seen it yet.
  changed_ = {0, 0, pixels_.width, pixels_.height};
}

Pixels PaintLayer::Fitted(const Pixels& picture) const {
  if (picture.width == pixels_.width && picture.height == pixels_.height) return picture;
  Pixels fitted = BlankPixels(pixels_.width, pixels_.height);
  if (picture.rgba.empty()) return fitted;
  auto out = fitted.rgba.begin();
  for (int y = 0; y < fitted.height; ++y) {
    // The order of the operations matters: the first division rounds down to a whole source row,
    // and then the width makes it an index. From 2x2 to 4x4, y = 3 gives 3 * 2 / 4 = 1, times 2 =
    // 2.
    const std::size_t row = std::size_t(y) * picture.height / fitted.height * picture.width;
    for (int x = 0; x < fitted.width; ++x)
      out = std::copy_n(&picture.rgba[(row + std::size_t(x) * picture.width / fitted.width) * 4], 4, out);
  }
  return fitted;
}

void PaintLayer::UsePicture(const Pixels& picture) { picture_ = Fitted(picture); }

// The picture has to go, because Blend prefers it to the colour. Red at half alpha is kept as 128,
// 0, 0, 128; with alpha 0 all four are 0 and a stroke erases.
void PaintLayer::UseColour(Colour colour) {
  picture_ = {};
  const float channels[] = {colour.r * colour.a, colour.g * colour.a, colour.b * colour.a, colour.a};
  for (int i = 0; i < 4; ++i)
    colour_[i] = static_cast<std::uint8_t>(std::lround(std::clamp(channels[i], 0.0f, 1.0f) * 255));
}

void PaintLayer::Stroke(Vec2 from, Vec2 to, const PaintBrush& brush) {
  const float radius = brush.radius;
  // Written as !(radius > 0) so that NaN is turned away too.
  if (!std::isfinite(from.x + from.y + to.x + to.y) || !(radius > 0)) return;
  const auto columnOf = [&](float x) {
    // Clamped while still a float, since converting one that is out of range to int is undefined.
    return static_cast<int>(std::clamp(std::floor(x), 0.0f, static_cast<float>(pixels_.width)));
  };
  const auto rowOf = [&](float y) {
    return static_cast<int>(std::clamp(std::floor(y), 0.0f, static_cast<float>(pixels_.height)));
  };
  const Vec2 way = to - from;
  const float square = way.x * way.x + way.y * way.y;
  // Even a hard brush keeps an edge one pixel wide, or its whole radius if that is less. Radius 10
  // with softness 0.25 fades over the outer 2.5; with softness 0, over the outer 1.
  const float edge = std::max(radius * std::clamp(brush.softness, 0.0f, 1.0f), std::min(radius, 1.0f));
  const float core = radius - edge;

  // Left and right begin the wrong way round, and rows that are reached pull them apart. A stroke
  // beside the layer leaves the box empty.
  PixelBox box{pixels_.width, rowOf(std::min(from.y, to.y) - radius), 0, rowOf(std::max(from.y, to.y) + radius + 1)};
  for (int row = box.top; row < box.bottom; ++row) {
    // Only the piece of the stroke that is near this row colours it: a long slanting one touches few pixels of its box.
    const float y = static_cast<float>(row) + 0.5f;
    float first = 0, last = 1;
    if (std::fabs(way.y) > 1e-3f) {
      const float a = (y - radius - from.y) / way.y, b = (y + radius - from.y) / way.y;
      // Example: from (0, 0) to (100, 100) with radius 5, row 50 has y = 50.5 and needs the parts
      // 0.455 to 0.555. That is x from 45.5 to 55.5, so columns 40 to 60 are tried. Beyond an end
      // both values clamp to it, which leaves its round cap.
      first = std::clamp(std::min(a, b), 0.0f, 1.0f);
      last = std::clamp(std::max(a, b), 0.0f, 1.0f);
    }
    const float x1 = from.x + way.x * first, x2 = from.x + way.x * last;
    const int left = columnOf(std::min(x1, x2) - radius), right = columnOf(std::max(x1, x2) + radius + 1);
    for (int column = left; column < right; ++column) {
      const Vec2 out = Vec2{static_cast<float>(column) + 0.5f, y} - from;
      // The nearest point of the stroke, as a part of its way. A mere dot has no length to divide
      // by and takes 0.
      const float part = square > 0 ? std::clamp((out.x * way.x + out.y * way.y) / square, 0.0f, 1.0f) : 0;
      const Vec2 away = out - way * part;
      const float distanceSquare = away.x * away.x + away.y * away.y;
      if (distanceSquare >= radius * radius) continue;
      const std::size_t pixel = std::size_t(row) * pixels_.width + column;
      if (distanceSquare <= core * core) {
        Blend(pixel, 255);
        continue;
      }
      const float strength = std::min((radius - std::sqrt(distanceSquare)) / edge, 1.0f);
      // A smooth step without a kink at either rim: halfway through the edge it gives 0.5, which
      // is 128 of 255.
      Blend(pixel, static_cast<int>(strength * strength * (3 - 2 * strength) * 255 + 0.5f));
    }
    if (left < right) {
      box.left = std::min(box.left, left);
      box.right = std::max(box.right, right);
    }
  }
  if (box.IsEmpty()) return;
  changed_.Include(box);
}

// Mixes towards the paint, with 127 added to round to the nearest. Alpha is mixed like the
// colours, which is right because they are already multiplied by it. Look must come after the
// write, or it would judge the old pixel.
void PaintLayer::Blend(std::size_t pixel, int part) {
  std::uint8_t* now = &pixels_.rgba[pixel * 4];
  const std::uint8_t* wanted = picture_.rgba.empty() ? colour_ : &picture_.rgba[pixel * 4];
  if (part == 255) std::copy_n(wanted, 4, now);  // most of a stroke
  else
    for (int i = 0; i < 4; ++i)
      now[i] = static_cast<std::uint8_t>((now[i] * (255 - part) + wanted[i] * part + 127) / 255);
  Look(pixel);
}

void PaintLayer::Fill(const Pixels& picture, Colour tint) {
  pixels_ = Fitted(picture);
  const float channels[] = {tint.r * tint.a, tint.g * tint.a, tint.b * tint.a, tint.a};
  // The tint's colours are multiplied by its alpha as well, to keep the pixels multiplied. Factors
  // end at 1, so a tint can't brighten.
  if (tint != kWhite && !picture.rgba.empty())
    for (std::size_t i = 0; i < pixels_.rgba.size(); ++i)
      pixels_.rgba[i] = static_cast<std::uint8_t>(pixels_.rgba[i] * std::clamp(channels[i % 4], 0.0f, 1.0f) + 0.5f);
  changed_ = {0, 0, pixels_.width, pixels_.height};
  LookAtAll();
}

void PaintLayer::Watch(const Pixels& mask, const Pixels* reference, float threshold) {
  const Pixels fitted = Fitted(mask);
  // Without a reference the goal is full transparency, see Differs.
  reference_ = reference ? Fitted(*reference) : Pixels{};
  // Rounded down: 0.1 becomes 25, so a channel that is off by 25 still passes and 26 differs.
  threshold_ = static_cast<int>(std::clamp(threshold, 0.0f, 1.0f) * 255);
  for (std::size_t i = 0; i < states_.size(); ++i) states_[i] = fitted.rgba[i * 4 + 3] >= kOpaque ? kDone : kNotWatched;
  LookAtAll();
}

void PaintLayer::LookAtAll() {
  differing_ = watched_ = 0;
  for (std::size_t i = 0; i < states_.size(); ++i) {
    if (states_[i] == kNotWatched) continue;
    ++watched_;
    // Both counts restart at 0, so each state must too. A pixel left as kDifferent would add
    // nothing in Look and be lost from the count.
    states_[i] = kDone;
    Look(i);
  }
}

void PaintLayer::Look(std::size_t pixel) {
  std::uint8_t& state = states_[pixel];
  if (state == kNotWatched) return;
  const std::uint8_t now = Differs(pixel) ? kDifferent : kDone;
  // Adds 1, 0 or -1, so painting never needs a count of the whole layer.
  differing_ += now - state;
  state = now;
}

bool PaintLayer::Differs(std::size_t pixel) const {
  for (std::size_t i = pixel * 4; i < pixel * 4 + 4; ++i)
    if (std::abs(pixels_.rgba[i] - (reference_.rgba.empty() ? 0 : reference_.rgba[i])) > threshold_) return true;
  return false;
}

// Hands the area over and starts a new one, so each change is reported once.
PixelBox PaintLayer::TakeChanged() { return std::exchange(changed_, {}); }

// Pixels are summed over all layers, so large areas weigh more: 50 of 100 and 0 of 300 give 0.125.
// With nothing watched it is 1, as if all were still to do.
float LeftToDo(const std::vector<const PaintLayer*>& layers) {
  double differing = 0, watched = 0;
  for (const PaintLayer* layer : layers) {
    differing += layer->Differing();
    watched += layer->Watched();
  }
  return watched > 0 ? static_cast<float>(differing / watched) : 1;
}

}  // namespace engine
