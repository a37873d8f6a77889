/*
 * Turns a FrameStyle into triangles in a DrawList. OutlineOf computes the points of a box with
 * round corners, and FrameDrawer joins two such outlines to a Ring or covers one with Fill.
 * DrawFrame stacks these from the outside inwards: shadow, border, fill, then a line of shine.
 * Smooth edges come from narrow rings whose color fades between their two outlines.
 */
#include "engine/ui/frame_drawing.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace ui {

namespace {

constexpr int kMostSteps = 12;

// Returns the points of a quarter circle from (1, 0) to (0, 1) in `steps` equal angles. The table
// is computed once, for 1 to kMostSteps; entry 0 stays all zeros. With 2 steps the middle point is
// about (0.71, 0.71).
const std::array<Vector2, kMostSteps + 1>& Arc(int steps) {
    static const auto arcs = [] {
        std::array<std::array<Vector2, kMostSteps + 1>, kMostSteps + 1> all{};
        for (int count = 1; count <= kMostSteps; ++count)
            for (int i = 0; i <= count; ++i) {
                const float angle = std::numbers::pi_v<float> / 2 * static_cast<float>(i) / static_cast<float>(count);
                all[count][i] = {std::cos(angle), std::sin(angle)};
            }
        return all;
    }();
    return arcs[steps];
}

struct Outline {
    std::array<Vector2, 4 * (kMostSteps + 1)> points;
    uint32_t count = 0;
};

// Lists the points clockwise from the upper end of the top right corner, so a box of 100 x 40 at
// the origin with radius 10 begins at (90, 0). The count depends on `steps` alone: a corner of
// radius 0 still gives steps + 1 equal points. Ring needs this to pair the points of two outlines.
Outline OutlineOf(const Rect& box, float radius, int steps) {
    Outline outline;
    radius = std::clamp(radius, 0.0f, std::min(box.width, box.height) / 2);
    const float left = box.x + radius, right = box.Right() - radius, top = box.y + radius,
                bottom = box.Bottom() - radius;
    const auto& arc = Arc(steps);
    const auto add = [&](float x, float y) { outline.points[outline.count++] = {x, y}; };
    for (int i = 0; i <= steps; ++i) add(right + arc[i].y * radius, top - arc[i].x * radius);
    for (int i = 0; i <= steps; ++i) add(right + arc[i].x * radius, bottom + arc[i].y * radius);
    for (int i = 0; i <= steps; ++i) add(left - arc[i].y * radius, bottom + arc[i].x * radius);
    for (int i = 0; i <= steps; ++i) add(left - arc[i].x * radius, top - arc[i].y * radius);
    return outline;
}

Rect Grown(const Rect& box, float by) { return {box.x - by, box.y - by, box.width + by * 2, box.height + by * 2}; }

class FrameDrawer {
public:
    // mPixel is the size of a screen pixel in the units of `place`. The steps per corner grow with
    // the root of the radius in pixels: 16 pixels give 4 * 1.2 = 4.8, so 4 steps, and from about
    // 100 pixels on it is 12. mSteps reads mPixel, so mPixel must stay declared before it.
    FrameDrawer(DrawList& list, const Rect& place, float radius)
        : mList(list),
          mPlace(place),
          mRadius(radius),
          mPixel(1 / std::max(list.Scale(), 0.01f)),
          mSteps(radius <= 0 ? 1 : std::clamp(static_cast<int>(std::sqrt(radius / mPixel) * 1.2f), 2, kMostSteps)) {}

    float Pixel() const { return mPixel; }

    // Draws a band along the edge of the box. `outer` and `inner` are distances inwards from the edge.
    template <class OuterColor, class InnerColor>
    void Ring(float outer, float inner, const OuterColor& outerColor, const InnerColor& innerColor) {
        const auto outside = Points(outer), inside = Points(inner);
        const uint32_t count = outside.count;
        // Outer points get the even places and inner points the odd ones. Each of the `count`
        // pieces of the band takes two triangles, hence six indices.
        const uint32_t first = mList.AddVertices(nullptr, count * 2, count * 6);
        for (uint32_t i = 0; i < count; ++i) {
            Set(first + i * 2, outside.points[i], outerColor(outside.points[i]));
            Set(first + i * 2 + 1, inside.points[i], innerColor(inside.points[i]));
        }
        for (uint32_t i = 0; i < count; ++i) {
            // The remainder joins the last piece to the first: with 8 points, i = 7 gives b =
            // first.
            const uint32_t a = first + i * 2, b = first + (i + 1) % count * 2;
            mList.indices.insert(mList.indices.end(), {a, b, a + 1, b, b + 1, a + 1});
        }
    }

