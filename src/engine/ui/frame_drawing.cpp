#include "engine/ui/frame_drawing.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

namespace ui {

namespace {

// Points round a box whose corners have this radius, the same number for each radius, so that two outlines can be
// joined.
std::vector<Vector2> Outline(const Rect& box, float radius, int steps) {
    std::vector<Vector2> points;
    radius = std::clamp(radius, 0.0f, std::min(box.width, box.height) / 2);
    const Vector2 centers[] = {{box.Right() - radius, box.y + radius},
                               {box.Right() - radius, box.Bottom() - radius},
                               {box.x + radius, box.Bottom() - radius},
                               {box.x + radius, box.y + radius}};
    for (int corner = 0; corner < 4; ++corner)
        for (int i = 0; i <= steps; ++i) {
            const float angle = (corner + static_cast<float>(i) / steps - 1) * std::numbers::pi_v<float> / 2;
            points.push_back(centers[corner] + Vector2{std::cos(angle), std::sin(angle)} * radius);
        }
    return points;
}

Rect Grown(const Rect& box, float by) { return {box.x - by, box.y - by, box.width + by * 2, box.height + by * 2}; }

class FrameDrawer {
public:
    FrameDrawer(DrawList& list, const Rect& place, float radius)
        : mList(list),
          mPlace(place),
          mRadius(radius),
          mPixel(1 / std::max(list.Scale(), 0.01f)),
          mSteps(radius <= 0 ? 1 : std::clamp(static_cast<int>(std::sqrt(radius / mPixel) * 1.2f), 2, 12)) {}

    float Pixel() const { return mPixel; }

    // The band between the box shrunk by these distances, from one colour to another.
    template <class OuterColor, class InnerColor>
    void Ring(float outer, float inner, const OuterColor& outerColor, const InnerColor& innerColor) {
        const auto outside = Points(outer), inside = Points(inner);
        const auto count = static_cast<uint32_t>(outside.size());
        const uint32_t first = mList.AddVertices(nullptr, count * 2, count * 6);
        for (uint32_t i = 0; i < count; ++i) {
            Set(first + i * 2, outside[i], outerColor(outside[i]));
            Set(first + i * 2 + 1, inside[i], innerColor(inside[i]));
        }
        for (uint32_t i = 0; i < count; ++i) {
            const uint32_t a = first + i * 2, b = first + (i + 1) % count * 2;
            mList.indices.insert(mList.indices.end(), {a, b, a + 1, b, b + 1, a + 1});
        }
    }

    template <class ColorAt>
    void Fill(float inset, const ColorAt& color) {
        const auto points = Points(inset);
        const auto count = static_cast<uint32_t>(points.size());
        const uint32_t first = mList.AddVertices(nullptr, count, (count - 2) * 3);
        for (uint32_t i = 0; i < count; ++i) Set(first + i, points[i], color(points[i]));
        for (uint32_t i = 2; i < count; ++i)
            mList.indices.insert(mList.indices.end(), {first, first + i - 1, first + i});
    }

private:
    std::vector<Vector2> Points(float inset) const { return Outline(Grown(mPlace, -inset), mRadius - inset, mSteps); }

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
    const auto clearFill = [&](const Vector2& point) { return Faded(fill(point), 0); };

    if (frame.shadow.a > 0 && frame.shadowSize > 0) {
        const Rect below{place.x, place.y + frame.shadowSize / 3, place.width, place.height};
        FrameDrawer shadow(list, below, frame.radius + frame.shadowSize / 2);
        shadow.Ring(-frame.shadowSize / 2, frame.shadowSize / 2, plain(Faded(frame.shadow, 0)), plain(frame.shadow));
        shadow.Fill(frame.shadowSize / 2, plain(frame.shadow));
    }
    FrameDrawer drawer(list, place, frame.radius);
    const float soft = drawer.Pixel() / 2;  // edges fade over one pixel
    const float border = frame.border.a > 0 ? frame.borderWidth : 0;
    if (border > 0) {
        drawer.Ring(-soft, soft, plain(Faded(frame.border, 0)), plain(frame.border));
        drawer.Ring(soft, border - soft, plain(frame.border), plain(frame.border));
        drawer.Ring(border - soft, border + soft, plain(frame.border), fill);
    } else if (frame.radius > 0) {
        drawer.Ring(-soft, soft, clearFill, fill);
    }
    if (frame.top.a > 0 || frame.bottom.a > 0) drawer.Fill(border > 0 || frame.radius > 0 ? border + soft : 0, fill);
    if (frame.shine.a > 0)
        list.AddRect({place.x + frame.radius, place.y + border + soft, place.width - frame.radius * 2,
                      std::max(1.0f, drawer.Pixel())},
                     frame.shine);
}

}  // namespace ui
