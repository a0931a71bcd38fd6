// Draws a film of the content build: films SCRIPT FILM.mp4, in the project's folder. Heroes and things act on one of
// our backgrounds, one step after the other:
//
//   {"voices": "episodes/ants/films/voices/", "background": "pictures/backgrounds/park", "music": "sounds/menu-melody",
//    "cast": [{"name": "pexo", "at": [-4, -4], "scale": 1.5, "wears": ["scarf"]},
//             {"name": "leaf", "figure": "things/maple-leaf", ...}],
//    "steps": [
//     {"who": "pexo", "says": "hello", "plays": "wave"},            until the line is said
//     {"who": "pexo", "goes": [0, -4]},                             on foot; things fly, "high" so many units
//     {"who": "leaf", "goes": [2, -1], "high": 2, "with": true},    begins together with the step before
//     {"who": "leaf", "alpha": 0}, {"sound": "sounds/pop"}, {"pause": 0.5},
//     {"camera": [0, 0.5], "zoom": 1.3, "seconds": 2},
//     {"particles": "snow", "at": [0, 6], "since": 5},              of particles.h; it has snowed for five seconds
//     {"background": "pictures/backgrounds/night"}]}                another one from here on
//
// Places are those of scenes: (0, 0) is the middle, the picture 21.6 units wide and 10.8 high. Players show all of its
// height, but on a tablet only the middle 14.4 units: nobody should stand farther out. A step takes "seconds", if it
// says so.
#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <iostream>
#include <map>

#include "engine/content.h"
#include "engine/figures.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/media.h"
#include "engine/particles.h"
#include "engine/world.h"
#include "films/film_writer.h"

namespace films {
namespace {

using namespace engine;

constexpr FilmFormat kFormat{1080, 540, 25};
constexpr double kStepsAUnit = 0.45;   // seconds of walking
constexpr double kBreath = 0.25;       // after a line
constexpr double kLastPause = 0.5;

Vec2 Point(const Json& json) {
  return {static_cast<float>(json.Items().at(0).Number()), static_cast<float>(json.Items().at(1).Number())};
}

// A value on its way, evenly or softly.
struct Way {
  Vec2 from, to;
  double begins = 0, seconds = 0;
  float high = 0;
  bool even = false;

  explicit Way(Vec2 at = {}) : from(at), to(at) {}
  void Go(Vec2 where, double now, double duration) { from = At(now), to = where, begins = now, seconds = duration; }
  Vec2 At(double now) const {
    float part = seconds > 0 ? static_cast<float>(std::clamp((now - begins) / seconds, 0.0, 1.0)) : 1;
    const float arc = high * 4 * part * (1 - part);
    if (!even) part = part * part * (3 - 2 * part);
    return Lerp(from, to, part) + Vec2{0, arc};
  }
};

struct Role {
  std::string name;
  Figure figure;
  Way place;
  Vec2 planned;  // where the steps so far take it
  float scale = 1;
  bool isHero = false, hasShadow = true;
};

struct Shower {
  ParticleEmitter emitter;
  Vec2 at;
  PictureRef picture;
  void Step(float seconds, std::mt19937_64& random) { emitter.Step(seconds, Affine::Place(at, 0, {1, 1}), random); }
};

// ---- drawing, with cairo: here is no window

class Canvas {
 public:
  ~Canvas() {
    for (auto& [key, surface] : surfaces_) cairo_surface_destroy(surface);
    cairo_destroy(cairo_);
    cairo_surface_destroy(target_);
  }
  void Look(Vec2 at, float zoom) {  // never beyond the background
    const float scale = kFormat.height / 10.8f * zoom;
    const Vec2 free = Vec2{10.8f, 5.4f} * std::max(1 - 1 / zoom, 0.0f);
    at = {std::clamp(at.x, -free.x, free.x), std::clamp(at.y, -free.y, free.y)};
    view_ = {scale, 0, 0, -scale, kFormat.width / 2.0f - at.x * scale, kFormat.height / 2.0f + at.y * scale};
  }
  // `place` takes picture units to the world.
  void Draw(const PictureRef& picture, const Affine& place, const Colour& tint) {
    const Affine toScreen = view_ * place;
    const float scale = std::sqrt(std::fabs(toScreen.a * toScreen.d - toScreen.b * toScreen.c));
    if (!picture || scale < 1e-3f) return;
    cairo_surface_t* surface = Surface(picture, std::exp2(std::ceil(std::log2(scale) * 2) / 2), tint);
    const float width = static_cast<float>(cairo_image_surface_get_width(surface)),
                height = static_cast<float>(cairo_image_surface_get_height(surface));
    const Vec2 size = picture->Size();
    const Affine all = toScreen * Affine{size.x / width, 0, 0, -size.y / height, picture->Area().min.x,
                                         picture->Area().max.y};
    const cairo_matrix_t matrix{all.a, all.b, all.c, all.d, all.tx, all.ty};
    cairo_set_matrix(cairo_, &matrix);
    cairo_set_source_surface(cairo_, surface, 0, 0);
    cairo_pattern_set_filter(cairo_get_source(cairo_), CAIRO_FILTER_BILINEAR);  // it is of nearly the right size
    cairo_paint_with_alpha(cairo_, tint.a);
  }
  // What is drawn between these two fades as one picture.
  void BeginLayer() {
    cairo_identity_matrix(cairo_);
    cairo_push_group(cairo_);
  }
  void EndLayer(float alpha) {
    cairo_identity_matrix(cairo_);
    cairo_pop_group_to_source(cairo_);
    cairo_paint_with_alpha(cairo_, alpha);
  }
  const std::uint8_t* Pixels() {
    cairo_surface_flush(target_);
    return cairo_image_surface_get_data(target_);
  }
  int BytesInRow() const { return cairo_image_surface_get_stride(target_); }

