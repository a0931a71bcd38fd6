/*
 * Collects shapes as triangles and sends them to OpenGL in batches, one draw call for each run of
 * shapes with the same texture, shader, blending, mask and clip. Every shape ends up in Add, which
 * copies the current state, so view, clip and masks may change between shapes without drawing
 * anything. Flush uploads what has gathered and draws it in order. Layers, blurs and Read flush
 * before they switch the target or read from it. Sheets are pictures with a framebuffer, and serve
 * as targets, as layers and for blurring.
 */
#include "engine/pictures/draw.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <stdexcept>

#include "engine/machine/window.h"

namespace engine {
namespace {

constexpr int kMostVertices = 65536;  // an index has 16 bits
// A quad takes 4 vertices and 6 indices, so both arrays are full at the same time, after 16384
// quads.
constexpr int kMostIndices = kMostVertices * 3 / 2;

enum Shader { kPlain, kGrey, kMask };
// In the order of Shader, which is the index. The grey weights add up to 1, so a premultiplied
// grey stays within its alpha. The mask discards what is less than half opaque, and a discarded
// dot leaves the stencil alone.
constexpr const char* kColourOf[] = {
    "colour = texture(picture, at) * tint;",
    "vec4 c = texture(picture, at); colour = vec4(vec3(dot(c.rgb, vec3(0.3, 0.59, 0.11))), c.a) * tint;",
    "if (texture(picture, at).a * tint.a < 0.5) discard; colour = vec4(0);",
};

unsigned Compile(GLenum kind, const std::string& source) {
  const unsigned shader = glCreateShader(kind);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  int good = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
  if (!good) {
    char message[500] = "";
    glGetShaderInfoLog(shader, sizeof message, nullptr, message);
    throw std::runtime_error(std::string("shader: ") + message);
  }
  return shader;
}

unsigned MakeShader(const std::string& colour) {
  const unsigned corners = Compile(GL_VERTEX_SHADER, R"(#version 300 es
    layout(location = 0) in vec2 place; layout(location = 1) in vec2 onPicture; layout(location = 2) in vec4 colour;
    out vec2 at; out mediump vec4 tint;
    void main() { gl_Position = vec4(place, 0, 1); at = onPicture; tint = colour; })");
  const unsigned dots = Compile(GL_FRAGMENT_SHADER, R"(#version 300 es
    precision mediump float;
    uniform sampler2D picture; in highp vec2 at; in vec4 tint; out vec4 colour;
    void main() { )" + colour + " }");
  const unsigned program = glCreateProgram();
  glAttachShader(program, corners);
  glAttachShader(program, dots);
  glLinkProgram(program);
  // This only marks them: they live on as long as the program has them attached.
  glDeleteShader(corners);
  glDeleteShader(dots);
  return program;
}

// All painters of a window use the same ones: a new painter must not hold up the frame. They go with the window.
unsigned FindShader(Shader kind) {
  static unsigned window = 0, shaders[std::size(kColourOf)];
  if (window != Window::Current()->Serial()) {
    for (std::size_t i = 0; i < std::size(kColourOf); ++i) shaders[i] = MakeShader(kColourOf[i]);
    glReleaseShaderCompiler();  // it holds some megabytes
  }
  // Noted after the shaders are made: if one of them throws, the next call tries again.
  window = Window::Current()->Serial();
  return shaders[kind];
}

// Packs red into the lowest byte and alpha into the highest. {1, 0.5, 0, 0.5} becomes 128, 64, 0,
// 128. A shape that adds gets alpha 0: the blending then keeps all that is below and puts the
// colour on top.
std::uint32_t Premultiplied(const Colour& c, bool adds) {
  const auto byte = [](float value) { return std::uint32_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
  const float alpha = std::clamp(c.a, 0.0f, 1.0f);
  return byte(c.r * alpha) | byte(c.g * alpha) << 8 | byte(c.b * alpha) << 16 | (adds ? 0 : byte(alpha)) << 24;
}

}  // namespace

Painter::Painter() : vertices_(kMostVertices), indices_(kMostIndices) {
  if (!Window::Current()) throw std::logic_error("a painter needs a window");
  window_ = Window::Current()->Serial();
  for (const Shader kind : {kPlain, kGrey, kMask}) shaders_[kind] = FindShader(kind);
  glGenVertexArrays(1, &array_);
  glBindVertexArray(array_);
  glGenBuffers(1, &vertexBuffer_);
  glGenBuffers(1, &indexBuffer_);
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
  // The vertex array remembers this binding, so Flush need not bind the index buffer again.
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
  const auto member = [](std::size_t offset) { return reinterpret_cast<const void*>(offset); };
  glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), member(offsetof(Vertex, x)));
  glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), member(offsetof(Vertex, u)));
  glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), member(offsetof(Vertex, colour)));
  for (int i = 0; i < 3; ++i) glEnableVertexAttribArray(i);

  // Shapes without a picture use this one white dot, so they go through the same shaders and show
  // their plain tint.
  const std::uint32_t dot = 0xffffffff;
  glGenTextures(1, &white_);
  glBindTexture(GL_TEXTURE_2D, white_);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, &dot);
  // The default filter wants smaller copies of the texture, and without them it would count as
  // incomplete.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
}

