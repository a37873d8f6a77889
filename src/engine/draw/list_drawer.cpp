/*
 * Turns a DrawList into few OpenGL draw calls. Regrouped first merges batches that can share a
 * call, without changing what covers what. Draw then uploads the original vertices with the
 * reordered indices, and DrawOneBatch sets scissor, blending and texture for each group. The
 * vertex shader multiplies colours by their alpha, and the blend factors rely on this.
 */
#include "engine/draw/list_drawer.h"

#include <GLES3/gl32.h>

#include <cmath>
#include <span>
#include <utility>

#include "engine/draw/graphics_device.h"
#include "engine/draw/texture_cache.h"

namespace {

// Positions are pixels from the top left: with a size of 800 by 600, (0, 0) becomes (-1, 1) and
// (800, 600) becomes (1, -1). Render targets have their bottom row first, so v is flipped for
// them. A negative u marks plain colour and must pass unchanged.
constexpr std::string_view kVertexShader = R"(
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
uniform vec2 size;
uniform float upsideDown;
out vec2 imageUv;
out vec4 tint;
void main() {
    gl_Position = vec4(position.x / size.x * 2.0 - 1.0, 1.0 - position.y / size.y * 2.0, 0, 1);
    imageUv = uv.x < 0.0 ? uv : vec2(uv.x, mix(uv.y, 1.0 - uv.y, upsideDown));
    tint = vec4(color.rgb * color.a, color.a);
}
)";

// Plain and textured triangles can share a draw call because each vertex says which it is. The
// texture is read before the choice, as its derivatives would be undefined inside a branch.
constexpr std::string_view kFragmentShader = R"(
in vec2 imageUv;
in vec4 tint;
uniform sampler2D image;
out vec4 result;
void main() {
    vec4 texel = texture(image, imageUv);
    result = imageUv.x < -0.5 ? tint : texel * tint;  // below zero: plain colour
}
)";

void SetBlendMode(BlendMode mode) {
    if (mode == BlendMode::Opaque) return glDisable(GL_BLEND);
    glEnable(GL_BLEND);
    switch (mode) {
        // Both special modes leave the alpha of the target as it was.
        case BlendMode::Add: glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE); break;
        // Gives source * target + target * (1 - alpha). White at half alpha arrives as 0.5, so the
        // target stays the same: 0.5 + 0.5 of it.
        case BlendMode::Multiply: glBlendFuncSeparate(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE); break;
        default: glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    }
}