 private:
  using Key = std::tuple<PictureRef, float, float, float, float>;
  cairo_surface_t* Surface(const PictureRef& picture, float pixelsPerUnit, const Colour& tint) {
    cairo_surface_t*& surface = surfaces_[Key{picture, pixelsPerUnit, tint.r, tint.g, tint.b}];
    if (surface) return surface;
    const engine::Pixels pixels = picture->Draw(pixelsPerUnit);
    surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, pixels.width, pixels.height);
    std::uint8_t* rows = cairo_image_surface_get_data(surface);
    const auto times = [](std::uint8_t value, float by) { return static_cast<std::uint8_t>(std::lround(value * by)); };
    for (int y = 0; y < pixels.height; ++y)
      for (int x = 0; x < pixels.width; ++x) {
        const std::uint8_t* from = &pixels.rgba[(static_cast<std::size_t>(y) * pixels.width + x) * 4];
        std::uint8_t* to = rows + y * cairo_image_surface_get_stride(surface) + x * 4;
        to[0] = times(from[2], tint.b), to[1] = times(from[1], tint.g), to[2] = times(from[0], tint.r), to[3] = from[3];
      }
    cairo_surface_mark_dirty(surface);
    return surface;
  }

  cairo_surface_t* target_ = cairo_image_surface_create(CAIRO_FORMAT_RGB24, kFormat.width, kFormat.height);
  cairo_t* cairo_ = cairo_create(target_);
  std::map<Key, cairo_surface_t*> surfaces_;
  Affine view_;
};

// ---- the film

class Film {
 public:
  explicit Film(const Json& script) : voices_(script.TextOr("voices", "")) {
    background_ = LoadPicture(script["background"].Text());
    for (const Json& one : script["cast"].Items()) Engage(one);
    double begins = 0, ends = 0;
    for (const Json& step : script["steps"].Items()) {
      if (!step.FlagOr("with", false)) begins = ends;
      ends = std::max(ends, begins + Plan(step, begins));
    }
    seconds_ = ends + kLastPause;
    sound_.resize(static_cast<std::size_t>(seconds_ * kSoundRate) * 2);
    for (const auto& [clip, begin] : heard_) Mix(clip, begin);
    if (script.Has("music")) {
      const std::vector<std::int16_t> music = ReadSound(script["music"].Text());
      for (double begin = 0; begin < seconds_ && !music.empty(); begin += Seconds(music)) Mix(music, begin);
    }
  }

  // False: only a coarse format was possible.
  bool Write(const std::string& file) {
    FilmWriter writer(file, kFormat, std::move(sound_));
    Canvas canvas;
    auto next = cues_.begin();
    for (int frame = 0; frame < seconds_ * kFormat.framesPerSecond; ++frame) {
      now_ = static_cast<double>(frame) / kFormat.framesPerSecond;
      for (; next != cues_.end() && next->first <= now_ + 1e-6; ++next) next->second();
      canvas.Look(camera_.At(now_), zoom_.At(now_).x);
      canvas.Draw(background_, {0.01f, 0, 0, 0.01f, 0, 0}, kWhite);
      for (const auto& role : cast_) DrawShadow(canvas, *role);
      for (const auto& role : cast_) DrawRole(canvas, *role);
      for (Shower& shower : showers_) DrawShower(canvas, shower);
      writer.Add(canvas.Pixels(), canvas.BytesInRow());
    }
    writer.Finish();
    return writer.IsFine();
  }