Painter::~Painter() {
  if (!Window::Current() || Window::Current()->Serial() != window_) return;  // all went with the window
  glDeleteVertexArrays(1, &array_);
  glDeleteBuffers(1, &vertexBuffer_);
  glDeleteBuffers(1, &indexBuffer_);
  glDeleteTextures(1, &white_);
}

// ---- frames

void Painter::Begin(const Colour& background) { Begin(0, Window::Current()->PixelSize(), false, background); }

void Painter::Begin(const Sheet& sheet, std::optional<Colour> background) {
  Begin(sheet.target_, sheet.pixels_, true, background);
  const Vec2 size = sheet.picture_->Size();
  // The middle of the sheet is the origin: on one that is 100 units wide, x = 50 goes to 1, the
  // right edge. This comes after Begin, which resets the view and sets topFirst_.
  SetView({2 / size.x, 0, 0, 2 / size.y, 0, 0});
}

// Starts a frame with fresh state. topFirst_ has to be set before SetView, which reads it. Scissor
// and colour mask are lifted before clearing, because glClear obeys both. Without a background the
// old pixels stay, but the masks are wiped in any case.
void Painter::Begin(unsigned target, Vec2 pixels, bool topFirst, std::optional<Colour> background) {
  target_ = target;
  pixels_ = pixels;
  topFirst_ = topFirst;
  masking_ = Masking::None;
  makesMasks_ = false;
  SetView({});
  SetClip({});
  glBindFramebuffer(GL_FRAMEBUFFER, target);
  glDisable(GL_SCISSOR_TEST);
  glColorMask(1, 1, 1, 1);
  if (background) {
    const Colour& c = *background;
    glClearColor(c.r * c.a, c.g * c.a, c.b * c.a, c.a);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  ClearMasks();
}

void Painter::End() {
  Flush();
  // The layer's sheet is kept from frame to frame as long as each one uses it. The first frame
  // without a layer lets it go.
  if (!std::exchange(hadLayer_, false)) layer_ = nullptr;
  if (target_) glBindFramebuffer(GL_FRAMEBUFFER, 0);
  else FreeOldTextures();  // not in between: the window's frame may still need them
}

Pixels Painter::Read() {
  Flush();
  glBindFramebuffer(GL_FRAMEBUFFER, target_);
  Pixels pixels{int(pixels_.x), int(pixels_.y), {}};
  const std::size_t row = std::size_t(pixels.width) * 4;
  pixels.rgba.resize(row * pixels.height);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data());
  // OpenGL hands out the bottom row first. Sheets are drawn upside down, so their first row is the
  // top already. With an odd height the middle row stays where it is.
  if (!topFirst_)
    for (int top = 0, bottom = pixels.height - 1; top < bottom; ++top, --bottom)
      std::swap_ranges(&pixels.rgba[top * row], &pixels.rgba[top * row] + row, &pixels.rgba[bottom * row]);
  return pixels;
}

// Mirrored for sheets, so that their top row comes first in memory, as in other textures.
void Painter::SetView(const Affine& toClip) { view_ = topFirst_ ? Affine{1, 0, 0, -1, 0, 0} * toClip : toClip; }

