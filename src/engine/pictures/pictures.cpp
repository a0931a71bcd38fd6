#include "engine/pictures/pictures.h"

#include <epoxy/gl.h>
#include <librsvg/rsvg.h>

#include <algorithm>
#include <cstring>

#include "engine/base/kept.h"
#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/machine/window.h"
#include "engine/pictures/cairo_sheet.h"
#include "engine/pictures/figures.h"
#include "engine/pictures/text.h"

namespace engine {
namespace {

constexpr float kThingSize = 200;          // what comes from the picture set, whatever its own units are
constexpr int kLargestTexture = 4096;      // what every graphics card takes; a few bytes can promise far more
constexpr float kBlurNobodySees = 1.2f;    // shown larger than its pixels by this much
constexpr float kQuickPixels = 600 * 600;  // drawn in a few milliseconds
float g_redrawnPixels = 0;                 // in this frame, because pictures have grown

// Where drawings become pixels on their way to the graphics card. It is kept until the frame ends: a scene makes a
// hundred textures in one go, and memory that is new to the process costs more than the drawing.
std::vector<std::uint8_t>& Spare() {
  static thread_local std::vector<std::uint8_t> spare;
  return spare;
}

Pixels TransparentPixels(int width, int height) {
  Pixels pixels{width, height, std::exchange(Spare(), {})};
  pixels.rgba.assign(std::size_t(width) * height * 4, 0);
  return pixels;
}

class VectorDrawing {
 public:
  explicit VectorDrawing(std::string svg) : svg_(std::move(svg)) {
    GError* error = nullptr;
    Handle handle = Parse(&error);
    if (!handle) {
      mistake_ = error ? error->message : "not a drawing";
      g_clear_error(&error);
      return;
    }
    gboolean hasWidth, hasHeight, hasView;
    RsvgLength width, height;
    RsvgRectangle view;
    rsvg_handle_get_intrinsic_dimensions(handle.get(), &hasWidth, &width, &hasHeight, &height, &hasView, &view);
    if (hasView) view_ = {{float(view.x), float(view.y)}, {float(view.x + view.width), float(view.y + view.height)}};
    else if (hasWidth && hasHeight && width.unit != RSVG_UNIT_PERCENT)
      view_ = {{}, {float(width.length), float(height.length)}};
    if (!(view_.Size().x > 0 && view_.Size().y > 0)) mistake_ = "has no viewBox";
  }

  const std::string& Mistake() const { return mistake_; }  // empty: it can be drawn
  const Box& View() const { return view_; }                // in its own coordinates, y down

  Pixels Draw(Vec2 size) const {
    const int width = std::max(1, int(std::ceil(size.x - 0.01f)));
    const int height = std::max(1, int(std::ceil(size.y - 0.01f)));
    Pixels pixels = TransparentPixels(width, height);
    if (svg_.find("<text") != std::string::npos) UseOwnFonts();
    const Handle handle = Parse(nullptr);
    DrawOnto(pixels, [&](cairo_t* cairo) {
      // Filled to the last pixel, or a backdrop would end in a half transparent line.
      cairo_scale(cairo, width / view_.Size().x, height / view_.Size().y);
      const RsvgRectangle place{0, 0, view_.Size().x, view_.Size().y};
      rsvg_handle_render_document(handle.get(), cairo, &place, nullptr);
    });
    return pixels;
  }

 private:
  struct HandleEnd {
    void operator()(RsvgHandle* h) const { g_object_unref(h); }
  };
  using Handle = std::unique_ptr<RsvgHandle, HandleEnd>;
  // Read anew each time it is drawn: that is quick, and the parsed form is many times larger than the text.
  Handle Parse(GError** error) const {
    return Handle(rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg_.data()), svg_.size(), error));
  }

  std::string svg_, mistake_;
  Box view_;
};

PictureRef PictureOf(const std::string& name, VectorDrawing drawing, Vec2 size, std::optional<Vec2> origin) {
  const Box view = drawing.View();
  const Vec2 scale = size / view.Size().x * Vec2{1, view.Size().x / view.Size().y};
  const Vec2 middle = origin.value_or(view.Centre());
  const Box area{{(view.min.x - middle.x) * scale.x, (middle.y - view.max.y) * scale.y},
                 {(view.max.x - middle.x) * scale.x, (middle.y - view.min.y) * scale.y}};
  return std::make_shared<Picture>(name, area, [drawing = std::move(drawing), size](float pixelsPerUnit) {
    return drawing.Draw(size * pixelsPerUnit);
  });
}

