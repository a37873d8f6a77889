/*
 * Turns the text of a model into one triangle mesh. ReadShapes parses the text and picks a Read
 * for each shape by its type; Read fills the shape's struct from its fields and calls the matching
 * Add for each copy and mirror image. The Add functions work in the shape's own space and know
 * nothing of its placement. The Builder they share moves the corners into the mesh's space, and so
 * SetPlace has to come before the triangles. Corner order matters throughout, as flat normals are
 * derived from it.
 */
#include "engine/render/shape_mesh.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/gathered.h"
#include "engine/assets/assets.h"
#include "engine/assets/fields.h"
#include "engine/random.h"
#include "engine/render/lightmaps.h"

namespace {

struct Placing {
    Vector3 at{0}, euler{0}, scale{1}, step{0};
    Color color;
    int copies = 1;
    bool mirror = false;
    FIELDS(at, euler, scale, step, color, copies, mirror)
};

struct Box : Placing {
    Vector3 size{1};
    Vector2 taper{1, 1};  // width and depth at the top, as shares of those at the bottom
    Vector2 lean{0, 0};   // horizontal offset of the top
    FIELDS_AND_BASE(Placing, size, taper, lean)
};

struct Cylinder : Placing {
    float radius = 1, top = -1, height = 1, from = 0, to = 360;  // `top` is the radius at the top; -1: same as `radius`
    int sides = 12;
    bool smooth = true;
    FIELDS_AND_BASE(Placing, radius, top, height, from, to, sides, smooth)
};

struct Sphere : Placing {
    float radius = 1, rough = 0;  // `rough` makes the surface irregular, for rocks and trees
    int sides = 8, rings = 6;
    bool half = false;
    FIELDS_AND_BASE(Placing, radius, rough, sides, rings, half)
};

// One cross-section of a hull. Points with the same index in neighbouring sections are joined, so
// all sections of a hull need equally many.
struct Section {
    float z = 0;
    std::vector<Vector2> points;  // x and y of the hull's right side, from the keel up
    FIELDS(z, points)
};

struct Hull : Placing {  // both sides of a ship, closed at the ends and on top
    std::vector<Section> sections;
    // Colours of the deck, and of the hull below `waterline`. If red is -1, `color` is used instead.
    Color deck{-1, 0, 0, 1}, bottom{-1, 0, 0, 1};
    float waterline = 0;
    FIELDS_AND_BASE(Placing, sections, deck, bottom, waterline)
};

struct Prism : Placing {  // an outline on the ground (x and z, clockwise from above), extruded upwards
    std::vector<Vector2> outline;
    float height = 1, inset = 0;  // `inset`: share by which the top is smaller than the base
    FIELDS_AND_BASE(Placing, outline, height, inset)
};

struct Sea : Placing {  // a flat disc
    float radius = 6000;
    int sides = 72;
    FIELDS_AND_BASE(Placing, radius, sides)
};

class Builder {
public:
    explicit Builder(Mesh& mesh) : mMesh(mesh) {}

    // Sets the matrix and colour for the triangles that follow. The mirror image is made after
    // placing, across x = 0 of the mesh, so that position, rotation and step are reflected too: a
    // shape at x = 3 gets its twin at x = -3. A negative determinant means that the matrix
    // reverses the corner order, which an odd number of negative scales does as well.
    void SetPlace(const Placing& shape, const Vector3& offset, bool mirrored) {
        mPlace = Placement(shape.at + offset, FromEuler(shape.euler), shape.scale);
        if (mirrored) mPlace = glm::scale(Matrix(1), Vector3(-1, 1, 1)) * mPlace;
        mTurned = glm::determinant(glm::mat3(mPlace)) < 0;
        SetColor(shape.color);
    }

    void SetColor(const Color& color) { mColor = color; }

    // Corners are clockwise when seen from outside.
    void Triangle(const Vector3& a, const Vector3& b, const Vector3& c) {
        // One normal for all three corners makes the face look flat. Triangles whose normal comes
        // out as zero are left out, so the shapes may pass collapsed ones.
        const Vector3 normal = Normalized(glm::cross(b - a, c - a));
        if (normal != Vector3(0)) Triangle(a, b, c, normal, normal, normal);
    }

