/*
 * Makes OpenGL copies of images on first request and refreshes them when the image's version
 * differs. Texture and CubeMap get their entry through Find and compare versions; Upload then
 * sends the changed rows, or all of them if this copy is too old. Render targets are never
 * uploaded: Framebuffer and DepthFramebuffer create their textures. Entries hold images weakly, so
 * the objects of a dead image stay until FreeUnused, the destructor or a reuse of its key frees
 * them.
 */
#include "engine/draw/texture_cache.h"

#include <GLES3/gl32.h>
// must follow gl32.h
#include <GLES2/gl2ext.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace {

std::vector<Pixel> MultipliedByAlpha(const Pixel* pixels, size_t count) {
    std::vector<Pixel> result(pixels, pixels + count);
    for (Pixel& pixel : result) {
        // Adding 127 rounds to the nearest: 201 at alpha 128 gives (25728 + 127) / 255 = 101,
        // where plain division gives 100.
        const auto multiplied = [&](uint8_t value) { return static_cast<uint8_t>((value * pixel.a + 127) / 255); };
        if (pixel.a < 255) pixel = {multiplied(pixel.r), multiplied(pixel.g), multiplied(pixel.b), pixel.a};
    }
    return result;
}

}  // namespace

// Leaves the new texture bound. Its storage is immutable, so another size needs another texture.
unsigned MakeTargetTexture(unsigned format, int width, int height, int filter) {
    unsigned texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, format, width, height);
    for (const unsigned way : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, way, filter);
    for (const unsigned way : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, way, GL_CLAMP_TO_EDGE);
    return texture;
}

TextureCache::~TextureCache() {
    for (auto& [key, entry] : mEntries) Free(entry);
}

// OpenGL ignores the name 0, so entries that lack some objects need no checks. The reset also
// clears the image, which must be set again if the entry is kept.
void TextureCache::Free(Entry& entry) {
    glDeleteTextures(1, &entry.texture);
    glDeleteFramebuffers(1, &entry.framebuffer);
    glDeleteRenderbuffers(1, &entry.depth);
    entry = {};
}

// Render targets share one entry for all uses, so that drawing and sampling reach the same
// texture.
TextureCache::Entry& TextureCache::Find(const std::shared_ptr<Image>& image, Use use) {
    Entry& entry = mEntries[{image.get(), image->IsRenderTarget() ? Use::Material : use}];
    if (entry.image.expired()) {  // the entry is new, or belongs to a deleted image that had this address
        Free(entry);
        entry.image = image;
    }
    return entry;
}

unsigned TextureCache::Texture(const std::shared_ptr<Image>& image, Use use) {
    Entry& entry = Find(image, use);
    if (image->IsRenderTarget()) {
        if (!entry.texture) Framebuffer(image);
    } else if (entry.version != image->mVersion) {
        Upload(entry, *image, use);
    }
    if (use == Use::Material && entry.detail != detail && !image->IsRenderTarget()) SetDetail(entry, *image);
    return entry.texture;
}

void TextureCache::SetDetail(Entry& entry, const Image& image) {
    constexpr int kSmallestSide = 16;
    const Detail before = std::exchange(entry.detail, detail);
    if (!image.smaller || !image.smooth) return;
    const bool isFromFile = !image.path.empty();
    // Halving stops before the longer side falls below 16: 3 halvings of a 64 x 32 image become 2,
    // since 64 >> 3 = 8 but 64 >> 2 = 16.
    int halvings = isFromFile ? std::clamp(detail.halvings, 0, 8) : 0;
    while (halvings > 0 && std::max(image.Width(), image.Height()) >> halvings < kSmallestSide) --halvings;
    glBindTexture(GL_TEXTURE_2D, entry.texture);
    // The full image stays uploaded; the limit makes sampling start at a smaller mipmap level.
    // -1000 is OpenGL's default, which removes the limit.
    glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MIN_LOD, halvings > 0 ? static_cast<float>(halvings) : -1000);
    const auto anisotropy = [&](const Detail& of) { return isFromFile ? of.anisotropyOfFiles : of.anisotropy; };
    if (anisotropy(detail) != anisotropy(before))
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT, anisotropy(detail));
}

