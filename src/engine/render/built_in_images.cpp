/*
 * Calculates the built-in images pixel by pixel instead of loading them. MakeBuiltInImage picks
 * the generator by name. The noise image joins two layers, one blended from random grids and one
 * from distances to random points, while the waves image sums sine slopes. The random generators
 * have fixed seeds, so every call gives the same image, and a change to the number or order of
 * random draws changes the result.
 */
#include "engine/render/built_in_images.h"

#include <algorithm>
#include <cmath>
#include <random>
#include <stdexcept>

namespace {

// Must stay a power of two, because MakeWaves wraps its table index with kSize - 1 as a bit mask.
constexpr int kSize = 256;

using Layer = std::vector<float>;  // kSize by kSize values from 0 to 1

// Adds up interpolated random grids of increasing resolution. The result can be tiled.
Layer MakeSoftNoise(std::mt19937& random) {
    Layer sum(kSize * kSize);
    float share = 0.5f;
    // Grids of 4, 8, 16, 32 and 64 cells get shares from 0.5 down to 0.03125. They add up to
    // 0.96875, so the sum stays below 1.
    for (int cells = 4; cells <= 64; cells *= 2, share /= 2) {
        std::vector<float> grid(static_cast<size_t>(cells) * cells);
        for (float& value : grid) value = static_cast<float>(random() & 0xFFFF) / 65535;
        // Wrapping the index makes the last cell blend into the first, which lets the image tile.
        const auto at = [&](int x, int y) { return grid[static_cast<size_t>((y % cells) * cells + x % cells)]; };
        for (int y = 0; y < kSize; ++y)
            for (int x = 0; x < kSize; ++x) {
                // With 4 cells, x = 96 lies at 1.5 on the grid: left is 1 and u is 0.5, halfway
                // between columns 1 and 2.
                const float gridX = static_cast<float>(x * cells) / kSize,
                            gridY = static_cast<float>(y * cells) / kSize;
                const int left = static_cast<int>(gridX), top = static_cast<int>(gridY);
                const float u = glm::smoothstep(0.0f, 1.0f, gridX - static_cast<float>(left));
                const float v = glm::smoothstep(0.0f, 1.0f, gridY - static_cast<float>(top));
                sum[static_cast<size_t>(y * kSize + x)] +=
                    share * glm::mix(glm::mix(at(left, top), at(left + 1, top), u),
                                     glm::mix(at(left, top + 1), at(left + 1, top + 1), u), v);
            }
    }
    // Sums of random values gather around the middle, so this widens the contrast: 0.25 becomes
    // 0.1, and 0.5 stays.
    for (float& value : sum) value = std::clamp((value - 0.5f) * 1.6f + 0.5f, 0.0f, 1.0f);
    return sum;
}

// Each cell holds one random point, and a pixel is brighter the nearer it is to one, which gives
// round blobs. The shares 0.6, 0.27 and 0.1215 add up to less than 1.
Layer MakePuffs(std::mt19937& random) {
    Layer sum(kSize * kSize);
    float share = 0.6f;
    for (int cells = 6; cells <= 24; cells *= 2, share *= 0.45f) {
        std::vector<Vector2> points(static_cast<size_t>(cells) * cells);
        for (Vector2& point : points) point = Vector2(random() & 0xFF, random() & 0xFF) / 255.0f;
        for (int y = 0; y < kSize; ++y)
            for (int x = 0; x < kSize; ++x) {
                const Vector2 place = Vector2(x, y) * static_cast<float>(cells) / static_cast<float>(kSize);
                const int column = static_cast<int>(place.x), row = static_cast<int>(place.y);
                // Points beyond the neighbouring cells are at least 1 away, so starting at 1 makes
                // the search of 3 by 3 cells sufficient.
                float nearest = 1;  // squared distance to the nearest random point
                for (int dy = -1; dy <= 1; ++dy)
                    for (int dx = -1; dx <= 1; ++dx) {
                        // Adding cells keeps the remainder from going negative: column -1 of 6
                        // becomes 5. The point's position below uses the unwrapped column and row,
                        // so distances across the image's edge are right.
                        const size_t cell =
                            static_cast<size_t>((row + dy + cells) % cells * cells + (column + dx + cells) % cells);
                        const Vector2 way = Vector2(column + dx, row + dy) + points[cell] - place;
                        nearest = std::min(nearest, glm::dot(way, way));
                    }
                sum[static_cast<size_t>(y * kSize + x)] += share * (1 - nearest);
            }
    }
    return sum;
}

std::shared_ptr<Image> MakeNoise() {
    std::mt19937 random(5);
    // Both layers draw from the same generator, so the soft one has to be made first to keep the
    // image as it is.
    const Layer soft = MakeSoftNoise(random), puffs = MakePuffs(random);
    auto image = std::make_shared<Image>(kSize, kSize);
    for (int i = 0; i < kSize * kSize; ++i)
        image->At(i % kSize, i / kSize) =
            Pixel(Color{soft[static_cast<size_t>(i)], puffs[static_cast<size_t>(i)], 0, 1});
    return image;
}

// Adds up small sine waves whose lengths make the image tileable.
std::shared_ptr<Image> MakeWaves() {
    float steepness[kSize];
    for (int i = 0; i < kSize; ++i) {
        const float angle = 6.2831853f * static_cast<float>(i) / kSize;
        // This is the derivative of 0.7 sin + 0.25 sin², a wave with narrow crests and wide
        // troughs.
        steepness[i] = std::cos(angle) * (0.7f + 0.5f * std::sin(angle));
    }
    std::mt19937 random(3);
    std::vector<Vector2> slopes(kSize * kSize);
    for (int wave = 0; wave < 48; ++wave) {
        // Whole numbers of waves from -9 to 9 fit across and along the image, so opposite edges
        // meet.
        const int across = static_cast<int>(random() % 19) - 9, along = static_cast<int>(random() % 19) - 9;
        const auto phase = static_cast<int>(random() % kSize);
        const float length = std::sqrt(static_cast<float>(across * across + along * along));
        // Leaves out the longest waves, and also 0 by 0, which would divide by zero below.
        if (length < 2) continue;
        // Shorter waves are weaker: 3 waves across the image get a strength of 0.11, and 9 get
        // about 0.064.
        const Vector2 direction = Vector2(across, along) / length * 0.11f / std::sqrt(length / 3);
        for (int y = 0; y < kSize; ++y)
            for (int x = 0; x < kSize; ++x)
                slopes[static_cast<size_t>(y * kSize + x)] +=
                    direction * steepness[(across * x + along * y + phase) & (kSize - 1)];
    }
    auto image = std::make_shared<Image>(kSize, kSize);
    for (int i = 0; i < kSize * kSize; ++i) {
        // Moves slopes from the range -1 to 1 into 0 to 1, since a pixel cannot hold negative
        // values.
        const Vector2 slope = slopes[static_cast<size_t>(i)] * 0.5f + 0.5f;
        image->At(i % kSize, i / kSize) = Pixel(Color{slope.x, slope.y, 0, 1});
    }
    return image;
}

std::shared_ptr<Image> MakePuff() {
    constexpr int kSide = 64;
    auto image = std::make_shared<Image>(kSide, kSide, Pixel(255, 255, 255, 0));
    for (int y = 0; y < kSide; ++y)
        for (int x = 0; x < kSide; ++x) {
            // Pixel centres run from -0.984 to 0.984. The cover below reaches 0 at a radius of
            // 0.98, so the outermost pixels are fully transparent.
            const Vector2 place = (Vector2(x, y) + 0.5f) * 2.0f / static_cast<float>(kSide) - 1.0f;
            const float light = 0.86f - 0.14f * place.y, cover = 1 - glm::smoothstep(0.45f, 0.98f, glm::length(place));
            image->At(x, y) = Pixel(Color{light, light, light, cover});
        }
    return image;
}

}  // namespace

std::shared_ptr<Image> MakeBuiltInImage(const std::string& name) {
    if (name == "white" || name == "clear") {
        auto image = std::make_shared<Image>(1, 1, name == "white" ? Pixel(255, 255, 255) : Pixel());
        image->smooth = false;
        return image;
    }
    if (name == "puff") return MakePuff();
    if (name == "noise") return MakeNoise();
    if (name == "waves") return MakeWaves();
    throw std::logic_error("unknown built-in image " + name);
}
