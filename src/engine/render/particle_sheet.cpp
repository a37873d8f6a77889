/*
 * Paints the frames of an animation side by side into one image. PaintParticleSheet reads the
 * settings from the text and asks BrightnessAndOpacityAt for every pixel, passing the place within
 * the frame and the age that belongs to the frame; the answer becomes a grey and its alpha.
 * Irregular shapes come from SheetNoise, which depends only on place and seed, so the same text
 * gives the same image.
 */
#include "engine/render/particle_sheet.h"

#include <algorithm>

#include "base/gathered.h"
#include "engine/assets/assets.h"
#include "engine/assets/fields.h"

namespace {

ENUM(SheetLook, Cloud, Glow, Star, Ring, Band, Overcast)

struct Sheet {
    SheetLook look = SheetLook::Glow;
    int columns = 1, rows = 1, frameSize = 64, seed = 1;
    float cover = 1;
    FIELDS(look, columns, rows, frameSize, seed, cover)
};

// Gives each point with whole coordinates a fixed value from 0 to 1 and blends smoothly between
// the four points around the place. At (2.5, 3), the result is the mean of the values at (2, 3)
// and (3, 3).
float SheetNoise(const Vector2& place, int seed) {
    const Vector2 cell = glm::floor(place), t = glm::smoothstep(0.0f, 1.0f, place - cell);
    const auto at = [&](int x, int y) {
        auto hash = static_cast<uint32_t>((static_cast<int>(cell.x) + x) * 374761393 +
                                          (static_cast<int>(cell.y) + y) * 668265263 + seed * 1442695041);
        hash = (hash ^ hash >> 13) * 1274126177u;
        return static_cast<float>((hash ^ hash >> 16) & 0xFFFF) / 65535;
    };
    return glm::mix(glm::mix(at(0, 0), at(1, 0), t.x), glm::mix(at(0, 1), at(1, 1), t.x), t.y);
}

// Adds finer and finer noise. The weights add up to 1, so the sum stays between 0 and 1.
float Billows(const Vector2& place, int seed) {
    return SheetNoise(place, seed) * 0.55f + SheetNoise(place * 2.1f, seed + 1) * 0.3f +
           SheetNoise(place * 4.3f, seed + 2) * 0.15f;
}

// `place` is from -1 to 1, `age` from 0 to 1.
Vector2 BrightnessAndOpacityAt(const Sheet& sheet, const Vector2& place, float age) {
    const float radius = glm::length(place), inside = std::max(0.0f, 1 - radius);
    // The limit prevents a division by zero in the centre.
    const Vector2 around = place / std::max(radius, 0.001f);
    switch (sheet.look) {
        case SheetLook::Cloud: {
            // From the first frame to the last, the factor falls from 2.8 to 2, which makes the
            // billows larger, while the offset shifts them by up to 0.7.
            const Vector2 swollen = place * (2.8f - age * 0.8f) + Vector2(0, age * 0.7f);
            // The difference to a second sample close by brightens one side of a billow and
            // darkens the other.
            const float thick = Billows(swollen, sheet.seed), below = Billows(swollen + 0.16f, sheet.seed);
            const float body = inside * 1.25f + (thick - 0.62f) * (0.8f + age * 0.9f) - age * 0.2f;
            return {0.68f + thick * 0.25f + (below - thick) * 1.1f,
                    glm::smoothstep(0.0f, 0.35f + age * 0.5f, body) * glm::smoothstep(0.0f, 0.15f, inside)};
        }
        case SheetLook::Glow: return {1, inside * inside * (3 - 2 * inside)};
        case SheetLook::Star: {
            // Noise of the direction alone is the same along a line from the centre, which makes
            // rays. The third power weakens all but the strongest.
            const float ray = std::pow(SheetNoise(around * 5.0f, sheet.seed), 3.0f);
            return {1, std::pow(inside, 2.5f) * 1.8f + ray * inside * 0.9f};
        }
        case SheetLook::Ring: {
            // The noise shifts the edge by up to 0.05 inwards or outwards.
            const float ragged = Billows(place * 7.0f, sheet.seed), edge = radius + (ragged - 0.5f) * 0.1f;
            const float wave = std::pow(glm::smoothstep(0.45f, 0.88f, edge), 3.0f);
            return {1, wave * (1 - glm::smoothstep(0.88f, 0.94f, edge)) * (0.35f + ragged)};
        }
        case SheetLook::Band: return {1, glm::smoothstep(0.0f, 0.9f, 1 - std::abs(place.y))};
        case SheetLook::Overcast: {  // clouds seen from below
            // The width of the image is one full turn, so its left and right borders match.
            // `height` is 1 at the top and 0 at the bottom.
            const float turn = place.x * glm::pi<float>(), height = (1 - place.y) / 2;
            const float thick =
                Billows(Vector2(std::sin(turn), std::cos(turn)) * (2 / (height + 0.16f) - 1.7f), sheet.seed);
            return {0.1f, glm::smoothstep(0.3f, 0.75f, thick) * glm::smoothstep(0.0f, 0.08f, height) * sheet.cover};
        }
    }
    return {};
}

}  // namespace

std::shared_ptr<Image> PaintParticleSheet(const std::string& text, const std::string& path) {
    const auto blocks = ParseTextFile(text, path);
    if (blocks.size() != 1) throw std::runtime_error(path + " does not hold one thing");
    Sheet sheet;
    FieldReader(path, nullptr).ReadAll(blocks[0].fields, sheet);
    const int side = sheet.frameSize;
    // The first test also keeps a frameSize of 0 from reaching the division.
    if (std::min({sheet.columns, sheet.rows, side}) < 1 || std::max(sheet.columns, sheet.rows) > 4096 / side)
        throw std::runtime_error(path + " is empty or too large");

    auto image = std::make_shared<Image>(sheet.columns * side, sheet.rows * side);
    // The last frame gets the age 1. A single frame has the age 0, and the limit prevents 0 / 0.
    const auto lastFrame = static_cast<float>(std::max(1, sheet.columns * sheet.rows - 1));
    for (int y = 0; y < image->Height(); ++y)
        for (int x = 0; x < image->Width(); ++x) {
            // Uses the middle of the pixel: with 64 pixels, x = 0 gives 1 / 64 - 1 = -0.984, and x
            // = 63 gives 0.984.
            const Vector2 place = (Vector2(x % side, y % side) + 0.5f) * 2.0f / static_cast<float>(side) - 1.0f;
            const auto frame = static_cast<float>(y / side * sheet.columns + x / side);
            const Vector2 spot = BrightnessAndOpacityAt(sheet, place, frame / lastFrame);
            image->At(x, y) = Pixel(Color{spot.x, spot.x, spot.x, spot.y});
        }
    return image;
}

GATHERED(Assets& assets) { assets.AddLoader(".sheet", PaintParticleSheet); }