unsigned TextureCache::CubeMap(const std::shared_ptr<Image>& sixSquares) {
    const int side = sixSquares->Width();
    if (sixSquares->IsRenderTarget() || sixSquares->Height() != 6 * side) return 0;
    Entry& entry = Find(sixSquares, Use::Cube);
    if (entry.version == sixSquares->mVersion) return entry.texture;
    if (!entry.texture) glGenTextures(1, &entry.texture);
    glBindTexture(GL_TEXTURE_CUBE_MAP, entry.texture);
    glTexParameteri(GL_TEXTURE_CUBE_MAP, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    // Faces lie from row 0 on in OpenGL's order +X, -X, +Y, -Y, +Z, -Z: with a side of 256, +Y is
    // face 2 and starts at row 512.
    for (int face = 0; face < 6; ++face)
        glTexImage2D(GL_TEXTURE_CUBE_MAP_POSITIVE_X + face, 0, GL_RGBA8, side, side, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     &sixSquares->At(0, face * side));
    glGenerateMipmap(GL_TEXTURE_CUBE_MAP);
    // The image's record of changed rows is left alone, since its other copies may still need it.
    entry.version = sixSquares->mVersion;
    ++uploads;
    return entry.texture;
}

void TextureCache::Upload(Entry& entry, Image& image, Use use) {
    int top = 0, bottom = image.mHeight;
    // The changed rows suffice only if this copy has seen everything before them. If the Ui copy
    // is uploaded at version 5, mChangedSince becomes 5: at version 6 that copy needs just the
    // changed rows, while a Material copy still at version 3 gets the whole image.
    if (entry.texture && entry.version >= image.mChangedSince) {
        top = image.mChangedTop;
        bottom = image.mChangedBottom;
    }
    const bool isNew = !entry.texture;
    if (isNew) glGenTextures(1, &entry.texture);
    glBindTexture(GL_TEXTURE_2D, entry.texture);
    if (isNew) {
        const int wrap = use == Use::Material ? GL_REPEAT : GL_CLAMP_TO_EDGE;
        const int small = !image.smooth ? GL_NEAREST : image.smaller ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, small);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, image.smooth ? GL_LINEAR : GL_NEAREST);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, image.mWidth, image.mHeight, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    }
    if (top < bottom) {
        const Pixel* pixels = &image.At(0, top);
        std::vector<Pixel> multiplied;
        if (use == Use::Ui) {
            multiplied = MultipliedByAlpha(pixels, static_cast<size_t>(bottom - top) * image.mWidth);
            pixels = multiplied.data();
        }
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, top, image.mWidth, bottom - top, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
        // The smaller levels derive from the full one, so even a few changed rows make them
        // outdated.
        if (image.smaller) glGenerateMipmap(GL_TEXTURE_2D);
        ++uploads;
    }
    entry.version = image.mVersion;
    image.mChangedSince = image.mVersion;
    image.mChangedTop = image.mChangedBottom = 0;
}

unsigned TextureCache::Framebuffer(const std::shared_ptr<Image>& renderTarget) {
    if (!renderTarget->IsRenderTarget()) throw std::logic_error("a camera draws into render targets only");
    Entry& entry = Find(renderTarget, Use::Material);
    if (entry.framebuffer) return entry.framebuffer;
    const int width = renderTarget->Width(), height = renderTarget->Height();
    // Texture can get here while something else is being drawn, so the current framebuffer is put
    // back at the end.
    int before = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    entry.texture = MakeTargetTexture(GL_RGBA8, width, height, GL_LINEAR);
    glGenRenderbuffers(1, &entry.depth);
    glBindRenderbuffer(GL_RENDERBUFFER, entry.depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, width, height);
    glGenFramebuffers(1, &entry.framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, entry.framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, entry.texture, 0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, entry.depth);
    // New storage has undefined contents; after clearing, a target sampled before its first
    // drawing is transparent.
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<unsigned>(before));
    return entry.framebuffer;
}

unsigned TextureCache::DepthFramebuffer(const std::shared_ptr<Image>& renderTarget) {
    if (!renderTarget->IsRenderTarget()) throw std::logic_error("a camera draws into render targets only");
    Entry& entry = Find(renderTarget, Use::Material);
    // A framebuffer without a depth renderbuffer was made here. One made by Framebuffer is freed
    // and replaced, which invalidates the names returned for it earlier.
    if (entry.framebuffer && !entry.depth) return entry.framebuffer;
    Free(entry);
    entry.image = renderTarget;
    // OpenGL ES does not filter depth textures linearly unless a comparison mode is set.
    entry.texture = MakeTargetTexture(GL_DEPTH_COMPONENT24, renderTarget->Width(), renderTarget->Height(), GL_NEAREST);
    glGenFramebuffers(1, &entry.framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, entry.framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, entry.texture, 0);
    return entry.framebuffer;
}

void TextureCache::FreeUnused() {
    for (auto item = mEntries.begin(); item != mEntries.end();) {
        if (item->second.image.expired()) {
            Free(item->second);
            item = mEntries.erase(item);
        } else {
            ++item;
        }
    }
}