 private:
  void Engage(const Json& one) {
    auto role = std::make_unique<Role>();
    role->name = one["name"].Text();
    const std::string drawing = one.TextOr("figure", role->name);
    role->figure = Figure(drawing);
    role->isHero = drawing.find('/') == std::string::npos;
    role->hasShadow = one.FlagOr("shadow", true);
    role->planned = Point(one["at"]);
    role->place = Way(role->planned);
    role->scale = static_cast<float>(one.NumberOr("scale", 1));
    role->figure.alpha = static_cast<float>(one.NumberOr("alpha", 1));
    if (one.FlagOr("mirrored", false)) role->figure.scale.x = -1;
    if (one.Has("wears"))
      for (int track = 1; const Json& garment : one["wears"].Items())
        role->figure.Play(track++, garment.Text() + "_on", kLoop);
    role->figure.SeedBlinks(static_cast<unsigned>(cast_.size()) * 7 + 3);
    if (role->isHero || one.Has("plays")) role->figure.Play(0, one.TextOr("plays", "idle"), kLoop);
    cast_.push_back(std::move(role));
  }

  Role& Find(const std::string& name) {
    for (const auto& role : cast_)
      if (role->name == name) return *role;
    throw JsonError("nobody in the cast is called " + name);
  }

  // Says what happens when, and how long it takes.
  double Plan(const Json& step, double begins) {
    double seconds = step.NumberOr("pause", 0);
    if (step.Has("sound")) heard_.push_back({ReadSound(step["sound"].Text()), begins});
    if (step.Has("camera")) {
      const Vec2 at = Point(step["camera"]);
      const auto zoom = static_cast<float>(step.NumberOr("zoom", 1));
      const double takes = seconds = step.NumberOr("seconds", 1);
      At(begins, [=, this] { camera_.Go(at, now_, takes), zoom_.Go({zoom, 0}, now_, takes); });
    }
    if (step.Has("particles")) PlanShower(step, begins);
    if (step.Has("background"))
      At(begins, [this, picture = LoadPicture(step["background"].Text())] { background_ = picture; });
    if (step.Has("who")) seconds = std::max(seconds, PlanRole(step, Find(step["who"].Text()), begins));
    return step.NumberOr("seconds", seconds);
  }

  void PlanShower(const Json& step, double begins) {
    const auto settings = ParticlePreset(step["particles"].Text());
    if (!settings) throw JsonError("there are no particles " + step["particles"].Text());
    At(begins, [=, this, at = Point(step["at"]), since = step.NumberOr("since", 0)] {
      Shower& shower = showers_.emplace_back(ParticleEmitter(*settings), at, LoadPicture(settings->picture));
      shower.emitter.Play();
      for (double seconds = 0; seconds < since; seconds += 0.1) shower.Step(0.1f, random_);
    });
  }

  double PlanRole(const Json& step, Role& role, double begins) {
    const std::string move = step.TextOr("plays", "");
    double seconds = 0;
    if (step.Has("mirrored"))
      At(begins, [&role, left = step["mirrored"].Flag()] { role.figure.scale.x = left ? -1 : 1; });
    if (step.Has("alpha"))
      At(begins, [&role, alpha = static_cast<float>(step["alpha"].Number())] { role.figure.alpha = alpha; });
    if (step.Has("says")) {
      heard_.push_back({ReadSound(voices_ + step["says"].Text()), begins});
      seconds = Seconds(heard_.back().first);
      At(begins, [&role, move] {
        if (!move.empty()) role.figure.Play(0, move);
        move.empty() ? role.figure.Play(0, "talk", kLoop) : role.figure.Queue(0, "talk", kLoop);
      });
      At(begins + seconds, [&role] { role.figure.Play(0, "idle", kLoop); });
      return seconds + kBreath;
    }
    if (step.Has("goes")) {
      const Vec2 to = Point(step["goes"]);
      const Vec2 from = std::exchange(role.planned, to);
      seconds = step.NumberOr("seconds", Distance(from, to) * kStepsAUnit);
      const auto high = static_cast<float>(step.NumberOr("high", 0));
      At(begins, [=, this, &role] {
        role.place.from = from, role.place.to = to, role.place.begins = now_, role.place.seconds = seconds;
        role.place.high = high, role.place.even = role.isHero;
        if (!role.isHero) return;
        role.figure.scale.x = to.x < from.x ? -1 : 1;
        role.figure.Play(0, move.empty() ? "walk" : move, kLoop);
      });
      if (role.isHero) At(begins + seconds, [&role] { role.figure.Play(0, "idle", kLoop); });
      return seconds;
    }
    if (move.empty()) return 0;
    At(begins, [&role, move] {
      role.figure.Play(0, move);
      if (role.isHero) role.figure.Queue(0, "idle", kLoop);
    });
    return Figure::Seconds(move);
  }

