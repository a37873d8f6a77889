/*
 * Cuts the triangles of a draw list along the edges of a convex polygon. The constructor takes the
 * corners from a shape once, in the coordinates of its parent, and does not follow later changes
 * of the shape. Contains and Cut both rest on Side: with the corners clockwise on the screen, the
 * inside is right of each edge. Cut sends each triangle through Split, edge by edge, and Add
 * writes out the pieces.
 */
#include "engine/ui/mask.h"

#include <cmath>
#include <numbers>

#include "engine/ui/graph.h"

namespace ui {

namespace {

constexpr int kCircleCorners = 64;

using Polygon = std::vector<DrawVertex>;

// Positive if the point is right of the line.
float Side(const Vector2& from, const Vector2& to, const Vector2& point) {
    // Twice the signed area of the triangle of the three points. With y pointing down, the line
    // from (0, 0) to (10, 0) and the point (5, 3) give 30.
    return (to.x - from.x) * (point.y - from.y) - (to.y - from.y) * (point.x - from.x);
}

DrawVertex Between(const DrawVertex& a, const DrawVertex& b, float share) {
    const auto mix = [share](uint8_t x, uint8_t y) { return static_cast<uint8_t>(std::lround(x + (y - x) * share)); };
    const Pixel &p = a.color, &q = b.color;
    return {glm::mix(a.position, b.position, share), glm::mix(a.uv, b.uv, share),
            Pixel(mix(p.r, q.r), mix(p.g, q.g), mix(p.b, q.b), mix(p.a, q.a))};
}

void Split(const Polygon& polygon, const Vector2& from, const Vector2& to, Polygon& right, Polygon& left) {
    for (size_t i = 0; i < polygon.size(); ++i) {
        const DrawVertex &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
        const float sideA = Side(from, to, a.position), sideB = Side(from, to, b.position);
        if (sideA >= 0) right.push_back(a);
        if (sideA <= 0) left.push_back(a);
        // A corner on the line is already in both parts, so only a real crossing needs a cut.
        // Sides 6 and -2 put it at 6 / 8 = 0.75 of the way from a to b.
        if (sideA * sideB >= 0) continue;
        const DrawVertex cut = Between(a, b, sideA / (sideA - sideB));
        right.push_back(cut);
        left.push_back(cut);
    }
}

void Add(DrawList& list, const std::shared_ptr<::Image>& image, const Polygon& polygon) {
    // Splitting can leave one or two corners that only touch the line; they have no area.
    if (polygon.size() < 3) return;
    const auto count = static_cast<uint32_t>(polygon.size());
    const uint32_t first = list.AddVertices(image, count, (count - 2) * 3);
    std::ranges::copy(polygon, list.vertices.begin() + first);
    // A fan around the first corner is enough because the pieces are convex: five corners give
    // three triangles.
    for (uint32_t i = 2; i < count; ++i) list.indices.insert(list.indices.end(), {first, first + i - 1, first + i});
}

}  // namespace

Mask::Mask(const Object& shape) {
    const Vector2 half = shape.Size() / 2.0f;
    const auto* graph = dynamic_cast<const Graph*>(&shape);
    if (graph && graph->GetShape() == Shape::Circle) {
        for (int i = 0; i < kCircleCorners; ++i) {
            const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / kCircleCorners;
            mCorners.push_back(half + half * Vector2{std::cos(angle), std::sin(angle)});
        }
    } else {
        mCorners = {{0, 0}, {shape.Width(), 0}, shape.Size(), {0, shape.Height()}};
    }
    const Transform place = shape.ToParent();
    for (Vector2& corner : mCorners) corner = Apply(place, corner);
}

bool Mask::Contains(const Vector2& point) const {
    for (size_t i = 0; i < mCorners.size(); ++i)
        if (Side(mCorners[i], mCorners[(i + 1) % mCorners.size()], point) < 0) return false;
    return true;
}

void Mask::Cut(const DrawList& from, DrawList& to, bool inside) const {
    const auto state = to.state;
    std::vector<Vector2> corners;
    for (const Vector2& corner : mCorners) corners.push_back(to.ToPixels(corner));
    for (const DrawBatch& batch : from.batches) {
        to.state.clip = batch.clip;
        to.state.blend = batch.blend;
        for (uint32_t i = batch.firstIndex; i < batch.firstIndex + batch.indexCount; i += 3) {
            Polygon rest{from.vertices[from.indices[i]], from.vertices[from.indices[i + 1]],
                         from.vertices[from.indices[i + 2]]};
            // What lies beyond one edge is finished, and only the rest goes on to the next edge,
            // so the outer pieces do not overlap.
            for (size_t edge = 0; edge < corners.size() && rest.size() >= 3; ++edge) {
                Polygon within, beyond;
                Split(rest, corners[edge], corners[(edge + 1) % corners.size()], within, beyond);
                if (!inside) Add(to, batch.image, beyond);
                rest = std::move(within);
            }
            if (inside) Add(to, batch.image, rest);
        }
    }
    to.state = state;
}

}  // namespace ui
