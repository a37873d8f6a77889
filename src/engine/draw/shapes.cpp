/*
 * Turns shapes into triangles whose edges fade out, so that they look smooth without
 * multisampling. A shape first becomes a path in the adder's units; Rings converts it to pixels,
 * places copies of it at several distances with different alpha, and joins them. AddFilled and
 * AddBand choose these distances. The shapes of a thread share one path, so a path must be used up
 * before the next one is built. Nine-slice images go another way, as up to nine stretched parts.
 */
#include "engine/draw/shapes.h"

#include <cmath>

namespace {

constexpr float kPi = 3.14159265f;

// Points round the edge, clockwise on the screen, in the adder's units.
using Path = std::vector<Vector2>;

Path& EmptyPath() {  // one piece of memory for all shapes
    static thread_local Path path;
    path.clear();
    return path;
}

// Angles are in turns, from the right and clockwise on the screen, as y points down: 0.25 is the
// bottom, 0.5 the left. The scale only decides how many points are needed.
void AddArc(Path& path, const Vector2& center, const Vector2& radii, float fromTurn, float turns, float scale) {
    const float radius = std::max(radii.x, radii.y) * scale;
    // The straight pieces stay within an eighth of a pixel of the curve.
    const float step = radius > 0.25f ? 2 * std::acos(1 - std::min(0.5f, 0.125f / radius)) : kPi;
    // A radius of 100 pixels gives steps of about 0.1 radians: 63 pieces for a circle, 16 for a
    // quarter.
    const int pieces = std::clamp(static_cast<int>(std::ceil(turns * 2 * kPi / step)), 1, 256);
    const bool isClosed = turns >= 1;
    // An open arc needs its end point too; a full circle would repeat its first point.
    for (int i = 0; i < pieces + (isClosed ? 0 : 1); ++i) {
        const float angle = (fromTurn + turns * static_cast<float>(i) / static_cast<float>(pieces)) * 2 * kPi;
        path.push_back(center + Vector2(std::cos(angle), std::sin(angle)) * radii);
    }
}

Path& RoundedRectPath(const Rect& place, const Corners& corners, float scale) {
    Path& path = EmptyPath();
    // Larger radii would make the arcs of neighbouring corners overlap. A place of 40 by 20 limits
    // them to 10.
    const float largest = std::min(place.width, place.height) / 2;
    // inX and inY point from the corner into the shape. For the top left corner at (0, 0) with
    // radius 10, the centre is (10, 10) and the arc runs from (0, 10) to (10, 0).
    const auto corner = [&](float x, float y, float radius, float inX, float inY, float fromTurn) {
        radius = std::min(radius, largest);
        if (radius <= 0) path.push_back({x, y});
        else AddArc(path, {x + inX * radius, y + inY * radius}, Vector2(radius), fromTurn, 0.25f, scale);
    };
    // The order of the corners and their starting turns makes the path clockwise, which the
    // outward normals depend on.
    corner(place.x, place.y, corners.topLeft, 1, 1, 0.5f);
    corner(place.Right(), place.y, corners.topRight, -1, 1, 0.75f);
    corner(place.Right(), place.Bottom(), corners.bottomRight, -1, -1, 0);
    corner(place.x, place.Bottom(), corners.bottomLeft, 1, -1, 0.25f);
    return path;
}

Path& EllipsePath(const Rect& place, float scale) {
    Path& path = EmptyPath();
    const Vector2 radii{place.width / 2, place.height / 2};
    AddArc(path, Vector2(place.x, place.y) + radii, radii, 0, 1, scale);
    return path;
}

Rect BoxOf(std::span<const Vector2> points) {
    // Needs at least one point; AddFilled and AddBand return before this for shorter paths.
    Vector2 low = points[0], high = points[0];
    for (const Vector2& point : points) {
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// The colour at a place of the shape's box.
class FillColors {
public:
    FillColors(const Fill& fill, const Rect& box, const Color& tint) : mFill(fill), mBox(box), mTint(tint) {}

    Color At(const Vector2& point) const {
        if (mFill.from == mFill.to) return mFill.from * mTint;
        // The lower limit avoids a division by zero for flat shapes, such as a horizontal line.
        const Vector2 share((point.x - mBox.x) / std::max(mBox.width, 1e-6f),
                            (point.y - mBox.y) / std::max(mBox.height, 1e-6f));
        // With direction (0, 1), a point a quarter of the way down the box gets t = 0.25, a
        // quarter of the way between the colours.
        const float t = std::clamp(glm::dot(share, mFill.direction), 0.0f, 1.0f);
        const auto mixed = [t](float from, float to) { return from + (to - from) * t; };
        return Color{mixed(mFill.from.r, mFill.to.r), mixed(mFill.from.g, mFill.to.g), mixed(mFill.from.b, mFill.to.b),
                     mixed(mFill.from.a, mFill.to.a)} *
               mTint;
    }

private:
    // A reference, so the fill must outlive this object.
    const Fill& mFill;
    Rect mBox;
    Color mTint;
};

// To the outer side of the corner, as long as the edges have to move by one.
Vector2 CornerNormal(const Vector2& before, const Vector2& corner, const Vector2& after) {
    const auto direction = [](const Vector2& from, const Vector2& to) {
        const Vector2 way = to - from;
        const float length = glm::length(way);
        return length > 1e-5f ? way / length : Vector2(0);
    };
    const Vector2 in = direction(before, corner), out = direction(corner, after);
    // Turning a direction to (y, -x) points outwards on a clockwise path: along the top edge, (1,
    // 0) becomes (0, -1), which is up. At a square corner the sum of both normals is (1, -1), with
    // a squared length of 2, so the result is (1, -1) and each edge moves by exactly one.
    const Vector2 sum = Vector2(in.y, -in.x) + Vector2(out.y, -out.x);
    const float length2 = glm::dot(sum, sum);
    // Where the path nearly turns back, the sum is almost zero and the corner would shoot far out.
    // The normal of the first edge is used instead, which limits the result to a length of about
    // 6.3.
    return length2 > 0.1f ? sum * (2 / length2) : Vector2(in.y, -in.x);
}

// Rings of as many vertices as the path has points, joined by triangles.
class Rings {
public:
    Rings(DrawList& list, std::span<const Vector2> path, const Fill& fill, bool closed)
        : mList(list), mPath(path), mColors(fill, BoxOf(path), list.state.tint), mClosed(closed) {
        // Normals are computed from pixels, not from the path, so that fades keep their width in
        // pixels under any scale.
        for (const Vector2& point : path) mPixels.push_back(list.ToPixels(point));
        const size_t count = path.size();
        for (size_t i = 0; i < count; ++i) {
            const bool isStart = !closed && i == 0, isEnd = !closed && i == count - 1;
            // The ends of an open path get an imagined neighbour straight ahead, so the line is
            // cut off at a right angle. This reads a second point, so the path needs two.
            const Vector2 before = isStart ? 2.0f * mPixels[0] - mPixels[1] : mPixels[(i + count - 1) % count];
            const Vector2 after = isEnd ? 2.0f * mPixels[i] - mPixels[i - 1] : mPixels[(i + 1) % count];
            mNormals.push_back(CornerNormal(before, mPixels[i], after));
        }
        // The determinant is negative if the transform mirrors: a scale of (-1, 1) gives -1.
        const auto& m = list.state.transform;
        mOutwards = m[0].x * m[1].y - m[0].y * m[1].x < 0 ? -1.0f : 1.0f;  // mirrored shapes run the other way
    }

    // The path moved outwards by this many pixels.
    uint32_t Add(float distance, float alpha) {
        // Returns the index of the ring's first vertex, which Join and FillInside take to refer to
        // the ring.
        const uint32_t first = mList.AddVertices(nullptr, mPath.size(), 0);
        for (size_t i = 0; i < mPath.size(); ++i) {
            // The colour comes from the original path, so the rings of a shape share the same
            // gradient and differ only in alpha.
            Color color = mColors.At(mPath[i]);
            color.a *= alpha;
            mList.vertices[first + i] = {mPixels[i] + mNormals[i] * (distance * mOutwards), kPlainColor, Pixel(color)};
        }
        return first;
    }

    void Join(uint32_t ring, uint32_t next) {
        const auto count = static_cast<uint32_t>(mPath.size());
        const uint32_t pieces = mClosed ? count : count - 1;
        // Two triangles for each piece: an open path of 5 points has 4 pieces and 24 indices. This
        // count must match the indices added below.
        mList.AddVertices(nullptr, 0, size_t{6} * pieces);
        for (uint32_t i = 0; i < pieces; ++i) {
            // Wraps round to the first point for the last piece of a closed path.
            const uint32_t j = (i + 1) % count;
            for (const uint32_t index : {ring + i, ring + j, next + j, ring + i, next + j, next + i})
                mList.indices.push_back(index);
        }
    }

    void FillInside(uint32_t ring) {
        const auto count = static_cast<uint32_t>(mPath.size());
        // A fan from the first vertex, which is right only for convex paths. 5 points make 3
        // triangles, so 9 indices.
        mList.AddVertices(nullptr, 0, size_t{3} * (count - 2));
        for (uint32_t i = 1; i + 1 < count; ++i)
            for (const uint32_t index : {ring, ring + i, ring + i + 1}) mList.indices.push_back(index);
    }

private:
    DrawList& mList;
    std::span<const Vector2> mPath;
    FillColors mColors;
    bool mClosed;
    float mOutwards = 1;
    std::vector<Vector2> mPixels, mNormals;
};

void AddFilled(DrawList& list, std::span<const Vector2> path, const Fill& fill, float softness) {
    if (path.size() < 3) return;
    // The fade lies half inside and half outside of the true edge and is at least a pixel wide. A
    // softness of 6 at scale 2 is 12 pixels, 6 to each side.
    const float fade = std::max(1.0f, softness * list.Scale()) / 2;
    Rings rings(list, path, fill, true);
    const uint32_t inner = rings.Add(-fade, 1);
    rings.FillInside(inner);
    rings.Join(inner, rings.Add(fade, 0));
}

// From so far outside of the path to so far outside.
void AddBand(DrawList& list, std::span<const Vector2> path, float from, float to, const Fill& fill, bool closed) {
    if (path.size() < 2) return;
    // From here on in pixels. A line from -1 to 1 at scale 2 has width 4 and half 1.5, so its
    // rings lie at -2.5, -1.5, 1.5 and 2.5.
    const float scale = list.Scale(), width = (to - from) * scale, middle = (from + to) / 2 * scale;
    const float half = std::max(0.0f, width - 1) / 2, alpha = std::min(1.0f, width);  // thinner than a pixel: fainter
    Rings rings(list, path, fill, closed);
    const uint32_t inside = rings.Add(middle - half - 1, 0), low = rings.Add(middle - half, alpha);
    // Up to a width of one pixel, low and high are the same ring. A width of 0.5 gives rings at
    // -1, 0 and 1 with alpha 0.5 in the middle.
    const uint32_t high = half > 0 ? rings.Add(middle + half, alpha) : low, outside = rings.Add(middle + half + 1, 0);
    rings.Join(inside, low);
    if (high != low) rings.Join(low, high);
    rings.Join(high, outside);
}

}  // namespace

void AddRoundedRect(DrawList& list, const Rect& place, const Corners& radii, const Fill& fill, float softness) {
    if (!place.IsEmpty()) AddFilled(list, RoundedRectPath(place, radii, list.Scale()), fill, softness);
}

void AddEllipse(DrawList& list, const Rect& place, const Fill& fill, float softness) {
    if (!place.IsEmpty()) AddFilled(list, EllipsePath(place, list.Scale()), fill, softness);
}

void AddPolygon(DrawList& list, std::span<const Vector2> convexPoints, const Fill& fill, float softness) {
    Path& path = EmptyPath();
    // A copy, because the points may have to be reversed.
    path.assign(convexPoints.begin(), convexPoints.end());
    float area = 0;
    for (size_t i = 0; i < path.size(); ++i) {
        const Vector2 &a = path[i], &b = path[(i + 1) % path.size()];
        // Twice the signed area, positive if the points run clockwise on the screen: (0, 0), (1,
        // 0), (1, 1) gives 1. Other polygons are reversed, or their edges would fade to the wrong
        // side.
        area += a.x * b.y - a.y * b.x;
    }
    if (area < 0) std::reverse(path.begin(), path.end());
    AddFilled(list, path, fill, softness);
}

void AddRoundedRectLine(DrawList& list, const Rect& place, const Corners& radii, float thickness, const Fill& fill) {
    // From -thickness to 0 keeps the line inside of the place.
    if (!place.IsEmpty()) AddBand(list, RoundedRectPath(place, radii, list.Scale()), -thickness, 0, fill, true);
}

void AddEllipseLine(DrawList& list, const Rect& place, float thickness, const Fill& fill) {
    if (!place.IsEmpty()) AddBand(list, EllipsePath(place, list.Scale()), -thickness, 0, fill, true);
}

void AddLine(DrawList& list, std::span<const Vector2> points, float thickness, const Fill& fill, bool closed) {
    // The band is centred on the points, so their direction does not matter.
    AddBand(list, points, -thickness / 2, thickness / 2, fill, closed);
}

void AddNineSlice(DrawList& list, const ImagePart& part, const Borders& borders, const Rect& place, const Color& color,
                  float scale) {
    // Borders that do not fit next to each other shrink together.
    const float shrinkX = std::min(1.0f, place.width / std::max(1e-3f, (borders.left + borders.right) * scale));
    // Borders of 10 and 10 at scale 2 need 40; a place 20 high shrinks them by 0.5. The lower
    // limit avoids a division by zero without borders.
    const float shrinkY = std::min(1.0f, place.height / std::max(1e-3f, (borders.top + borders.bottom) * scale));
    // The smaller factor serves both axes, so that corners keep their proportions.
    const float shrink = scale * std::min(shrinkX, shrinkY);
    const float xs[] = {place.x, place.x + borders.left * shrink, place.Right() - borders.right * shrink,
                        place.Right()};
    const float ys[] = {place.y, place.y + borders.top * shrink, place.Bottom() - borders.bottom * shrink,
                        place.Bottom()};
    const Rect& pixels = part.pixels;
    // In pixels of the image, so neither scale nor shrinking applies.
    const float us[] = {pixels.x, pixels.x + borders.left, pixels.Right() - borders.right, pixels.Right()};
    const float vs[] = {pixels.y, pixels.y + borders.top, pixels.Bottom() - borders.bottom, pixels.Bottom()};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const Rect cell{xs[column], ys[row], xs[column + 1] - xs[column], ys[row + 1] - ys[row]};
            const Rect source{us[column], vs[row], us[column + 1] - us[column], vs[row + 1] - vs[row]};
            // Cells are empty where a border is zero or where the borders leave no room for the
            // middle.
            if (!cell.IsEmpty()) list.AddImage({part.image, source}, cell, color);
        }
}