    template <class ColorAt>
    void Fill(float inset, const ColorAt& color) {
        // A fan around the first point, which works because the outline is convex. 8 points give 6
        // triangles.
        const Outline outline = Points(inset);
        const uint32_t count = outline.count;
        const uint32_t first = mList.AddVertices(nullptr, count, (count - 2) * 3);
        for (uint32_t i = 0; i < count; ++i) Set(first + i, outline.points[i], color(outline.points[i]));
        for (uint32_t i = 2; i < count; ++i)
            mList.indices.insert(mList.indices.end(), {first, first + i - 1, first + i});
    }

private:
    // The radius shrinks with the inset and grows outwards, so the outlines of a ring keep the
    // same corner centers as long as the radius is not clamped.
    Outline Points(float inset) const { return OutlineOf(Grown(mPlace, -inset), mRadius - inset, mSteps); }

    void Set(uint32_t vertex, const Vector2& point, const Color& color) {
        mList.vertices[vertex] = {mList.ToPixels(point), kPlainColor, ::Pixel(color * mList.state.tint)};
    }

    DrawList& mList;
    const Rect mPlace;
    const float mRadius, mPixel;
    const int mSteps;
};

Color Faded(Color color, float alpha) {
    color.a *= alpha;
    return color;
}

}  // namespace

void DrawFrame(DrawList& list, const Rect& place, const FrameStyle& frame) {
    if (place.IsEmpty()) return;
    const auto plain = [](const Color& color) { return [color](const Vector2&) { return color; }; };
    const auto fill = [&](const Vector2& point) {
        const float share = std::clamp((point.y - place.y) / place.height, 0.0f, 1.0f);
        const Color &a = frame.top, &b = frame.bottom;
        return Color{a.r + (b.r - a.r) * share, a.g + (b.g - a.g) * share, a.b + (b.b - a.b) * share,
                     a.a + (b.a - a.a) * share};
    };
    // Changes only the alpha, so the edge fades out in the fill's own color.
    const auto clearFill = [&](const Vector2& point) { return Faded(fill(point), 0); };

    if (frame.shadow.a > 0 && frame.shadowSize > 0) {
        const float size = std::min({frame.shadowSize, place.width, place.height});
        // A shadowSize of 12 moves the shadow down by 4 and lets it fade from 6 inside its edge to
        // 6 outside. The added size / 2 in the radius gives the inner, solid outline the frame's
        // own radius.
        const Rect below{place.x, place.y + size / 3, place.width, place.height};
        FrameDrawer shadow(list, below, frame.radius + size / 2);
        shadow.Ring(-size / 2, size / 2, plain(Faded(frame.shadow, 0)), plain(frame.shadow));
        shadow.Fill(size / 2, plain(frame.shadow));
    }
    FrameDrawer drawer(list, place, frame.radius);
    const float soft = drawer.Pixel() / 2;  // edges fade over one pixel
    const bool fills = frame.top.a > 0 || frame.bottom.a > 0;
    const float border = frame.border.a > 0 ? frame.borderWidth : 0;
    if (border > 0) {
        // At one pixel per unit, a border of 3 fades in from -0.5 to 0.5, is solid up to 2.5 and
        // blends into the fill up to 3.5, where Fill takes over. Without a fill, the last ring
        // fades to transparent.
        drawer.Ring(-soft, soft, plain(Faded(frame.border, 0)), plain(frame.border));
        drawer.Ring(soft, border - soft, plain(frame.border), plain(frame.border));
        drawer.Ring(border - soft, border + soft, plain(frame.border), fill);
    } else if (frame.radius > 0 && fills) {
        drawer.Ring(-soft, soft, clearFill, fill);
    }
    // The inset must equal the inner distance of the last ring, or a gap or a double layer would
    // show. A box with neither border nor radius has no ring and is filled right to its edge.
    if (fills) drawer.Fill(border > 0 || frame.radius > 0 ? border + soft : 0, fill);
    // The shine leaves out the round corners, so it needs some straight edge between them.
    if (frame.shine.a > 0 && place.width > frame.radius * 2)
        list.AddRect({place.x + frame.radius, place.y + border + soft, place.width - frame.radius * 2,
                      std::max(1.0f, drawer.Pixel())},
                     frame.shine);
}

}  // namespace ui
