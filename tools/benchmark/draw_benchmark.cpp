// What the painter adds to the bare calls of the graphics library, for 2,000 sprites that all move.
#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdio>
#include <functional>
#include <stdexcept>
#include <vector>

#include "engine/machine/window.h"
#include "engine/pictures/draw.h"

namespace {

using namespace engine;

constexpr int kSprites = 2000, kFrames = 60;
constexpr float kSide = 64;  // pixels
constexpr Vec2 kScreen{1280, 720};

struct Sprite {
  Vec2 at;  // in pixels from the middle
  float degrees;
};
Sprite SpriteAt(int number, int frame) {
  const float x = float((number * 37 + frame * 3) % 1216), y = float((number * 91 + frame * 2) % 656);
  return {Vec2{x, y} - kScreen / 2 + Vec2{32, 32}, float(number * 13 + frame * 5)};
}

// As one would write it for this picture alone.
class BareCalls {
 public:
  explicit BareCalls(unsigned texture) : texture_(texture) {
    const auto compile = [&](GLenum kind, const char* text) {
      const unsigned shader = glCreateShader(kind);
      glShaderSource(shader, 1, &text, nullptr);
      glCompileShader(shader);
      glAttachShader(program_, shader);
    };
    compile(GL_VERTEX_SHADER, R"(#version 300 es
      layout(location = 0) in vec2 p; layout(location = 1) in vec2 t; layout(location = 2) in vec4 c;
      out vec2 at; out mediump vec4 tint; void main() { gl_Position = vec4(p, 0, 1); at = t; tint = c; })");
    compile(GL_FRAGMENT_SHADER, R"(#version 300 es
      precision mediump float; uniform sampler2D s; in highp vec2 at; in vec4 tint; out vec4 c;
      void main() { c = texture(s, at) * tint; })");
    glLinkProgram(program_);
    std::vector<std::uint16_t> corners;
    for (int i = 0; i < kSprites; ++i)
      for (const int corner : {0, 1, 2, 0, 2, 3}) corners.push_back(std::uint16_t(i * 4 + corner));
    glGenVertexArrays(1, &array_);
    glBindVertexArray(array_);
    glGenBuffers(2, buffers_);
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, long(corners.size() * 2), corners.data(), GL_STATIC_DRAW);
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, 20, nullptr);
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, 20, reinterpret_cast<void*>(8));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, 20, reinterpret_cast<void*>(16));
    for (int i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
  }

  void Draw(int frame) {
    Corner* corner = corners_.data();
    for (int i = 0; i < kSprites; ++i) {
      const Sprite sprite = SpriteAt(i, frame);
      const float turn = sprite.degrees * kDegreesToRadians;
      const float c = std::cos(turn) * kSide / 2, s = std::sin(turn) * kSide / 2;
      const auto put = [&](float x, float y, float u, float v) {
        *corner++ = {(sprite.at.x + x) * 2 / kScreen.x, (sprite.at.y + y) * 2 / kScreen.y, u, v, 0xffffffff};
      };
      put(-c + s, -s - c, 0, 1);
      put(c + s, s - c, 1, 1);
      put(c - s, s + c, 1, 0);
      put(-c - s, -s + c, 0, 0);
    }
    glClearColor(1, 1, 1, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    glUseProgram(program_);
    glBindTexture(GL_TEXTURE_2D, texture_);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glBindVertexArray(array_);
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    glBufferData(GL_ARRAY_BUFFER, sizeof corners_, corners_.data(), GL_STREAM_DRAW);
    glDrawElements(GL_TRIANGLES, kSprites * 6, GL_UNSIGNED_SHORT, nullptr);
  }

 private:
  struct Corner {
    float x, y, u, v;
    std::uint32_t colour;
  };
  std::array<Corner, kSprites * 4> corners_;
  unsigned texture_, program_ = glCreateProgram(), array_ = 0, buffers_[2] = {};
};

double Milliseconds(const std::function<void()>& act) {
  const auto begin = std::chrono::steady_clock::now();
  act();
  glFinish();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count();
}

double Median(std::vector<double> times) {
  std::nth_element(times.begin(), times.begin() + long(times.size() / 2), times.end());
  return times[times.size() / 2];
}

}  // namespace

double BenchmarkDrawing() {
  Window window({.title = "benchmark", .width = int(kScreen.x), .height = int(kScreen.y), .offScreen = true});
  Painter painter;
  const auto picture = PictureFromSvg("ball", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96">
    <circle cx="48" cy="48" r="46" fill="#f2545b"/></svg>)");  // 64 pixels on this screen
  BareCalls bare(picture->Texture(window.PixelsPerUnit()));

  painter.Begin(kWhite);
  painter.End();

  std::vector<double> bareTimes, ourTimes;
  Pixels bareFrame, ourFrame;
  for (int frame = 0; frame < kFrames; ++frame) {  // in turn, so that a busy machine slows both
    bareTimes.push_back(Milliseconds([&] { bare.Draw(frame); }));
    if (frame == 0) bareFrame = painter.Read();
    ourTimes.push_back(Milliseconds([&] {
      painter.Begin(kWhite);
      painter.SetView({2 / kScreen.x, 0, 0, 2 / kScreen.y, 0, 0});
      for (int i = 0; i < kSprites; ++i) {
        const Sprite sprite = SpriteAt(i, frame);
        painter.Draw(*picture, Affine::Place(sprite.at, sprite.degrees, {kSide / 96, kSide / 96}));
      }
      painter.End();
    }));
    if (frame == 0) ourFrame = painter.Read();
  }
  int different = 0;  // rounding moves an edge now and then
  for (std::size_t i = 0; i < ourFrame.rgba.size(); ++i)
    different += std::abs(ourFrame.rgba[i] - bareFrame.rgba[i]) > 16;
  if (different * 100L > long(ourFrame.rgba.size())) throw std::runtime_error("the two pictures differ");
  std::printf("%d sprites drawn: %.2f ms a frame, %.2f ms with bare calls\n", kSprites, Median(ourTimes),
              Median(bareTimes));
  return Median(ourTimes) / Median(bareTimes);
}
