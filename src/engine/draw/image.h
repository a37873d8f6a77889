// An image in memory: four bytes per pixel (red, green, blue, alpha), the top row first.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/math.h"

struct Pixel {
    uint8_t r = 0, g = 0, b = 0, a = 0;

    Pixel() = default;
    Pixel(uint8_t red, uint8_t green, uint8_t blue, uint8_t alpha = 255) : r(red), g(green), b(blue), a(alpha) {}
    Pixel(const Color& color);
    bool operator==(const Pixel&) const = default;
};

// Uploaded to the graphics card when first drawn, and again after Changed.
class Image : public Asset {
public:
    Image(int width, int height, Pixel fill = {});

    // Reads PNG, JPEG or WebP. Throws if the bytes are invalid.
    static std::shared_ptr<Image> FromBytes(std::string_view bytes);
    static std::shared_ptr<Image> FromFile(const std::string& path);
    // For a camera to draw into. The pixels stay on the graphics card.
    static std::shared_ptr<Image> RenderTarget(int width, int height);

    std::string ToPng() const;
    void SavePng(const std::string& path) const;

    int Width() const { return mWidth; }
    int Height() const { return mHeight; }
    bool IsRenderTarget() const { return mPixels.empty(); }

    Pixel& At(int x, int y) { return mPixels[static_cast<size_t>(y) * mWidth + x]; }
    const Pixel& At(int x, int y) const { return mPixels[static_cast<size_t>(y) * mWidth + x]; }
    const std::vector<Pixel>& Pixels() const { return mPixels; }

    // Call it after writing pixels. Uploads only the rows from top to bottom (exclusive).
    void Changed(int top, int bottom);
    void Changed() { Changed(0, mHeight); }

    bool smooth = true;   // filtered when scaled
    bool smaller = true;  // has mipmaps, for drawing it smaller

private:
    friend class TextureCache;

    int mWidth, mHeight;
    std::vector<Pixel> mPixels;
    uint32_t mVersion = 1;
    // The rows from mChangedTop to mChangedBottom have changed since this version.
    uint32_t mChangedSince = 1;
    int mChangedTop = 0, mChangedBottom = 0;
};
