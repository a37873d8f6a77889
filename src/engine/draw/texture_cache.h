// The graphics device's copies of images: made on first use, renewed when an image changed, freed after it is gone.
#pragma once

#include <memory>
#include <unordered_map>

#include "engine/draw/image.h"

class TextureCache {
public:
    // The UI blends colours multiplied by their alpha. Materials take them as they are, and repeat the image.
    enum class Use { Ui, Material };

    ~TextureCache();

    unsigned Texture(const std::shared_ptr<Image>& image, Use use);
    unsigned Framebuffer(const std::shared_ptr<Image>& renderTarget);  // with a depth buffer
    void FreeUnused();

    int uploads = 0;  // so far

private:
    struct Entry {
        std::weak_ptr<Image> image;
        unsigned texture = 0, framebuffer = 0, depth = 0;
        uint32_t version = 0;
    };
    using Key = std::pair<const Image*, Use>;
    struct KeyHash {
        size_t operator()(const Key& key) const {
            return std::hash<const void*>()(key.first) * 2 + static_cast<size_t>(key.second);
        }
    };

    Entry& Find(const std::shared_ptr<Image>& image, Use use);
    void Upload(Entry& entry, Image& image, Use use);
    static void Free(Entry& entry);

    std::unordered_map<Key, Entry, KeyHash> mEntries;
};