    // Places the corners and adds them as three new vertices. Nothing is shared between triangles,
    // because neighbours can differ in normal, colour and texture axis. The inverse transpose
    // keeps normals perpendicular to surfaces that are scaled unevenly; it does not exist if a
    // scale is 0.
    void Triangle(Vector3 a, Vector3 b, Vector3 c, Vector3 normalA, Vector3 normalB, Vector3 normalC) {
        if (mTurned) std::swap(b, c), std::swap(normalB, normalC);
        const glm::mat3 turn = glm::transpose(glm::inverse(glm::mat3(mPlace)));
        for (Vector3* point : {&a, &b, &c}) *point = Vector3(mPlace * Vector4(*point, 1));
        // Textures are projected along the axis that is closest to the triangle's normal, and repeat every unit.
        const Vector3 faces = glm::abs(glm::cross(b - a, c - a));
        // Uses the placed corners, so scaling a shape does not stretch its texture. A floor takes
        // (x, -z), a wall facing x takes (z, -y) and a wall facing z takes (x, -y).
        const bool isLevel = faces.y >= std::max(faces.x, faces.z);
        const int across = !isLevel && faces.x > faces.z ? 2 : 0, up = isLevel ? 2 : 1;
        for (const auto& [point, normal] : {std::pair(a, normalA), {b, normalB}, {c, normalC}}) {
            mMesh.indices.push_back(static_cast<uint32_t>(mMesh.vertices.size()));
            mMesh.vertices.push_back({point, Normalized(turn * normal), {point[across], -point[up]}, mColor});
        }
    }

