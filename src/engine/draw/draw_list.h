// The UI's triangles in drawing order, batched by image, clip and blend mode. Positions are pixels from the target's
// top left corner.
#pragma once

#include <memory>
#include <vector>

#include "engine/draw/image.h"
#include "engine/rect.h"

enum class BlendMode { Normal, Add, Multiply, Opaque };

constexpr Vector2 kPlainColor{-1, -1};  // texture coordinates of vertices without an image

struct DrawVertex {
    Vector2 position;
    Vector2 uv = kPlainColor;  // in the image, from (0, 0) at the top left to (1, 1)
    Pixel color;
};

struct DrawBatch {
    std::shared_ptr<Image> image;  // null if all triangles have plain colours
    BlendMode blend = BlendMode::Normal;
    Rect clip;
    uint32_t firstIndex = 0, indexCount = 0;
};

struct ImagePart {
    std::shared_ptr<Image> image;
    Rect pixels;  // within the image

    ImagePart() = default;
    ImagePart(std::shared_ptr<Image> whole);
    ImagePart(std::shared_ptr<Image> source, const Rect& part) : image(std::move(source)), pixels(part) {}
    Rect TextureCoordinates() const;
};

class DrawList {
public:
    std::vector<DrawVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<DrawBatch> batches;

    // Applies to everything added from now on. Restore the state after use.
    struct State {
        glm::mat3x2 transform{1};  // from the caller's units to pixels
        Color tint;                // multiplies all colours
        Rect clip = kNoClip;       // in pixels
        BlendMode blend = BlendMode::Normal;
    };
    State state;

    static constexpr Rect kNoClip{-1e6f, -1e6f, 2e6f, 2e6f};

    void Clear();  // keeps the memory for reuse

    // The corners are in order around the edge.
    void AddQuad(const std::shared_ptr<Image>& image, const Vector2 (&corners)[4], const Vector2 (&uvs)[4],
                 const Color (&colors)[4]);
    void AddImage(const ImagePart& part, const Rect& place, const Color& color = {});
    void AddRect(const Rect& place, const Color& color);
    void AddRect(const std::shared_ptr<Image>& image, const Rect& place, const Rect& uv, const Color& color);

    // For custom shapes: the caller fills the vertices, in pixels, and appends the indices. Returns the index of the
    // first vertex.
    uint32_t AddVertices(const std::shared_ptr<Image>& image, size_t vertexCount, size_t indexCount);

    // Adds the other list's triangles, moved by whole pixels and clipped to the current clip. Ignores transform and
    // tint.
    void Append(const DrawList& other, const Vector2& offset = {});

    Vector2 ToPixels(const Vector2& point) const { return state.transform * Vector3(point, 1); }
    float Scale() const;

private:
    void AddBatch(const DrawBatch& batch);
};