// Tells everybody who looks at the screen what is missing there.
PictureRef LabelledCard(const std::string& name) {
  std::string label;
  for (const char c : name.substr(name.rfind('/') + 1)) label += std::strchr("<>&\"", c) ? '_' : c;
  const float letter = std::min(40.0f, 290.0f / std::max<float>(1, label.size()));
  return PictureFromSvg(name, R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200">
    <rect x="4" y="4" width="192" height="192" rx="30" fill="#c9c4cf" stroke="#8f8799" stroke-width="6"/>
    <text x="100" y="110" text-anchor="middle" fill="#2b2233" font-family="Noto Sans" font-weight="bold" font-size=")" +
                                  std::to_string(letter) + "\">" + label + "</text></svg>");
}

PictureRef WhiteShape(const std::string& name, PictureRef of) {
  return std::make_shared<Picture>(name, of->Area(), [of](float pixelsPerUnit) {
    Pixels pixels = of->Draw(pixelsPerUnit);
    for (std::size_t i = 0; i < pixels.rgba.size(); ++i) pixels.rgba[i] = pixels.rgba[i | 3];
    return pixels;
  });
}

PictureRef Read(const std::string& path) {
  if (const std::string shape = "shape/"; path.starts_with(shape))
    return WhiteShape(path, LoadPicture(path.substr(shape.size())));
  const std::string garments = "garments/";  // what figures wear, as it lies on a shelf
  if (path.starts_with(garments))
    if (auto garment = GarmentPicture(path.substr(garments.size()))) return garment;
  if (const std::string figures = "figures/"; path.starts_with(figures))
    return FigurePicture(path.substr(figures.size()));
  std::string mistake = "there is no such file";
  if (const auto svg = ReadContent(path + ".svg")) {
    VectorDrawing drawing(*svg);
    if (drawing.Mistake().empty()) {
      const Vec2 size = drawing.View().Size();
      const bool isThing = path.starts_with("things/");
      return PictureOf(path, std::move(drawing), isThing ? size * (kThingSize / size.y) : size, {});
    }
    mistake = drawing.Mistake();
  } else if (const auto png = ReadContent(path + ".png")) {
    if (auto pixels = DecodePng(*png)) return PictureFromPixels(path, std::move(*pixels));
    mistake = "not a picture";
  }
  while (!mistake.empty() && mistake.back() == '\n') mistake.pop_back();
  LogError("picture \"" + path + "\": " + mistake);
  return LabelledCard(path);
}

}  // namespace

PictureRef LoadPicture(const std::string& path) {
  static auto& pictures = *new Kept<std::string, const Picture>;  // outlives all who may still ask
  return pictures.Get(path, [&] { return Read(path); });
}

template <>
PictureRef LoadAsset<Picture>(const std::string& path) {
  return LoadPicture(path);
}

PictureRef PictureFromSvg(const std::string& name, const std::string& svg, std::optional<Vec2> origin) {
  VectorDrawing drawing(svg);
  if (!drawing.Mistake().empty()) {
    LogError("picture \"" + name + "\": " + drawing.Mistake());
    return LabelledCard(name);
  }
  const Vec2 size = drawing.View().Size();
  return PictureOf(name, std::move(drawing), size, origin);
}

std::shared_ptr<Picture> PictureFromPixels(const std::string& name, Pixels pixels, float unitsPerPixel) {
  const Vec2 size = Vec2{float(pixels.width), float(pixels.height)} * unitsPerPixel;
  auto picture = std::make_shared<Picture>(name, Box::Around({}, size), nullptr);
  picture->SetPixels(std::move(pixels));
  return picture;
}

// ---- pixels on the graphics card

struct OldTexture {
  unsigned window, texture;
};
static std::vector<OldTexture>& OldTextures() {
  static auto& textures = *new std::vector<OldTexture>;  // pictures may end after everything else
  return textures;
}

Picture::Picture(std::string name, Box area, Drawer draw)
    : name_(std::move(name)), area_(area), draw_(std::move(draw)) {}
Picture::~Picture() {
  if (texture_) OldTextures().push_back({window_, texture_});
}

void Picture::SetPixels(Pixels pixels) {
  moves_ = pixels_.width > 0;
  draw_ = nullptr;
  pixels_ = std::move(pixels);
  pixelsPerUnit_ = 0;
}

