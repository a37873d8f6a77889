// What the UI yields and the graphics device draws: triangles in order, in batches of one image, clip and blend mode.
// Positions are pixels of the target, y down from its top left corner.
#pragma once

#include <memory>
#include <vector>

#include "engine/draw/image.h"
#include "engine/rect.h"

enum class BlendMode { Normal, Add, Multiply, Opaque };

constexpr Vector2 kPlainColor{-1, -1};  // the uv of what shows no image; it fits into every batch

struct DrawVertex {
    Vector2 position;
    Vector2 uv = kPlainColor;  // 0 to 1 from the image's top left corner
    Pixel color;
};

struct DrawBatch {
    std::shared_ptr<Image> image;  // none: all is plain colour
    BlendMode blend = BlendMode::Normal;
    Rect clip;
    uint32_t firstIndex = 0, indexCount = 0;
};

// An image or a part of one.
struct ImagePart {
    std::shared_ptr<Image> image;
    Rect pixels;  // within the image

    ImagePart() = default;
    ImagePart(std::shared_ptr<Image> whole);
    ImagePart(std::shared_ptr<Image> source, const Rect& part) : image(std::move(source)), pixels(part) {}
    Rect TextureCoordinates() const;  // 0 to 1 within the image
};

class DrawList {
public:
    std::vector<DrawVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<DrawBatch> batches;

    // How whatever is added from now on comes out. Whoever changes them puts them back.
    struct State {
        glm::mat3x2 transform{1};  // from the adder's units to pixels
        Color tint;                // multiplies all colours
        Rect clip = kNoClip;       // in pixels
        BlendMode blend = BlendMode::Normal;
    };
    State state;

    static constexpr Rect kNoClip{-1e6f, -1e6f, 2e6f, 2e6f};

    void Clear();  // keeps the memory

    // Corners in order round the edge.
    void AddQuad(const std::shared_ptr<Image>& image, const Vector2 (&corners)[4], const Vector2 (&uvs)[4],
                 const Color (&colors)[4]);
    void AddImage(const ImagePart& part, const Rect& place, const Color& color = {});
    void AddRect(const Rect& place, const Color& color);
    void AddRect(const std::shared_ptr<Image>& image, const Rect& place, const Rect& uv, const Color& color);

    // For shapes of one's own: makes room in the batch that fits, and returns the number of its first vertex.
    // The caller fills the vertices, already in pixels, and appends the indices.
    uint32_t AddVertices(const std::shared_ptr<Image>& image, size_t vertexCount, size_t indexCount);

    // Another list's triangles moved by whole pixels and clipped to the own clip; transform and tint do not count.
    void Append(const DrawList& other, const Vector2& offset = {});

    Vector2 ToPixels(const Vector2& point) const { return state.transform * Vector3(point, 1); }
    float Scale() const;  // pixels for one of the adder's units

private:
    void AddBatch(const DrawBatch& batch);
};
