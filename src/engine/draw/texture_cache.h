// The graphics device's copies of images: made on first use, renewed when an image changed, freed after it is gone.
#pragma once

#include <memory>
#include <unordered_map>

#include "engine/draw/image.h"

// An empty texture to draw into, bound. Format and filter are OpenGL's.
unsigned MakeTargetTexture(unsigned format, int width, int height, int filter);

class TextureCache {
public:
    // The UI blends colours multiplied by their alpha. Materials take them as they are, and repeat the image.
    enum class Use { Ui, Material, Cube };

    // How fine the textures of materials are.
    struct Detail {
        int halvings = 0;                           // of those from files
        int anisotropy = 1, anisotropyOfFiles = 1;  // no more than the card has
        bool operator==(const Detail&) const = default;
    };
    Detail detail;

    ~TextureCache();

    unsigned Texture(const std::shared_ptr<Image>& image, Use use);
    unsigned Framebuffer(const std::shared_ptr<Image>& renderTarget);       // with a depth buffer
    unsigned DepthFramebuffer(const std::shared_ptr<Image>& renderTarget);  // whose texture is the depth from now on
    unsigned CubeMap(const std::shared_ptr<Image>& sixSquares);             // 0 for another picture
    void FreeUnused();

    int uploads = 0;  // so far

private:
    struct Entry {
        std::weak_ptr<Image> image;
        unsigned texture = 0, framebuffer = 0, depth = 0;
        uint32_t version = 0;
        Detail detail;
    };
    using Key = std::pair<const Image*, Use>;
    struct KeyHash {
        size_t operator()(const Key& key) const {
            return std::hash<const void*>()(key.first) * 3 + static_cast<size_t>(key.second);
        }
    };

    Entry& Find(const std::shared_ptr<Image>& image, Use use);
    void Upload(Entry& entry, Image& image, Use use);
    void SetDetail(Entry& entry, const Image& image);
    static void Free(Entry& entry);

    std::unordered_map<Key, Entry, KeyHash> mEntries;
};