// Turns the area into target pixels with the view of this moment, so the view has to be set first,
// and changing it later does not move the clip. A width of -1 means no clip, while an area wholly
// outside gets width or height 0 and hides everything. On 800 pixels, 0.5 in clip space becomes
// (0.5 + 1) / 2 * 800 = 600.
void Painter::SetClip(std::optional<Box> area) {
  clip_[0] = clip_[1] = 0;
  clip_[2] = clip_[3] = -1;
  if (!area) return;
  const Vec2 a = view_.Apply(area->min), b = view_.Apply(area->max);
  const auto pixel = [](float clip, float size) {
    return int(std::lround((std::clamp(clip, -1.0f, 1.0f) + 1) / 2 * size));
  };
  clip_[0] = pixel(std::min(a.x, b.x), pixels_.x);
  clip_[1] = pixel(std::min(a.y, b.y), pixels_.y);
  clip_[2] = pixel(std::max(a.x, b.x), pixels_.x) - clip_[0];
  clip_[3] = pixel(std::max(a.y, b.y), pixels_.y) - clip_[1];
}

// ---- masks: each set of them has a number of its own in the stencil, so it need not be wiped in between

void Painter::BeginMasks() {
  // The stencil has 8 bits, so the numbers run out at 255. Shapes that still wait compare with the
  // old numbers and have to be drawn before the wipe. 0 is what the wipe leaves, so no set of
  // masks gets it.
  if (maskNumber_ == 255) {
    Flush();
    ClearMasks();
  }
  ++maskNumber_;
  makesMasks_ = true;
}

void Painter::EndMasks() { makesMasks_ = false; }

void Painter::ClearMasks() {
  glDisable(GL_SCISSOR_TEST);
  glClear(GL_STENCIL_BUFFER_BIT);
  maskNumber_ = 0;
}

// ---- shapes

namespace {

constexpr std::uint16_t kQuad[] = {0, 1, 2, 0, 2, 3};

// The part of the picture that a shape shows: textures begin at the top row.
struct OnTexture {
  // Shapes count from the bottom and textures from the top: for the whole picture, y = 0 goes to 1
  // and y = 1 to 0.
  explicit OnTexture(const Box& part) : left(part.min.x), bottom(1 - part.min.y), size(part.Size()) {}
  Vec2 operator()(Vec2 on) const { return {left + on.x * size.x, bottom - on.y * size.y}; }
  float left, bottom;
  Vec2 size;
};

}  // namespace

void Painter::Draw(const Picture& picture, const Affine& place, const Look& look) {
  Draw(picture, picture.Area(), place, look);
}

void Painter::Draw(const Picture& picture, const Box& area, const Affine& place, const Look& look) {
  const Affine to = view_ * place;
  const Vec2 size = area.Size(), own = picture.Size() * look.part.Size();
  // How far the picture, or the part of it that shows, is stretched: 2 units drawn over 6 give 3,
  // and the texture is asked for at three times the resolution.
  const float scale = std::max(std::fabs(size.x / own.x), std::fabs(size.y / own.y));
  Vertex* const v = Add(&picture, scale, to, look, 4, kQuad);
  const Vec2 corner = to.Apply(area.min);
  // Two directions from one corner are enough, as an affine place always makes a parallelogram.
  const Vec2 right = to.ApplyToDirection({size.x, 0}), up = to.ApplyToDirection({0, size.y});
  const std::uint32_t colour = Premultiplied(look.tint, look.blend == Blend::Add);
  const float left = look.part.min.x, end = look.part.max.x, bottom = 1 - look.part.min.y, top = 1 - look.part.max.y;
  v[0] = {corner.x, corner.y, left, bottom, colour};
  v[1] = {corner.x + right.x, corner.y + right.y, end, bottom, colour};
  v[2] = {corner.x + right.x + up.x, corner.y + right.y + up.y, end, top, colour};
  v[3] = {corner.x + up.x, corner.y + up.y, left, top, colour};
}

void Painter::DrawMesh(const Picture* picture, std::span<const MeshPoint> points,
                       std::span<const std::uint16_t> corners, const Affine& place, const Look& look) {
  if (points.empty() || corners.empty()) return;
  const Affine to = view_ * place;
  const OnTexture onTexture(look.part);
  // Add only reserves the vertices: they must be filled in here, before anything else is added or
  // flushed.
  Vertex* v = Add(picture, 1, to, look, int(points.size()), corners);
  for (const MeshPoint& point : points) {
    const Vec2 at = to.Apply(point.at), on = onTexture(point.onPicture);
    const Colour &a = look.tint, &b = point.tint, both{a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a};
    *v++ = {at.x, at.y, on.x, on.y, Premultiplied(both, look.blend == Blend::Add)};
  }
}

