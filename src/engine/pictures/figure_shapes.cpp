/*
 * Translates the drawing notation into SVG text while keeping a box around everything drawn. A
 * list is cut at its semicolons, and each shape is read word by word; outlines, lines, stars and
 * paths all pass through Curve, which writes the path data and measures it in one go. Whatever
 * can't be understood ends in an exception that quotes the shape. The results can be laid over
 * each other and finally wrapped as a whole picture. The figures' JSON files are also read and
 * kept here.
 */
#include "engine/pictures/figure_shapes.h"

#include <cstdio>
#include <cstdlib>
#include <map>
#include <sstream>
#include <stdexcept>
#include <vector>

#include "engine/base/log.h"
#include "engine/machine/content.h"

namespace engine {
namespace {

constexpr float kHandle = 0.38f;  // a round point's handles, as a share of the way to the neighbours
constexpr float kShade = 0.84f;
constexpr float kStarInner = 0.5f;  // a star's inner corners, as a share of its radius

// Two decimals without trailing zeros: 3.10 becomes "3.1" and 10.00 becomes "10". The zeros stop
// at the point, so those of the whole number survive. A tiny negative value would leave "-0",
// which is written as "0".
std::string Number(float value) {
  char text[32];
  std::snprintf(text, sizeof(text), "%.2f", value);
  std::string s = text;
  s.erase(s.find_last_not_of('0') + 1);
  if (s.back() == '.') s.pop_back();
  return s == "-0" ? "0" : s;
}
std::string Pair(Vec2 p) { return Number(p.x) + "," + Number(p.y); }

[[noreturn]] void Refuse(const std::string& shape, const std::string& why) {
  throw std::runtime_error("figure drawing \"" + shape + "\": " + why);
}

struct Point {
  Vec2 at;
  bool sharp = false;
};

// The words of one shape, read one after the other.
class Words {
 public:
  explicit Words(const std::string& shape) : shape_(shape), stream_(shape) {}
  // False at the end of the shape, for lists of any length; Word() is for what must be there.
  bool Next(std::string& word) { return static_cast<bool>(stream_ >> word); }
  std::string Word() {
    std::string word;
    if (!Next(word)) Refuse(shape_, "something is missing at its end");
    return word;
  }
  float Measure() { return ToNumber(Word()); }
  Point NextPoint() { return ToPoint(Word()); }
  Vec2 NextPair() { return NextPoint().at; }

  // Takes a copy because the mark is cut off: "-9,3!" becomes the sharp point -9,3.
  Point ToPoint(std::string word) const {
    Point point;
    if (word.back() == '!') {
      point.sharp = true;
      word.pop_back();
    }
    const auto comma = word.find(',');
    if (comma == std::string::npos) Refuse(shape_, "\"" + word + "\" is no point");
    point.at = {ToNumber(word.substr(0, comma)), ToNumber(word.substr(comma + 1))};
    return point;
  }
  float ToNumber(const std::string& word) const {
    char* end = nullptr;
    const float value = std::strtof(word.c_str(), &end);
    // The whole word has to be a number, so "12x" is refused. An empty word needs its own check,
    // for there the reading also stops at the terminator.
    if (word.empty() || *end) Refuse(shape_, "\"" + word + "\" is no number");
    return value;
  }

 private:
  // For messages, and only a reference: the string must outlive the reader.
  const std::string& shape_;
  std::istringstream stream_;
};

void Include(std::optional<Box>& area, Vec2 p, float around = 0) {
  // Starts at the first point; a box that started at the origin would take that in as well.
  if (!area) area = Box{p, p};
  area->Include(p - Vec2{around, around});
  area->Include(p + Vec2{around, around});
}

// A line of curves that notes the room it takes.
class Curve {
 public:
  // Half of the stroke's width lies outside the line, so the area is widened by that much around
  // it.
  explicit Curve(float width = 0) : half_(width / 2) {}
  void Start(Vec2 at) {
    path += "M" + Pair(at);
    Include(area, at, half_);
    last_ = start_ = at;
  }
  // The area comes from twelve points on the curve, the end among them. The handles are not
  // included, since the curve usually stays short of them and the box would get too large.
  void To(Vec2 handle1, Vec2 handle2, Vec2 end) {
    path += "C" + Pair(handle1) + " " + Pair(handle2) + " " + Pair(end);
    constexpr int kSteps = 12;
    for (int i = 1; i <= kSteps; ++i) {
      const float t = static_cast<float>(i) / kSteps, u = 1 - t;
      Include(area, last_ * (u * u * u) + handle1 * (3 * u * u * t) + handle2 * (3 * u * t * t) + end * (t * t * t),
              half_);
    }
    last_ = end;
  }
  // A curve with its handles on its ends is straight, so lines are measured in the same way.
  void Straight(Vec2 end) { To(last_, end, end); }
  void Close() {
    path += "Z";
    // As in SVG, drawing goes on from where the closed piece started.
    last_ = start_;
  }
  std::string path;
  std::optional<Box> area;