void PixelBox::Include(const PixelBox& o) {
  if (o.IsEmpty()) return;
  if (IsEmpty()) *this = o;
  left = std::min(left, o.left), top = std::min(top, o.top);
  right = std::max(right, o.right), bottom = std::max(bottom, o.bottom);
}

void Picture::ChangePixels(const Pixels& all, const PixelBox& changed) {
  if (draw_ || all.width != pixels_.width || all.height != pixels_.height) return SetPixels(all);
  const PixelBox box{std::max(changed.left, 0), std::max(changed.top, 0), std::min(changed.right, all.width),
                     std::min(changed.bottom, all.height)};
  if (box.IsEmpty()) return;
  for (int y = box.top; y < box.bottom; ++y) {
    const std::size_t start = (std::size_t(y) * all.width + box.left) * 4;
    std::copy_n(&all.rgba[start], std::size_t(box.right - box.left) * 4, &pixels_.rgba[start]);
  }
  if (!std::exchange(moves_, true)) pixelsPerUnit_ = 0;  // its smaller forms would stay behind: it gets none
  stale_.Include(box);
}

bool Picture::Prepare(float scale) const {
  const Window* window = Window::Current();
  if (!window) return false;
  const float pixelsPerUnit = window->PixelsPerUnit() * scale,
              before = window_ == window->Serial() ? pixelsPerUnit_ : 0;
  Texture(pixelsPerUnit);
  if (pixelsPerUnit > pixelsPerUnit_ * kBlurNobodySees) MakeTexture(pixelsPerUnit);
  return pixelsPerUnit_ != before;
}

unsigned Picture::Texture(float pixelsPerUnit) const {
  const Window* window = Window::Current();
  if (!window) return 0;
  if (window_ != window->Serial()) {
    texture_ = 0;
    pixelsPerUnit_ = 0;
    window_ = window->Serial();
  }
  if (!(pixelsPerUnit > 0 && pixelsPerUnit < 1e4f)) pixelsPerUnit = window->PixelsPerUnit();  // a squashed place
  // What grows on the screen is drawn anew, unless that would hold up the game. Many at once take some frames.
  const float pixels = Size().x * Size().y * pixelsPerUnit * pixelsPerUnit;
  if (pixelsPerUnit_ == 0) {
    MakeTexture(pixelsPerUnit);
  } else if (pixelsPerUnit > pixelsPerUnit_ * kBlurNobodySees && g_redrawnPixels + pixels < kQuickPixels) {
    g_redrawnPixels += pixels;
    MakeTexture(pixelsPerUnit);
  }
  if (!stale_.IsEmpty()) {
    const PixelBox box = std::exchange(stale_, {});
    glBindTexture(GL_TEXTURE_2D, texture_);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, pixels_.width);
    glTexSubImage2D(GL_TEXTURE_2D, 0, box.left, box.top, box.right - box.left, box.bottom - box.top, GL_RGBA,
                    GL_UNSIGNED_BYTE, &pixels_.rgba[(std::size_t(box.top) * pixels_.width + box.left) * 4]);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
  }
  return texture_;
}

// Each pixel becomes the mean of four. `half` may be the same pixels: what is written has been read.
static void Halve(const Pixels& from, Pixels& half) {
  const int width = std::max(1, from.width / 2), height = std::max(1, from.height / 2);
  const std::size_t row = std::size_t(from.width) * 4;
  const std::size_t right = from.width > 1 ? 4 : 0, below = from.height > 1 ? row : 0;
  if (&half != &from) half.rgba.resize(std::size_t(width) * height * 4);
  const auto pixelAt = [](const std::uint8_t* place) {
    std::uint32_t pixel;
    std::memcpy(&pixel, place, 4);
    return pixel;
  };
  constexpr std::uint32_t kEvenBytes = 0x00ff00ff, kRounded = 0x00020002;  // two channels at a time
  std::uint8_t* out = half.rgba.data();
  for (int y = 0; y < height; ++y) {
    const std::uint8_t* in = from.rgba.data() + std::size_t(y) * 2 * row;
    for (int x = 0; x < width; ++x, in += 8, out += 4) {
      std::uint32_t even = kRounded, odd = kRounded;
      for (const std::uint32_t pixel :
           {pixelAt(in), pixelAt(in + right), pixelAt(in + below), pixelAt(in + right + below)}) {
        even += pixel & kEvenBytes;
        odd += pixel >> 8 & kEvenBytes;
      }
      const std::uint32_t mean = (even >> 2 & kEvenBytes) | (odd >> 2 & kEvenBytes) << 8;
      std::memcpy(out, &mean, 4);
    }
  }
  half.width = width;
  half.height = height;
}