void Painter::DrawBox(const Box& area, const Affine& place, const Colour& colour) {
  const Vec2 a = area.min, b = area.max;
  const MeshPoint points[] = {{a, {}}, {{b.x, a.y}, {}}, {b, {}}, {{a.x, b.y}, {}}};
  DrawMesh(nullptr, points, kQuad, place, {.tint = colour});
}

// Cuts area and picture into 3 x 3 cells, so that corners keep their size and only the rest
// stretches. The points form a grid of 4 x 4. With a border of 10 on an area of 100 x 12, edge is
// 6, but the corner cells still show all 10 units of the picture's border.
void Painter::DrawStretched(const Picture& picture, float border, const Box& area, const Affine& place,
                            const Look& look) {
  const Vec2 size = area.Size(), own = picture.Size();
  const float edge = std::min({border, size.x / 2, size.y / 2});  // a low card gets smaller corners
  if (!(edge > 0)) return Draw(picture, area, place, look);
  const float x[] = {0, edge, size.x - edge, size.x}, y[] = {0, edge, size.y - edge, size.y};
  const float u[] = {0, border / own.x, 1 - border / own.x, 1}, v[] = {0, border / own.y, 1 - border / own.y, 1};
  MeshPoint points[16];
  for (int i = 0; i < 16; ++i) points[i] = {area.min + Vec2{x[i % 4], y[i / 4]}, {u[i % 4], v[i / 4]}};
  std::uint16_t corners[54], *next = corners;
  // The cell's lower left point, plus the steps to the others: cell 4, in the middle, starts at 5
  // and gives 5, 6, 10 and 5, 10, 9.
  for (int cell = 0; cell < 9; ++cell)
    for (const int step : {0, 1, 5, 0, 5, 4}) *next++ = std::uint16_t(cell / 3 * 4 + cell % 3 + step);
  DrawMesh(&picture, points, corners, place, look);
}

void Painter::DrawFilled(const Picture& picture, const Box& area, const Affine& place, const Fill& fill,
                         const Look& look) {
  const float amount = std::clamp(fill.amount, 0.0f, 1.0f);
  if (amount == 0) return;
  if (amount == 1) return Draw(picture, area, place, look);
  // The straight ways come before Clockwise in Fill. Area and picture part are cut by the same
  // share, so nothing gets squeezed: Left at 0.25 shows the right quarter of both.
  if (fill.way < Fill::Clockwise) {
    Box shown{{0, 0}, {1, 1}};  // of the shape
    if (fill.way == Fill::Right) shown.max.x = amount;
    if (fill.way == Fill::Left) shown.min.x = 1 - amount;
    if (fill.way == Fill::Up) shown.max.y = amount;
    if (fill.way == Fill::Down) shown.min.y = 1 - amount;
    const auto within = [&](const Box& whole) {
      return Box{whole.min + shown.min * whole.Size(), whole.min + shown.max * whole.Size()};
    };
    Look cut = look;
    cut.part = within(look.part);
    return Draw(picture, within(area), place, cut);
  }
  // A fan around the middle: its rim turns at the corners of the square, which lie at 45 degrees and so on.
  const float turn = fill.way == Fill::Clockwise ? 1 : -1;
  // 0 degrees is up, and positive angles go clockwise. Dividing by the larger part pushes the
  // point out to the square's rim: 45 degrees gives (1, 1), 90 degrees gives (1, 0.5).
  const auto onRim = [&](float degrees) {
    const float angle = (fill.from + turn * degrees) * kDegreesToRadians, x = std::sin(angle), y = std::cos(angle);
    return Vec2{x, y} / (2 * std::max(std::fabs(x), std::fabs(y))) + Vec2{0.5f, 0.5f};
  };
  std::vector<MeshPoint> points;
  const auto add = [&](Vec2 on) { points.push_back({area.min + on * area.Size(), on}); };
  add({0.5f, 0.5f});
  add(onRim(0));
  // Degrees from the start to the first corner, above 0 and at most 90. From 0 it is 45; from 45
  // it is 90, since the start itself is that corner. With amount 0.5 and from 0, corners are added
  // at 45 and 135, and the end at 180.
  const float toCorner = std::fmod(turn * (45 - fill.from), 90.0f);
  for (float at = toCorner <= 0 ? toCorner + 90 : toCorner; at < amount * 360; at += 90) add(onRim(at));
  add(onRim(amount * 360));
  std::vector<std::uint16_t> corners;
  for (std::uint16_t i = 2; i < points.size(); ++i) corners.insert(corners.end(), {0, std::uint16_t(i - 1), i});
  DrawMesh(&picture, points, corners, place, look);
}

