// Draws pictures and meshes, as many at a time as the graphics card takes in one go (batching); in the window, or into a
// Sheet (a render target).
//
//   painter.Begin(background);
//   painter.SetView(camera->ViewToClip());
//   painter.Draw(*banana, object.ToWorld() * kUnitsToWorld, {.tint = {1, 1, 1, 0.5f}});
//   painter.End();
//
// All shapes are given in picture units. `place` takes them to the units of the view.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/base/math.h"
#include "engine/pictures/pictures.h"

namespace engine {

constexpr Affine kUnitsToWorld{0.01f, 0, 0, 0.01f, 0, 0};  // on a canvas, whose units are picture units, leave it out

enum class Blend {
  Normal,
  Add,    // light on light
  Erase,  // takes away what is there: for painted sheets
};

struct Look {
  Colour tint = kWhite;
  Blend blend = Blend::Normal;
  bool grey = false;
  Box part{{0, 0}, {1, 1}};  // of the picture, from its lower left corner; it fills the whole shape
};

// Shows a picture from nothing (0) to the whole (1).
struct Fill {
  enum Way { Right, Left, Up, Down, Clockwise, CounterClockwise } way = Right;  // where it grows to
  float amount = 1;
  float from = 0;  // round ones: degrees clockwise from the top, where they begin
};

struct MeshPoint {
  Vec2 at;
  Vec2 onPicture;  // 0 to 1 from the lower left corner
  Colour tint = kWhite;
};

enum class Masking { None, Inside, Outside };

// A picture that a painter fills, outside of the window's frame. Begins transparent.
class Sheet {
 public:
  Sheet(const std::string& name, Vec2 size, float pixelsPerUnit = 1);
  ~Sheet();
  Sheet(const Sheet&) = delete;
  const PictureRef& Shown() const { return picture_; }
  Vec2 PixelSize() const { return pixels_; }

 private:
  friend class Painter;
  PictureRef picture_;
  Vec2 pixels_;
  unsigned target_ = 0, stencil_ = 0, window_;
};

class Painter {
 public:
  Painter();  // needs a window
  ~Painter();
  Painter(const Painter&) = delete;

  void Begin(const Colour& background);  // a frame of the window
  // Goes on with what the sheet shows, or begins anew with a background. Its view is in picture units around the
  // middle until another one is set. Not inside another frame of this painter.
  void Begin(const Sheet& sheet, std::optional<Colour> background = {});
  void End();
  Pixels Read();  // all that was drawn since Begin

  void SetView(const Affine& toClip);  // the target's corners are (-1, -1) and (1, 1)

  void Draw(const Picture& picture, const Affine& place, const Look& look = {});
  void Draw(const Picture& picture, const Box& area, const Affine& place, const Look& look = {});
  void DrawFilled(const Picture& picture, const Box& area, const Affine& place, const Fill& fill,
                  const Look& look = {});
  // Only the middle is stretched; a border of so many units keeps its form.
  void DrawStretched(const Picture& picture, float border, const Box& area, const Affine& place, const Look& look = {});
  // Three corners a triangle. Without a picture: plain colours.
  void DrawMesh(const Picture* picture, std::span<const MeshPoint> points, std::span<const std::uint16_t> corners,
                const Affine& place, const Look& look = {});
  void DrawBox(const Box& area, const Affine& place, const Colour& colour);
  // Blurs what has been drawn so far, as far as it lies behind the area.
  void BlurBehind(const Box& area, const Affine& place, float radius);

  // What is drawn between these two becomes one picture, and is then shown more or less faintly: its parts do not
  // shine through one another. It has no masks of its own. Nothing is seen outside of the area, in units of the view.
  void BeginLayer(const Box& area);
  void EndLayer(float alpha);

  // What is drawn between these two is not seen. Where it is at least half opaque it is a mask, together with the
  // others of the same time; those before are forgotten.
  void BeginMasks();
  void EndMasks();
  void SetMasking(Masking masking) { masking_ = masking; }  // for all that is drawn from now on

  void SetClip(std::optional<Box> area);  // nothing is drawn outside; in the units of the view

 private:
  struct Vertex {
    float x, y, u, v;
    std::uint32_t colour;
  };
  struct State {  // what the graphics card must be told between two batches
    unsigned texture = 0;
    int shader = 0;
    bool erases = false;
    Masking masking = Masking::None;
    int maskNumber = 0;
    int clip[4] = {0, 0, -1, -1};  // in pixels from the lower left corner; a width of -1: none
    friend bool operator==(const State&, const State&) = default;
  };
  struct Batch {
    State state;
    int firstIndex;
  };
  void Begin(unsigned target, Vec2 pixels, bool topFirst, std::optional<Colour> background);
  // Room for the corners of a shape, which the caller fills in. `scale`: how large the picture is shown in this place.
  Vertex* Add(const Picture* picture, float scale, const Affine& toClip, const Look& look, int vertices,
              std::span<const std::uint16_t> corners);
  float PixelsPerUnit(const Affine& toClip) const;
  void DrawFromSheet(const Sheet& sheet, const Box& area, const Affine& place, const Colour& tint, bool flipped);
  void Flush();
  void Use(const State& state);
  void ClearMasks();

  unsigned shaders_[3] = {}, array_ = 0, vertexBuffer_ = 0, indexBuffer_ = 0, white_ = 0, window_;
  std::vector<Vertex> vertices_;
  std::vector<std::uint16_t> indices_;
  int vertexCount_ = 0, indexCount_ = 0;
  std::vector<Batch> batches_;
  Masking masking_ = Masking::None;
  int clip_[4];

  unsigned target_ = 0;
  Vec2 pixels_;
  bool topFirst_ = false;  // sheets keep their top row first, as all pictures do
  Affine view_;
  bool makesMasks_ = false;
  int maskNumber_ = 0;

  std::unique_ptr<Painter> blurrer_;
  std::unique_ptr<Sheet> blurred_, spare_;

  struct Below {  // where a layer will be shown
    unsigned target = 0;
    Masking masking = Masking::None;
    Box area;
  };
  std::unique_ptr<Sheet> layer_;  // kept as long as each frame needs one
  bool hadLayer_ = false;
  std::optional<Below> below_;
};

}  // namespace engine
