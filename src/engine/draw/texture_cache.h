// Copies of images on the graphics card, updated after changes and freed with the original.
#pragma once

#include <memory>
#include <unordered_map>

#include "engine/draw/image.h"

// Format and filter are OpenGL constants.
unsigned MakeTargetTexture(unsigned format, int width, int height, int filter);

class TextureCache {
public:
    // Ui textures have colours premultiplied by their alpha. Material textures keep their colours, and repeat beyond
    // their edges.
    enum class Use { Ui, Material, Cube };

    // Resolution and filtering of material textures.
    struct Detail {
        int halvings = 0;  // how often width and height of images from files are halved
        // Maximum anisotropic filtering: of images made by code, and of images from files.
        int anisotropy = 1, anisotropyOfFiles = 1;
        bool operator==(const Detail&) const = default;
    };
    Detail detail;

    ~TextureCache();

    unsigned Texture(const std::shared_ptr<Image>& image, Use use);
    // The framebuffer includes a depth buffer.
    unsigned Framebuffer(const std::shared_ptr<Image>& renderTarget);
    // The framebuffer has only depth, stored in the image's texture.
    unsigned DepthFramebuffer(const std::shared_ptr<Image>& renderTarget);
    // Returns 0 if the image does not consist of six squares.
    unsigned CubeMap(const std::shared_ptr<Image>& sixSquares);
    void FreeUnused();

    int uploads = 0;  // in this frame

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