// Copies the target into a smaller sheet, blurs that in two passes and draws it back over the
// area. Below half a pixel nothing happens. The flush comes first, so that shapes still waiting
// are in the copy.
void Painter::BlurBehind(const Box& area, const Affine& place, float radius) {
  const Affine to = view_ * place;
  const float pixels = radius * PixelsPerUnit(to);
  if (!(pixels > 0.5f)) return;
  Flush();

  // A blur has no use for all pixels. Few sizes: veils that fade at the same time share the sheets.
  const float step = pixels < 12 ? 2 : 4;
  const Vec2 size{std::ceil(pixels_.x / step), std::ceil(pixels_.y / step)};
  if (!blurred_ || blurred_->PixelSize() != size) {
    blurred_ = std::make_unique<Sheet>("blur", size);
    spare_ = std::make_unique<Sheet>("blur", size);
  }
  glBindFramebuffer(GL_READ_FRAMEBUFFER, target_);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, blurred_->target_);
  // The window begins at the bottom and the sheet at the top, so a copy from the window is turned
  // over.
  glBlitFramebuffer(0, 0, int(pixels_.x), int(pixels_.y), 0, topFirst_ ? 0 : int(size.y), int(size.x),
                    topFirst_ ? int(size.y) : 0, GL_COLOR_BUFFER_BIT, GL_LINEAR);

  // Only what is seen in the end is computed, and what is blurred into it. In the sheets' units:
  const Vec2 half = size / 2 * Vec2{1, topFirst_ ? -1.0f : 1.0f}, margin = Vec2{1, 1} * (pixels / step + 2);
  Box seen = Affine::Place({}, 0, half).ApplyToBox(to.ApplyToBox(area));
  seen = {seen.min - margin, seen.max + margin};

  // The mean of shifted copies: first to the sides, then up and down.
  if (!blurrer_) blurrer_ = std::make_unique<Painter>();
  for (const Vec2 way : {Vec2{1, 0}, Vec2{0, 1}}) {
    blurrer_->Begin(*spare_, Colour{0, 0, 0, 0});
    blurrer_->SetClip(seen);
    float sum = 0;
    for (const int shift : {0, 1, -1, 2, -2, 3, -3, 4, -4}) {
      // Each copy is laid over the earlier ones with its share of the sum so far, which for opaque
      // pixels gives the weighted mean. The first has alpha 1; the second weighs 0.88 and gets
      // 0.88 / 1.88 = 0.47, leaving 0.53 to the first.
      const float weight = std::exp(float(-shift * shift) / 8);
      sum += weight;
      const Vec2 by = way * (float(shift) * pixels / step / 4);
      blurrer_->Draw(*blurred_->Shown(), Affine{1, 0, 0, 1, by.x, by.y}, {.tint = {1, 1, 1, weight / sum}});
    }
    blurrer_->End();
    // One sheet is read while the other is drawn on, and after each pass blurred_ has the newest
    // result.
    std::swap(blurred_, spare_);
  }

  DrawFromSheet(*blurred_, area, place, kWhite, !topFirst_);
}

// ---- layers: a sheet of the target's own size, pixel on pixel