Rect BoundsOf(std::span<const uint32_t> indices, const std::vector<DrawVertex>& vertices) {
    // Starts inside out, so that the first vertex replaces both. Without indices the width and
    // height come out negative.
    Vector2 least(1e30f), most(-1e30f);
    for (const uint32_t index : indices) {
        least = glm::min(least, vertices[index].position);
        most = glm::max(most, vertices[index].position);
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

bool Holds(const Rect& outer, const Rect& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.Right() <= outer.Right() &&
           inner.Bottom() <= outer.Bottom();
}

// A batch without an image fits any image. The group then takes over the first image that joins
// it, so two different images never meet in one group.
bool Fit(const DrawBatch& one, const DrawBatch& other) {
    return (one.image == other.image || !one.image || !other.image) && one.blend == other.blend &&
           one.clip == other.clip;
}

// Merges batches, but keeps the order of those that overlap.
DrawList Regrouped(const DrawList& list, const Rect& screen) {
    struct Piece {
        std::span<const uint32_t> indices;
        Rect cover;
        size_t group;
    };
    std::vector<Piece> pieces;
    DrawList result;
    std::vector<DrawBatch>& groups = result.batches;
    for (DrawBatch batch : list.batches) {
        const auto indices = std::span(list.indices).subspan(batch.firstIndex, batch.indexCount);
        const Rect bounds = BoundsOf(indices, list.vertices);
        // A clip that cuts nothing off is replaced by the screen. Two labels in different windows,
        // each wholly visible, then have equal clips and can merge.
        batch.clip = Holds(batch.clip, bounds) ? screen : batch.clip.Intersection(screen);
        const Rect cover = bounds.Intersection(batch.clip);
        if (cover.IsEmpty()) continue;
        // The search starts at the last group that this batch overlaps, since joining an earlier
        // one would draw it underneath. With images A, B, A, the third batch joins group 0 if it
        // does not touch the second; otherwise it starts at 1, does not fit and opens group 2.
        size_t group = 0;
        for (const Piece& behind : pieces)
            if (behind.group > group && !behind.cover.Intersection(cover).IsEmpty()) group = behind.group;
        while (group < groups.size() && !Fit(groups[group], batch)) ++group;
        if (group == groups.size()) groups.push_back(batch);
        else groups[group].indexCount += batch.indexCount;
        if (batch.image) groups[group].image = batch.image;
        pieces.push_back({indices, cover, group});
    }
    // Must be stable: overlapping pieces within a group rely on their original order.
    std::ranges::stable_sort(pieces, {}, &Piece::group);
    result.indices.reserve(list.indices.size());
    for (const Piece& piece : pieces)
        result.indices.insert(result.indices.end(), piece.indices.begin(), piece.indices.end());
    // Index counts of 6, 12 and 3 give first indices of 0, 6 and 18.
    for (uint32_t first = 0; DrawBatch & group : groups)
        group.firstIndex = std::exchange(first, first + group.indexCount);
    // The result has no vertices; its indices still refer to those of the given list.
    return result;
}

}  // namespace

ListDrawer::ListDrawer() : mProgram("of the UI", kVertexShader, kFragmentShader) {
    glGenVertexArrays(1, &mArray);
    glGenBuffers(1, &mVertices);
    glGenBuffers(1, &mIndices);
    glBindVertexArray(mArray);
    // The vertex array remembers the index buffer and, for each attribute, the vertex buffer bound
    // at that moment. Both must be bound before the attributes are described.
    glBindBuffer(GL_ARRAY_BUFFER, mVertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mIndices);
    const auto attribute = [](unsigned index, int count, unsigned type, bool normalized, size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, count, type, normalized, sizeof(DrawVertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, false, offsetof(DrawVertex, position));
    attribute(1, 2, GL_FLOAT, false, offsetof(DrawVertex, uv));
    // Normalized: bytes from 0 to 255 reach the shader as 0 to 1.
    attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(DrawVertex, color));
    glBindVertexArray(0);
}

ListDrawer::~ListDrawer() {
    glDeleteVertexArrays(1, &mArray);
    glDeleteBuffers(1, &mVertices);
    glDeleteBuffers(1, &mIndices);
}

void ListDrawer::Draw(const DrawList& list, int width, int height, TextureCache& textures, DrawCounters& counters) {
    const DrawList grouped = Regrouped(list, {0, 0, static_cast<float>(width), static_cast<float>(height)});
    if (grouped.indices.empty()) return;
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_SCISSOR_TEST);
    mProgram.Use();
    glUniform2f(mProgram.Location("size"), static_cast<float>(width), static_cast<float>(height));
    glActiveTexture(GL_TEXTURE0);
    glBindVertexArray(mArray);
    glBindBuffer(GL_ARRAY_BUFFER, mVertices);
    const auto bytes = [](const auto& items) { return static_cast<GLsizeiptr>(items.size() * sizeof(items[0])); };
    glBufferData(GL_ARRAY_BUFFER, bytes(list.vertices), list.vertices.data(), GL_STREAM_DRAW);
    // Goes to mIndices, which was bound along with the vertex array.
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, bytes(grouped.indices), grouped.indices.data(), GL_STREAM_DRAW);

    for (const DrawBatch& batch : grouped.batches) {
        DrawOneBatch(batch, batch.clip, height, textures);
        ++counters.drawCalls;
        counters.triangles += static_cast<int>(batch.indexCount / 3);
    }
    glBindVertexArray(0);
    // A scissor left on would also limit later calls of glClear.
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_BLEND);
}

void ListDrawer::DrawOneBatch(const DrawBatch& batch, const Rect& clip, int height, TextureCache& textures) {
    // Rounds the edges, not the size, so that clips which share an edge leave no gap: x = 10.4
    // with a width of 10.2 covers 10 to 21.
    const int left = static_cast<int>(std::lrint(clip.x)), right = static_cast<int>(std::lrint(clip.Right()));
    const int top = static_cast<int>(std::lrint(clip.y)), bottom = static_cast<int>(std::lrint(clip.Bottom()));
    // OpenGL counts from the bottom: at a height of 600, a clip that ends at 200 starts at 400.
    glScissor(left, height - bottom, right - left, bottom - top);
    SetBlendMode(batch.blend);
    const unsigned texture = batch.image ? textures.Texture(batch.image, TextureCache::Use::Ui) : 0;
    glBindTexture(GL_TEXTURE_2D, texture);
    glUniform1f(mProgram.Location("upsideDown"), batch.image && batch.image->IsRenderTarget() ? 1.0f : 0.0f);
    // The offset is in bytes: first index 6 starts at byte 24.
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.indexCount), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(size_t{batch.firstIndex} * sizeof(uint32_t)));
}