void Picture::MakeTexture(float pixelsPerUnit) const {
  const float longSide = std::max({Size().x, Size().y, 0.01f}), screen = Window::Current()->PixelsPerUnit();
  const float most = kLargestTexture / longSide;
  // Nothing is made smaller than the screen shows it at rest: what begins as a dot will grow. What has grown already
  // gets some air, or it would be drawn anew in every other frame.
  const float wanted = pixelsPerUnit_ == 0 ? std::max(pixelsPerUnit, screen) : pixelsPerUnit * 1.5f;
  Pixels drawn = draw_ ? draw_(std::min(wanted, most)) : Pixels{0, 0, std::exchange(Spare(), {})};
  const Pixels& pixels = draw_ ? drawn : pixels_;
  stale_ = {};
  pixelsPerUnit_ = !draw_ || wanted >= most ? 1e9f : wanted;  // there is nothing finer to be had

  if (!texture_) glGenTextures(1, &texture_);
  glBindTexture(GL_TEXTURE_2D, texture_);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, moves_ ? GL_LINEAR : GL_LINEAR_MIPMAP_NEAREST);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  const auto setLevel = [](int level, const Pixels& p) {
    glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, p.width, p.height, 0, GL_RGBA, GL_UNSIGNED_BYTE, p.rgba.data());
  };
  setLevel(0, pixels);
  // Smaller forms, for when it is shown small. Drivers that draw in software take long to make them.
  int width = pixels.width, height = pixels.height;
  for (int level = 1; !moves_ && (width > 1 || height > 1); ++level) {
    Halve(level == 1 ? pixels : drawn, drawn);
    setLevel(level, drawn);
    width = drawn.width, height = drawn.height;
  }
  if (drawn.rgba.capacity() > Spare().capacity()) Spare() = std::move(drawn.rgba);
}

void FreeOldTextures() {
  for (const auto& [window, texture] : OldTextures())
    if (window == Window::Current()->Serial()) glDeleteTextures(1, &texture);  // the others went with their window
  OldTextures().clear();
  Spare() = {};
  g_redrawnPixels = 0;
}

// ---- PNG

std::optional<Pixels> DecodePng(const std::string& bytes) {
  // Signature, then the first block with the size in it.
  static const unsigned char kBegin[] = {0x89, 'P', 'N', 'G', '\r', '\n', 0x1a, '\n'};
  if (bytes.size() < 24 || std::memcmp(bytes.data(), kBegin, sizeof kBegin) != 0) return std::nullopt;
  const auto number = [&](std::size_t at) {
    std::uint32_t n = 0;
    for (std::size_t i = at; i < at + 4; ++i) n = n << 8 | std::uint8_t(bytes[i]);
    return n;
  };
  if (number(16) > kLargestTexture || number(20) > kLargestTexture) return std::nullopt;

  struct Rest {
    const char* at;
    std::size_t size;
  } rest{bytes.data(), bytes.size()};
  const auto read = [](void* from, unsigned char* to, unsigned length) {
    Rest& rest = *static_cast<Rest*>(from);
    if (length > rest.size) return CAIRO_STATUS_READ_ERROR;
    std::memcpy(to, rest.at, length);
    rest.at += length;
    rest.size -= length;
    return CAIRO_STATUS_SUCCESS;
  };
  const CairoSurface source(cairo_image_surface_create_from_png_stream(read, &rest));
  if (cairo_surface_status(source.get()) != CAIRO_STATUS_SUCCESS) return std::nullopt;
  // It may come in a form without alpha or with more bits: painted over, it has the usual one.
  Pixels pixels{int(number(16)), int(number(20)), {}};
  DrawOnto(pixels, [&](cairo_t* cairo) {
    cairo_set_source_surface(cairo, source.get(), 0, 0);
    cairo_paint(cairo);
  });
  return pixels;
}

std::string EncodePng(const Pixels& pixels) {
  Pixels blueFirst = pixels;
  SwapRedAndBlue(blueFirst);
  std::string bytes;
  const auto write = [](void* to, const unsigned char* data, unsigned length) {
    static_cast<std::string*>(to)->append(reinterpret_cast<const char*>(data), length);
    return CAIRO_STATUS_SUCCESS;
  };
  cairo_surface_write_to_png_stream(SurfaceOver(blueFirst).get(), write, &bytes);
  return bytes;
}

}  // namespace engine