void Painter::BeginLayer(const Box& area) {
  if (below_) throw std::logic_error("a layer within a layer");
  Flush();
  if (!layer_ || layer_->PixelSize() != pixels_) layer_ = std::make_unique<Sheet>("layer", pixels_);
  hadLayer_ = true;
  below_ = {target_, masking_, area};
  target_ = layer_->target_;
  masking_ = Masking::None;

  // SetClip is borrowed to find the area's pixels, and the caller's clip is put back below. Only
  // this part is wiped, with a pixel more on every side for the edges.
  const auto clip = std::to_array(clip_);
  SetClip(area);
  glBindFramebuffer(GL_FRAMEBUFFER, target_);
  glEnable(GL_SCISSOR_TEST);
  glScissor(clip_[0] - 1, clip_[1] - 1, clip_[2] + 2, clip_[3] + 2);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  std::ranges::copy(clip, clip_);
}

// Must follow a BeginLayer. The flush still goes to the layer, and only then do target and masking
// return. As alpha applies to the finished layer, shapes that overlap in it do not shine through
// each other.
void Painter::EndLayer(float alpha) {
  Flush();
  const Below below = *std::exchange(below_, std::nullopt);
  target_ = below.target;
  masking_ = below.masking;
  DrawFromSheet(*layer_, below.area, {}, {1, 1, 1, alpha}, false);
}

// Each corner shows what lies at the same place of the sheet, which is as large as the target.
void Painter::DrawFromSheet(const Sheet& sheet, const Box& area, const Affine& place, const Colour& tint,
                            bool flipped) {
  const Affine to = view_ * place;
  const Vec2 a = area.min, b = area.max;
  MeshPoint points[] = {{a, {}}, {{b.x, a.y}, {}}, {b, {}}, {{a.x, b.y}, {}}};
  for (MeshPoint& point : points) {
    const Vec2 clip = to.Apply(point.at);
    // OnTexture turns y over once more, so without `flipped` a row of the target reads the row
    // with the same number. `flipped` is for a sheet with its top row first that goes onto the
    // window.
    point.onPicture = {(clip.x + 1) / 2, ((flipped ? clip.y : -clip.y) + 1) / 2};
  }
  DrawMesh(sheet.Shown().get(), points, kQuad, place, {.tint = tint});
}

// ---- batches

// How large a unit of a shape is seen.
float Painter::PixelsPerUnit(const Affine& toClip) const {
  // Clip space is 2 wide, so one of its units is half the target. With 800 pixels and a = 0.005, a
  // unit covers 400 * 0.005 = 2 pixels. The larger axis decides.
  const Vec2 half = pixels_ / 2;
  return std::max(std::hypot(toClip.a * half.x, toClip.b * half.y), std::hypot(toClip.c * half.x, toClip.d * half.y));
}

Painter::Vertex* Painter::Add(const Picture* picture, float scale, const Affine& toClip, const Look& look, int vertices,
                              std::span<const std::uint16_t> corners) {
  State state;
  state.texture = picture ? picture->Texture(PixelsPerUnit(toClip) * scale) : white_;
  state.shader = makesMasks_ ? kMask : look.grey ? kGrey : kPlain;
  state.erases = look.blend == Blend::Erase;
  state.masking = makesMasks_ ? Masking::None : masking_;
  // The number counts only where masks are used. Otherwise it is 0, so that equal shapes before
  // and after a mask can still share a batch.
  state.maskNumber = makesMasks_ || masking_ != Masking::None ? maskNumber_ : 0;
  std::copy_n(clip_, 4, state.clip);

  // Makes room before anything is written, as one shape's vertices and indices must go out
  // together. A mesh with more indices than the array holds makes it grow.
  if (vertexCount_ + vertices > kMostVertices || indexCount_ + corners.size() > indices_.size()) Flush();
  if (corners.size() > indices_.size()) indices_.resize(corners.size());
  if (batches_.empty() || batches_.back().state != state) batches_.push_back({state, indexCount_});
  // A shape counts its corners from 0, so they are moved on by the vertices already there.
  for (const std::uint16_t corner : corners) indices_[indexCount_++] = std::uint16_t(vertexCount_ + corner);
  Vertex* const place = &vertices_[vertexCount_];
  vertexCount_ += vertices;
  return place;
}