 private:
  float half_;
  Vec2 last_, start_;
};

// Through the points: a round one is passed parallel to the chord between its neighbours.
Curve Through(const std::vector<Point>& points, bool closed, float width) {
  const std::size_t count = points.size();
  // The handle of point i on the side of its neighbour `towards`. A sharp point and the ends of an
  // open line have it on the point itself, which makes a corner there.
  const auto handle = [&](std::size_t i, std::size_t towards) {
    const Vec2 at = points[i].at;
    if (points[i].sharp || (!closed && (i == 0 || i == count - 1))) return at;
    const Vec2 before = points[(i + count - 1) % count].at, after = points[(i + 1) % count].at;
    const Vec2 chord = after - before;
    // Neighbours in the same place give no direction and would mean dividing by zero, as in a
    // closed outline of two points.
    if (chord.Length() < 1e-3f) return at;
    // The distance to the neighbour sets the length: with neighbours at -10,0 and 10,0, a point at
    // 0,0 gets a reach of 0.38 * 10 / 20 = 0.19, and its handles lie 3.8 to either side.
    const float reach = kHandle * Distance(at, points[towards].at) / chord.Length();
    return at + chord * (towards == (i + 1) % count ? reach : -reach);
  };
  Curve curve(width);
  curve.Start(points[0].at);
  // Four points make four curves when closed and three when open.
  for (std::size_t i = 0; i + (closed ? 0 : 1) < count; ++i) {
    const std::size_t next = (i + 1) % count;
    curve.To(handle(i, next), handle(next, i), points[next].at);
  }
  if (closed) curve.Close();
  return curve;
}

// M, L, C and Z with absolute points, as drawing programs write them.
Curve FromPath(const std::string& shape, const std::string& path) {
  Curve curve;
  const char* at = path.c_str();
  char command = 0;
  const auto skip = [&] {
    while (*at == ' ' || *at == ',') ++at;
  };
  const auto number = [&] {
    skip();
    char* end = nullptr;
    const float value = std::strtof(at, &end);
    if (end == at) Refuse(shape, "its path is broken at \"" + std::string(at) + "\"");
    at = end;
    return value;
  };
  const auto pair = [&] {
    const float x = number();
    return Vec2{x, number()};
  };
  for (skip(); *at; skip()) {
    // Without a new letter the last command goes on, so "L1,1 2,2" draws two lines.
    if (std::string("MLCZ").find(*at) != std::string::npos) command = *at++;
    if (command == 'M') {
      curve.Start(pair());
      // More pairs after the first are lines, as SVG has it.
      command = 'L';
    } else if (command == 'L') {
      curve.Straight(pair());
    } else if (command == 'C') {
      // Read into variables first, because the order in which a call's arguments are evaluated
      // isn't fixed.
      const Vec2 handle1 = pair(), handle2 = pair();
      curve.To(handle1, handle2, pair());
    } else if (command == 'Z') {
      curve.Close();
      // Z takes no numbers. Were it kept as the command, a number after it would close the path
      // again and again without the reading moving on.
      command = 0;
    } else {
      Refuse(shape, "its path is broken at \"" + std::string(at) + "\"");
    }
  }
  return curve;
}

// Ten corners, 36 degrees apart, alternate between the full radius and half of it. The first is at
// -90 degrees, which is the top because y points down.
std::vector<Point> Star(Vec2 centre, float radius) {
  std::vector<Point> points;
  for (int i = 0; i < 10; ++i) {
    const float turn = (static_cast<float>(i) * 36 - 90) * kDegreesToRadians,
                reach = i % 2 ? radius * kStarInner : radius;
    points.push_back({centre + Vec2{std::cos(turn), std::sin(turn)} * reach, true});
  }
  return points;
}

void ReadOne(const std::string& shape, const FigureColours& colours, FigureShapes& into) {
  Words words(shape);
  std::string colour = words.Word();
  // One letter is looked up among the figure's colours; anything longer goes into the SVG as it
  // stands.
  if (colour.size() == 1) {
    const auto found = colours.find(colour[0]);
    if (found == colours.end()) Refuse(shape, "the figure has no colour " + colour);
    colour = found->second;
  }
  const std::string fill = "fill=\"#" + colour + "\"";
  const std::string kind = words.Word();

  if (kind == "o") {
    const Vec2 centre = words.NextPair(), radii = words.NextPair();
    into.svg += "<ellipse cx=\"" + Number(centre.x) + "\" cy=\"" + Number(centre.y) + "\" rx=\"" + Number(radii.x) +
                "\" ry=\"" + Number(radii.y) + "\" " + fill + "/>";
    Include(into.area, centre - radii);
    Include(into.area, centre + radii);
  } else if (kind == "bar") {
    const Vec2 corner = words.NextPair(), size = words.NextPair();
    into.svg += "<rect x=\"" + Number(corner.x) + "\" y=\"" + Number(corner.y) + "\" width=\"" + Number(size.x) +
                "\" height=\"" + Number(size.y) + "\" rx=\"" + Number(words.Measure()) + "\" " + fill + "/>";
    Include(into.area, corner);
    Include(into.area, corner + size);
  } else {
    Curve curve;
    std::string paint = fill;
    if (kind == "star") {
      const Vec2 centre = words.NextPair();
      const float radius = words.Measure();
      // The tips are rounded by a stroke in the same colour. With a radius of 10 it is 2 wide, and
      // the area grows by 1 all around.
      curve = Through(Star(centre, radius), true, radius / 5);
      paint += " stroke=\"#" + colour + "\" stroke-width=\"" + Number(radius / 5) + "\" stroke-linejoin=\"round\"";
    } else if (kind == "path") {
      std::string path, word;
      while (words.Next(word)) path += word + " ";
      curve = FromPath(shape, path);
    } else {
      // "line6" carries its width in the word. Any other word is already the first point of a
      // filled outline, and so is "line0", which is then refused as no point.
      const float width = kind.starts_with("line") ? words.ToNumber(kind.substr(4)) : 0;
      std::vector<Point> points;
      if (width == 0) points.push_back(words.ToPoint(kind));
      for (std::string word; words.Next(word);) points.push_back(words.ToPoint(word));
      if (points.size() < 2) Refuse(shape, "it needs more points");
      curve = Through(points, width == 0, width);
      if (width > 0)
        paint = "fill=\"none\" stroke=\"#" + colour + "\" stroke-width=\"" + Number(width) +
                "\" stroke-linecap=\"round\" stroke-linejoin=\"round\"";
    }
    into.svg += "<path d=\"" + curve.path + "\" " + paint + "/>";
    Include(into.area, curve.area->min);
    Include(into.area, curve.area->max);
  }
}

std::string SvgGroup(const std::string& elements, const Affine& place) {
  // A place that changes nothing needs no group around the elements.
  if (place.a == 1 && place.b == 0 && place.c == 0 && place.d == 1 && place.tx == 0 && place.ty == 0) return elements;
  char matrix[160];
  std::snprintf(matrix, sizeof(matrix), "<g transform=\"matrix(%.5f %.5f %.5f %.5f %.3f %.3f)\">", place.a, place.b,
                place.c, place.d, place.tx, place.ty);
  return matrix + elements + "</g>";
}

}  // namespace

// Each channel is multiplied by itself and rounded: FF8000 becomes D66C00.
std::string ShadedColour(const std::string& rrggbb) {
  const unsigned long value = std::strtoul(rrggbb.c_str(), nullptr, 16);
  const auto shaded = [&](int shift) {
    return static_cast<unsigned>(std::lround(static_cast<float>((value >> shift) & 255) * kShade));
  };
  char text[8];
  std::snprintf(text, sizeof(text), "%02X%02X%02X", shaded(16) & 255, shaded(8) & 255, shaded(0) & 255);
  return text;
}

// What comes later in an SVG covers what came before, so the other drawing ends up on top. The
// area takes in its box after the move.
void FigureShapes::Add(const FigureShapes& other, const Affine& place) {
  if (!other.area) return;
  svg += SvgGroup(other.svg, place);
  const Box box = place.ApplyToBox(*other.area);
  Include(area, box.min);
  Include(area, box.max);
}

FigureShapes ReadFigureShapes(const std::string& shapes, const FigureColours& colours) {
  FigureShapes read;
  std::istringstream list(shapes);
  // Blank pieces are skipped, so a semicolon at the end does no harm.
  for (std::string shape; std::getline(list, shape, ';');)
    if (shape.find_first_not_of(' ') != std::string::npos) ReadOne(shape, colours, read);
  return read;
}

std::string SvgPicture(const FigureShapes& shapes) {
  const Vec2 air{2, 2};  // turned pictures need soft edges
  const Box area = shapes.area.value_or(Box{});
  // The air is added on both sides: a drawing 10 wide makes a picture 14 wide that begins 2
  // further left.
  const Vec2 from = area.min - air, size = area.Size() + air * 2;
  return "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + Number(size.x) + "\" height=\"" + Number(size.y) +
         "\" viewBox=\"" + Number(from.x) + " " + Number(from.y) + " " + Number(size.x) + " " + Number(size.y) + "\">" +
         shapes.svg + "</svg>";
}

const Json& FigureData(const std::string& file) {
  static std::map<std::string, Json> files;
  if (const auto known = files.find(file); known != files.end()) return known->second;
  // The entry is made before reading, so a file that is absent or broken stays an empty value and
  // is logged once, not at each call. References stay valid, for a map doesn't move its entries.
  Json& data = files[file];
  const std::string path = "figures/" + file + ".json";
  try {
    if (const auto text = ReadContent(path)) data = Json::Parse(*text, path);
    else LogError("Figures lack " + path);
  } catch (const JsonError& e) {
    LogError(std::string("Figures: ") + e.what());
  }
  return data;
}

FigureColours CommonColours() {
  FigureColours colours;
  for (const auto& [letter, colour] : FigureData("rig")["colours"].Members()) colours[letter[0]] = colour.Text();
  return colours;
}

}  // namespace engine