  void At(double seconds, std::function<void()> cue) { cues_.emplace(seconds, std::move(cue)); }

  void DrawShadow(Canvas& canvas, const Role& role) {
    if (!role.hasShadow || role.figure.alpha == 0) return;
    static const PictureRef shadow = LoadPicture("pictures/shapes/shadow");
    Vec2 at = role.place.At(now_);
    const Vec2 ground = Lerp(role.place.from, role.place.to, 0.5f);
    if (role.place.high > 0) at.y = std::min(at.y, ground.y);
    const float width = role.isHero ? 0.0075f * role.scale : 0.005f * role.scale;
    canvas.Draw(shadow, {width, 0, 0, width * 0.8f, at.x, at.y}, kWhite);
  }
  void DrawRole(Canvas& canvas, Role& role) {
    role.figure.Step(1.0f / kFormat.framesPerSecond);
    const Affine place = Affine::Place(role.place.At(now_), 0, {role.scale, role.scale});
    if (role.figure.alpha <= 0) return;
    const bool isFaint = role.figure.alpha < 1;
    if (isFaint) canvas.BeginLayer();
    for (const FigureLayer& layer : role.figure.Layers()) canvas.Draw(layer.picture, place * layer.place, layer.tint);
    if (isFaint) canvas.EndLayer(role.figure.alpha);
  }

  void DrawShower(Canvas& canvas, Shower& shower) {
    shower.Step(1.0f / kFormat.framesPerSecond, random_);
    for (const Particle& one : shower.emitter.Particles()) {
      const float scale = one.size / shower.picture->Size().y;
      canvas.Draw(shower.picture, Affine::Place(one.place, one.degrees, {scale, scale}), one.colour);
    }
  }

  // ---- sound
  static std::vector<std::int16_t> ReadSound(const std::string& path) {
    auto bytes = ReadContent(path + ".ogg");
    const auto reader = bytes ? SoundReader::Open(std::make_shared<const std::string>(std::move(*bytes))) : nullptr;
    if (!reader) throw JsonError("there is no sound " + path);
    std::vector<std::int16_t> samples;
    while (reader->Read(samples)) {}
    return samples;
  }
  static double Seconds(const std::vector<std::int16_t>& samples) {
    return static_cast<double>(samples.size() / 2) / kSoundRate;
  }
  void Mix(const std::vector<std::int16_t>& clip, double begins) {
    const std::size_t from = static_cast<std::size_t>(begins * kSoundRate) * 2;
    for (std::size_t i = 0; i < clip.size() && from + i < sound_.size(); ++i)
      sound_[from + i] = std::clamp(sound_[from + i] + clip[i] / 32768.0f, -1.0f, 1.0f);
  }

  const std::string voices_;
  PictureRef background_;
  std::vector<std::unique_ptr<Role>> cast_;  // the last one in front
  std::vector<Shower> showers_;
  std::mt19937_64 random_{1};
  std::multimap<double, std::function<void()>> cues_;
  std::vector<std::pair<std::vector<std::int16_t>, double>> heard_;  // and when
  std::vector<float> sound_;
  Way camera_, zoom_{{1, 0}};
  double now_ = 0, seconds_ = 0;
};

}  // namespace
}  // namespace films

// 0: done, 3: done in a coarse format, 1: failed.
int main(int count, char** words) {
  try {
    if (count != 3) throw std::runtime_error("films SCRIPT FILM.mp4");
    engine::World world;
    return films::Film(engine::Json::ReadFile(words[1])).Write(words[2]) ? 0 : 3;
  } catch (const std::exception& error) {
    std::cerr << "error: " << error.what() << "\n";
    return 1;
  }
}