void Painter::Flush() {
  if (batches_.empty()) return;
  glBindFramebuffer(GL_FRAMEBUFFER, target_);  // another painter may have worked in between
  glViewport(0, 0, int(pixels_.x), int(pixels_.y));
  glBindVertexArray(array_);
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
  glBufferData(GL_ARRAY_BUFFER, vertexCount_ * long(sizeof(Vertex)), vertices_.data(), GL_STREAM_DRAW);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, indexCount_ * 2L, indices_.data(), GL_STREAM_DRAW);
  glEnable(GL_BLEND);
  for (std::size_t i = 0; i < batches_.size(); ++i) {
    const Batch& batch = batches_[i];
    // A batch ends where the next one begins, and the last one at the end of all indices.
    const int end = i + 1 < batches_.size() ? batches_[i + 1].firstIndex : indexCount_;
    Use(batch.state);
    glDrawElements(GL_TRIANGLES, end - batch.firstIndex, GL_UNSIGNED_SHORT,
                   reinterpret_cast<const void*>(batch.firstIndex * 2L));
  }
  // Clears elsewhere obey the colour mask and scissor, so a mask or clip from the last batch must
  // not linger.
  glColorMask(1, 1, 1, 1);
  glDisable(GL_SCISSOR_TEST);
  batches_.clear();
  vertexCount_ = indexCount_ = 0;
}

void Painter::Use(const State& state) {
  const bool isMask = state.shader == kMask;
  glUseProgram(shaders_[state.shader]);
  glBindTexture(GL_TEXTURE_2D, state.texture);
  // Colours are premultiplied, so the source counts in full. Erasing adds nothing and only takes
  // away what lies below, by the shape's alpha.
  glBlendFunc(state.erases ? GL_ZERO : GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glColorMask(!isMask, !isMask, !isMask, !isMask);
  if (isMask || state.masking != Masking::None) {
    glEnable(GL_STENCIL_TEST);
    // Mask shapes write their number into the stencil and no colour; others compare with it. Older
    // sets left other numbers, which count as outside.
    const GLenum shows = state.masking == Masking::Inside ? GL_EQUAL : GL_NOTEQUAL;
    glStencilFunc(isMask ? GL_ALWAYS : shows, state.maskNumber, 255);
    glStencilOp(GL_KEEP, GL_KEEP, isMask ? GL_REPLACE : GL_KEEP);
  } else {
    glDisable(GL_STENCIL_TEST);
  }
  if (state.clip[2] >= 0) {
    glEnable(GL_SCISSOR_TEST);
    glScissor(state.clip[0], state.clip[1], state.clip[2], state.clip[3]);
  } else {
    glDisable(GL_SCISSOR_TEST);
  }
}

// ---- sheets

Sheet::Sheet(const std::string& name, Vec2 size, float pixelsPerUnit) {
  if (!Window::Current()) throw std::logic_error("a sheet needs a window");
  window_ = Window::Current()->Serial();
  const int width = std::max(1, int(std::lround(size.x * pixelsPerUnit)));
  const int height = std::max(1, int(std::lround(size.y * pixelsPerUnit)));
  pixels_ = {float(width), float(height)};
  auto picture = PictureFromPixels(name, {width, height, {}}, 1 / pixelsPerUnit);  // they live on the graphics card
  picture->moves_ = true;
  // Asking for the texture creates it, so that there is something to attach to the framebuffer.
  const unsigned texture = picture->Texture(1);
  picture_ = picture;

  glGenFramebuffers(1, &target_);
  glBindFramebuffer(GL_FRAMEBUFFER, target_);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
  glGenRenderbuffers(1, &stencil_);
  glBindRenderbuffer(GL_RENDERBUFFER, stencil_);
  // The 8 stencil bits are what allows 255 sets of masks before a wipe.
  glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, stencil_);
  const bool complete = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
  glDisable(GL_SCISSOR_TEST);
  glColorMask(1, 1, 1, 1);
  glClearColor(0, 0, 0, 0);
  if (complete) glClear(GL_COLOR_BUFFER_BIT);
  // The window is the target again before the error is thrown, so whoever catches it can go on
  // drawing there.
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  if (!complete)
    throw std::runtime_error("sheet \"" + name + "\": the graphics card refuses " + std::to_string(width) + " x " +
                             std::to_string(height) + " pixels");
}

Sheet::~Sheet() {
  // As with the painter, the names mean nothing in a later window, where they may belong to
  // something else.
  if (!Window::Current() || Window::Current()->Serial() != window_) return;
  glDeleteFramebuffers(1, &target_);
  glDeleteRenderbuffers(1, &stencil_);
}

}  // namespace engine