    void Quad(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d) {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

private:
    Mesh& mMesh;
    Matrix mPlace{1};
    Pixel mColor;
    bool mTurned = false;
};

void Add(Builder& builder, const Box& box) {
    const Vector3 half = box.size * 0.5f;
    // x and z are -1 or 1, y is 0 at the base or 1 at the top; only the top is tapered and
    // shifted. With size (2, 1.5, 2) and taper (0.5, 1), the top lies at y = 1.5 and reaches from
    // x = -0.5 to 0.5.
    const auto corner = [&](float x, float y, float z) {
        const Vector2 taper = y > 0 ? box.taper : Vector2(1);
        const Vector2 lean = y > 0 ? box.lean : Vector2(0);
        return Vector3(x * half.x * taper.x + lean.x, y * box.size.y, z * half.z * taper.y + lean.y);
    };
    builder.Quad(corner(-1, 1, -1), corner(-1, 1, 1), corner(1, 1, 1), corner(1, 1, -1));    // top side
    builder.Quad(corner(-1, 0, 1), corner(-1, 0, -1), corner(1, 0, -1), corner(1, 0, 1));    // bottom side
    builder.Quad(corner(-1, 0, -1), corner(-1, 1, -1), corner(1, 1, -1), corner(1, 0, -1));  // side facing -z
    builder.Quad(corner(1, 0, 1), corner(1, 1, 1), corner(-1, 1, 1), corner(-1, 0, 1));      // side facing z
    builder.Quad(corner(-1, 0, 1), corner(-1, 1, 1), corner(-1, 1, -1), corner(-1, 0, -1));  // side facing -x
    builder.Quad(corner(1, 0, -1), corner(1, 1, -1), corner(1, 1, 1), corner(1, 0, 1));      // side facing x
}

// Builds a wall panel and a slice of both caps for each side. Angle 0 points to +z and 90 to +x.
// `to` has to be greater than `from`, or the corners run the other way round and the faces turn
// inwards. From 0 to 180 with 12 sides, each side spans 15 degrees and the caps are half discs.
void Add(Builder& builder, const Cylinder& cylinder) {
    const float top = cylinder.top < 0 ? cylinder.radius : cylinder.top;
    // Tilts the normals of a narrowing wall upwards: radius 2, top 1.2 and height 9 give about
    // 0.09. The lower limit avoids a division by zero for flat cylinders.
    const float slope = (cylinder.radius - top) / std::max(cylinder.height, 1e-4f);
    const auto direction = [&](int side) {
        const float angle = glm::radians(cylinder.from + (cylinder.to - cylinder.from) * side / cylinder.sides);
        return Vector3(std::sin(angle), 0, std::cos(angle));
    };
    const Vector3 up(0, cylinder.height, 0);
    for (int i = 0; i < cylinder.sides; ++i) {
        const Vector3 a = direction(i), b = direction(i + 1);
        Vector3 normalA = Normalized(a + Vector3(0, slope, 0)), normalB = Normalized(b + Vector3(0, slope, 0));
        // Equal normals at both edges make each panel look flat.
        if (!cylinder.smooth) normalA = normalB = Normalized(normalA + normalB);
        builder.Triangle(a * cylinder.radius, b * top + up, a * top + up, normalA, normalB, normalA);
        builder.Triangle(a * cylinder.radius, b * cylinder.radius, b * top + up, normalA, normalB, normalB);
        builder.Triangle(up, a * top + up, b * top + up);
        builder.Triangle(Vector3(0), b * cylinder.radius, a * cylinder.radius);
    }
}

// Unlike the other shapes, a sphere is centred on its origin; with `half`, only the upper part is
// built and its rim lies at y = 0. The points form rows from the top down, `sides` in each: 8
// sides and 6 rings give 7 rows and 56 points.
void Add(Builder& builder, const Sphere& sphere) {
    // The offset of a copy is not part of this, so all copies and mirror images of a rock look the
    // same.
    const long place = std::lrint(sphere.at.x * 7919 + sphere.at.z * 104729);
    // The seed depends on the position, so that each rock has the same shape in every run.
    Random::State dice(static_cast<uint32_t>(place + sphere.sides));
    const int rows = sphere.rings + 1;
    std::vector<Vector3> points;
    for (int row = 0; row < rows; ++row)
        for (int side = 0; side < sphere.sides; ++side) {
            const float pitch = std::numbers::pi_v<float> * row / sphere.rings * (sphere.half ? 0.5f : 1);
            // Each row is turned by half a side against the one above, so that the triangles
            // between them zigzag evenly.
            const float yaw = 2 * std::numbers::pi_v<float> * (side + row * 0.5f) / sphere.sides;
            // With `rough` at 0.2, the factor lies between 0.8 and 1.2.
            const float bump = 1 + sphere.rough * (static_cast<float>(dice() % 1000) / 500 - 1);
            // All points of a pole row stand for one place, so separate bumps would tear the tip
            // open. The last row of a half sphere is its rim and does get bumps.
            const bool isPole = row == 0 || (!sphere.half && row == sphere.rings);
            points.push_back(
                Vector3(std::sin(pitch) * std::sin(yaw), std::cos(pitch), std::sin(pitch) * std::cos(yaw)) *
                sphere.radius * (isPole ? 1 : bump));
        }
    const auto point = [&](int row, int side) { return points[row * sphere.sides + side % sphere.sides]; };
    for (int row = 0; row + 1 < rows; ++row)
        for (int side = 0; side < sphere.sides; ++side) {
            builder.Triangle(point(row, side), point(row + 1, side), point(row, side + 1));
            builder.Triangle(point(row, side + 1), point(row + 1, side), point(row + 1, side + 1));
        }
}

// Joins each section to the next with quads on both sides and a strip of deck, then closes both
// ends. Sections must be listed by increasing z, or the faces turn inwards. Read has checked that
// there is a section and that all have the same number of points, at least two.
void Add(Builder& builder, const Hull& hull) {
    const auto mirrored = [](const Vector3& point) { return Vector3(-point.x, point.y, point.z); };
    const auto at = [&](size_t section, size_t point) {
        const Section& own = hull.sections[section];
        return Vector3(own.points[point].x, own.points[point].y, own.z);
    };
    const size_t count = hull.sections.size(), height = hull.sections[0].points.size();
    for (size_t i = 0; i + 1 < count; ++i) {
        for (size_t j = 0; j + 1 < height; ++j) {
            const Vector3 a = at(i, j), b = at(i, j + 1), c = at(i + 1, j + 1), d = at(i + 1, j);
            // A quad has one colour, chosen by its average height before placing, so the colour
            // can only change along a row of points. Corners at 0, 1, 1 and 0 average 0.5, which
            // is below a waterline of 0.6.
            const bool isBelow = hull.bottom.r >= 0 && (a.y + b.y + c.y + d.y) / 4 < hull.waterline;
            builder.SetColor(isBelow ? hull.bottom : hull.color);
            builder.Quad(a, b, c, d);
            // Mirroring reverses the corner order, so the corners are passed backwards.
            builder.Quad(mirrored(d), mirrored(c), mirrored(b), mirrored(a));
        }
        builder.SetColor(hull.deck.r >= 0 ? hull.deck : hull.color);
        const Vector3 left = at(i, height - 1), right = at(i + 1, height - 1);
        builder.Quad(mirrored(left), mirrored(right), right, left);
    }
    builder.SetColor(hull.color);
    for (size_t j = 0; j + 1 < height; ++j) {
        builder.Quad(mirrored(at(0, j)), mirrored(at(0, j + 1)), at(0, j + 1), at(0, j));
        builder.Quad(at(count - 1, j), at(count - 1, j + 1), mirrored(at(count - 1, j + 1)),
                     mirrored(at(count - 1, j)));
    }
}

// Builds a wall for each edge of the outline and a roof as a fan around the average of its
// corners. The fan only fits outlines whose corners can all be reached from that middle in a
// straight line inside. With an inset of 0.25, the top corners keep 75% of their distance from the
// middle.
void Add(Builder& builder, const Prism& prism) {
    Vector2 middle(0);
    for (const Vector2& point : prism.outline) middle += point / static_cast<float>(prism.outline.size());
    const auto foot = [&](size_t i) {
        return Vector3(prism.outline[i % prism.outline.size()].x, 0, prism.outline[i % prism.outline.size()].y);
    };
    const auto top = [&](size_t i) {
        const Vector3 at = foot(i), center(middle.x, 0, middle.y);
        return center + (at - center) * (1 - prism.inset) + Vector3(0, prism.height, 0);
    };
    const Vector3 roof(middle.x, prism.height, middle.y);
    for (size_t i = 0; i < prism.outline.size(); ++i) {
        builder.Quad(foot(i), foot(i + 1), top(i + 1), top(i));
        builder.Triangle(roof, top(i), top(i + 1));
    }
}

void Add(Builder& builder, const Sea& sea) {
    const auto point = [&](float reach, int side) {
        const float angle = 2 * std::numbers::pi_v<float> * side / sea.sides;
        return Vector3(std::sin(angle), 0, std::cos(angle)) * std::min(reach, sea.radius);
    };
    // Each ring ends 1.12 times as far out as the one before, so detail is densest in the middle:
    // 1, 1.12, 1.25 and so on. `point` cuts the last ring off at the radius. A radius of 6000 thus
    // takes only 78 rings.
    for (float inner = 0, outer = 1; inner < sea.radius; inner = outer, outer *= 1.12f)
        for (int side = 0; side < sea.sides; ++side)
            builder.Quad(point(inner, side), point(outer, side), point(outer, side + 1), point(inner, side + 1));
}

template <class Shape>
void Read(Builder& builder, const TextBlock& block, const FieldReader& reader) {
    Shape shape;
    reader.ReadAll(block.fields, shape);
    if constexpr (std::is_same_v<Shape, Hull>) {
        // Add indexes every section by the point count of the first, so uneven hulls have to be
        // refused here.
        const bool isEven = !shape.sections.empty() && std::ranges::all_of(shape.sections, [&](const Section& section) {
            return section.points.size() == shape.sections[0].points.size() && section.points.size() > 1;
        });
        if (!isEven) throw std::runtime_error(fmt::format("line {}: every section needs as many points", block.line));
    }
    // Copy 0 stays in place: three copies with a step of (2, 0, 0) are moved by 0, 2 and 4. With
    // `mirror`, that makes six shapes.
    for (int copy = 0; copy < shape.copies; ++copy)
        for (const bool mirrored : {false, true})
            if (!mirrored || shape.mirror) {
                builder.SetPlace(shape, shape.step * static_cast<float>(copy), mirrored);
                Add(builder, shape);
            }
}

}  // namespace

// Shapes of all top-level blocks end up in the same mesh, and an unknown type throws instead of
// being skipped. `unwrapped` is read from the first block only but applies to the whole mesh.
std::shared_ptr<Mesh> ReadShapes(const std::string& text, const std::string& path) {
    const auto blocks = ParseTextFile(text, path);
    const FieldReader reader(path, nullptr);
    auto mesh = std::make_shared<Mesh>();
    Builder builder(*mesh);
    for (const TextBlock& block : blocks)
        for (const TextBlock& shape : block.blocks) {
            if (shape.type == "box") Read<Box>(builder, shape, reader);
            else if (shape.type == "cylinder") Read<Cylinder>(builder, shape, reader);
            else if (shape.type == "sphere") Read<Sphere>(builder, shape, reader);
            else if (shape.type == "hull") Read<Hull>(builder, shape, reader);
            else if (shape.type == "prism") Read<Prism>(builder, shape, reader);
            else if (shape.type == "sea") Read<Sea>(builder, shape, reader);
            else throw std::runtime_error(fmt::format("{}, line {}: unknown shape {}", path, shape.line, shape.type));
        }
    bool isUnwrapped = false;
    if (const TextValue* value = blocks.empty() ? nullptr : blocks[0].Find("unwrapped"))
        reader.Read(*value, isUnwrapped);
    if (isUnwrapped) UnwrapForLightmap(*mesh);
    mesh->Update();
    return mesh;
}

GATHERED(Assets& assets) { assets.AddLoader(".mesh", ReadShapes); }
