/*
 * Collects triangles for the UI and groups them into as few batches as their order allows.
 * Rectangles and images become quads, whose corners go through the current transform and tint;
 * each addition announces its indices to AddBatch, which extends the last batch or begins another.
 * Whole lists can be appended to one another.
 */
#include "engine/draw/draw_list.h"

#include <cmath>

ImagePart::ImagePart(std::shared_ptr<Image> whole) : image(std::move(whole)) {
    if (image) pixels = {0, 0, static_cast<float>(image->Width()), static_cast<float>(image->Height())};
}

Rect ImagePart::TextureCoordinates() const {
    const auto width = static_cast<float>(image->Width()), height = static_cast<float>(image->Height());
    return {pixels.x / width, pixels.y / height, pixels.width / width, pixels.height / height};
}

void DrawList::Clear() {
    vertices.clear();
    indices.clear();
    batches.clear();
    state = {};
}

float DrawList::Scale() const {
    const auto& m = state.transform;
    // The root of the determinant is the mean scale: factors of 2 and 3 give about 2.45. Rotation
    // doesn't change it, and abs allows mirroring.
    return std::sqrt(std::abs(m[0].x * m[1].y - m[0].y * m[1].x));
}

void DrawList::AddBatch(const DrawBatch& batch) {
    if (!batches.empty()) {
        DrawBatch& last = batches.back();
        // Plain triangles fit into a batch with any image, because their texture coordinates mark
        // them as having none. Only the last batch is tried, since joining an earlier one would
        // change the drawing order.
        const bool fits = last.image == batch.image || !last.image || !batch.image;
        if (fits && last.blend == batch.blend && last.clip == batch.clip) {
            // A batch that began with plain colours takes the first image that joins it.
            if (batch.image) last.image = batch.image;
            last.indexCount += batch.indexCount;
            return;
        }
    }
    batches.push_back(batch);
}

uint32_t DrawList::AddVertices(const std::shared_ptr<Image>& image, size_t vertexCount, size_t indexCount) {
    // The batch counts indices that don't exist yet, so the caller must append exactly indexCount
    // of them before anything else is added.
    AddBatch(
        {image, state.blend, state.clip, static_cast<uint32_t>(indices.size()), static_cast<uint32_t>(indexCount)});
    const auto firstVertex = static_cast<uint32_t>(vertices.size());
    vertices.resize(vertices.size() + vertexCount);
    return firstVertex;
}

void DrawList::AddQuad(const std::shared_ptr<Image>& image, const Vector2 (&corners)[4], const Vector2 (&uvs)[4],
                       const Color (&colors)[4]) {
    const uint32_t first = AddVertices(image, 4, 6);
    for (int i = 0; i < 4; ++i) vertices[first + i] = {ToPixels(corners[i]), uvs[i], Pixel(colors[i] * state.tint)};
    for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
}

void DrawList::AddImage(const ImagePart& part, const Rect& place, const Color& color) {
    AddRect(part.image, place, part.TextureCoordinates(), color);
}

void DrawList::AddRect(const Rect& place, const Color& color) { AddRect(nullptr, place, {-1, -1, 0, 0}, color); }

void DrawList::AddRect(const std::shared_ptr<Image>& image, const Rect& place, const Rect& uv, const Color& color) {
    AddQuad(image,
            {{place.x, place.y}, {place.Right(), place.y}, {place.Right(), place.Bottom()}, {place.x, place.Bottom()}},
            {{uv.x, uv.y}, {uv.Right(), uv.y}, {uv.Right(), uv.Bottom()}, {uv.x, uv.Bottom()}},
            {color, color, color, color});
}

void DrawList::Append(const DrawList& other, const Vector2& offset) {
    // Both sizes must be taken before the loops below enlarge the vectors.
    const auto firstVertex = static_cast<uint32_t>(vertices.size());
    const auto firstIndex = static_cast<uint32_t>(indices.size());
    for (DrawVertex vertex : other.vertices) {
        vertex.position += offset;
        vertices.push_back(vertex);
    }
    for (const uint32_t index : other.indices) indices.push_back(firstVertex + index);
    for (DrawBatch batch : other.batches) {
        batch.firstIndex += firstIndex;
        // The other list's clip moves with its triangles before it is cut to the current one.
        batch.clip = state.clip.Intersection(
            {batch.clip.x + offset.x, batch.clip.y + offset.y, batch.clip.width, batch.clip.height});
        AddBatch(batch);
    }
}
