/*
 * Opens font files once each, groups them into families by alias, and caches drawn glyphs in the
 * image atlas. A text asks for the faces of its alias, picks one for a character, and later asks
 * for the glyph by face, number, size, shift and outline. Cached glyphs point into the atlas, so
 * the cache and the atlas are cleared together.
 */
#include "engine/text/fonts.h"

#include <cmath>

#include "base/log.h"
#include "engine/draw/image_atlas.h"

namespace {

// The atlas of glyphs and small images is cleared when it has more pages than this. The images alone need nine.
constexpr size_t kMostPages = 12;

// The pixels are white with the coverage as alpha, so one image serves text of different colours.
ImagePart ToAtlas(const GlyphPicture& picture) {
    const ImagePart part = ImageAtlas::Instance().Reserve(picture.width, picture.height);
    const int left = static_cast<int>(part.pixels.x), top = static_cast<int>(part.pixels.y);
    const uint8_t* coverage = picture.coverage.data();
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) part.image->At(left + x, top + y) = {255, 255, 255, *coverage++};
    part.image->Changed(top, top + picture.height);
    return part;
}

// The limit keeps the result within 16 bits: 1000 * 64 = 64000.
uint16_t To64ths(float pixels) { return static_cast<uint16_t>(std::lrint(std::clamp(pixels, 0.0f, 1000.0f) * 64)); }

}  // namespace

Fonts::Fonts() {
    const std::string noto = "/usr/share/fonts/truetype/noto/NotoSans",
                      cjk = "/usr/share/fonts/opentype/noto/NotoSansCJK";
    const std::string symbols = noto + "Symbols2-Regular.ttf";
    // If a file is missing, the error is logged and the rest of this block is skipped.
    RunAndLogErrors([&] {
        Set(mDefault, {{noto + "-Regular.ttf", cjk + "-Regular.ttc#2", symbols},
                       {noto + "-Bold.ttf", cjk + "-Bold.ttc#2", symbols}});
        Set("title", {{"/usr/share/fonts/truetype/vollkorn/Vollkorn-Black.ttf",
                       "/usr/share/fonts/opentype/noto/NotoSerifCJK-Bold.ttc#2"},
                      {}});
    });
}

FontFace* Fonts::Open(const std::string& file) {
    auto& face = mFaces[file];
    // If opening throws, the empty entry stays in the map and the next call tries again.
    if (!face) face = std::make_unique<FontFace>(file);
    return face.get();
}

void Fonts::Set(const std::string& alias, const FontFiles& files) {
    // Filled completely before it is stored, so an alias keeps its old fonts if a file fails.
    Family family;
    for (const std::string& file : files.regular) family.regular.push_back(Open(file));
    for (const std::string& file : files.bold) family.bold.push_back(Open(file));
    mFamilies[alias] = std::move(family);
}

const std::vector<FontFace*>& Fonts::Faces(const std::string& alias, bool bold) {
    auto found = mFamilies.find(alias);
    if (found == mFamilies.end()) found = mFamilies.find(mDefault);
    if (found == mFamilies.end() || found->second.regular.empty()) throw std::runtime_error("there is no font");
    return bold && !found->second.bold.empty() ? found->second.bold : found->second.regular;
}

FontFace& Fonts::FaceFor(char32_t character, const std::vector<FontFace*>& faces) {
    for (FontFace* face : faces)
        if (face->Has(character)) return *face;
    return *faces.front();  // no face contains the character: the first one draws its symbol for missing characters
}

size_t Fonts::GlyphKeyHash::operator()(const GlyphKey& key) const {
    const uint64_t numbers =
        uint64_t{key.glyph} << 32 ^ uint64_t { key.outline } << 48 ^ uint64_t { key.size } << 8 ^ key.shift;
    // Keys with equal hashes are still told apart by operator==.
    return std::hash<const void*>()(key.face) * 31 + std::hash<uint64_t>()(numbers * 0x9E3779B97F4A7C15u);
}

const Glyph& Fonts::FindGlyph(const FontFace& face, uint32_t glyph, float size, float shift, float outline) {
    const GlyphKey key{&face, glyph, To64ths(size), To64ths(shift), To64ths(outline)};
    const auto found = mGlyphs.find(key);
    if (found != mGlyphs.end()) return found->second;
    // Checked only when a glyph must be drawn. Clearing ends the references returned earlier, so
    // callers must not keep them across calls.
    if (ImageAtlas::Instance().PageCount() > kMostPages) {
        ImageAtlas::Instance().Clear();
        mGlyphs.clear();
    }
    const GlyphPicture picture = face.Draw(glyph, size, shift, outline);
    Glyph result{{}, picture.left, picture.top};
    // A glyph without pixels is cached too, so a space is not drawn again.
    if (!picture.coverage.empty()) result.part = ToAtlas(picture);
    return mGlyphs.emplace(key, std::move(result)).first->second;
}
