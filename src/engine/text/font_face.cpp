/*
 * Opens a font file twice, with HarfBuzz for shaping and with FreeType for drawing, and keeps both
 * handles until the destructor. Both use the same face index, so a glyph number that comes out of
 * shaping can be passed to Draw. Draw takes the glyph's outline, thickens it on request and
 * renders it to opacity bytes; if loading or rendering fails, the picture stays empty.
 */
#include "engine/text/font_face.h"

#include <fmt/core.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include FT_TRUETYPE_TABLES_H

#include <cmath>
#include <stdexcept>

namespace {

// Shared by all faces until the program ends.
FT_Library Library() {
    // If the start fails, the exception leaves the static unset, and the next call tries again.
    static const std::unique_ptr<FT_LibraryRec_, decltype(&FT_Done_FreeType)> library(
        [] {
            FT_Library made = nullptr;
            if (FT_Init_FreeType(&made)) throw std::runtime_error("FreeType does not start");
            return made;
        }(),
        FT_Done_FreeType);
    return library.get();
}

struct OutlineGlyph {
    FT_Glyph glyph = nullptr;
    ~OutlineGlyph() { FT_Done_Glyph(glyph); }
};

}  // namespace

FontFace::FontFace(const std::string& file) {
    const size_t hash = file.rfind('#');
    const std::string path = file.substr(0, hash);
    const int index = hash == std::string::npos ? 0 : std::atoi(file.c_str() + hash + 1);
    if (FT_New_Face(Library(), path.c_str(), index, &mFace) || !FT_IS_SCALABLE(mFace)) {
        // The destructor does not run when the constructor throws, so the face is released here.
        FT_Done_Face(mFace);
        throw std::runtime_error(fmt::format(
            "cannot read the font {}; ./setup installs the packages fonts-noto-core and fonts-noto-cjk", file));
    }
    hb_blob_t* blob = hb_blob_create_from_file(path.c_str());
    hb_face_t* face = hb_face_create(blob, index);
    mShaping = hb_font_create(face);
    hb_font_set_scale(mShaping, kUnits, kUnits);
    // The font holds the face and the face holds the blob, so this gives up only our own
    // references.
    hb_face_destroy(face);
    hb_blob_destroy(blob);
    // The capital height exists from version 2 of this table; 714 of 1000 units gives 0.714.
    // Otherwise the default stays.
    const auto* os2 = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(mFace, FT_SFNT_OS2));
    if (os2 && os2->version >= 2 && os2->sCapHeight > 0)
        mCapHeight = static_cast<float>(os2->sCapHeight) / static_cast<float>(mFace->units_per_EM);
}

FontFace::~FontFace() {
    hb_font_destroy(mShaping);
    FT_Done_Face(mFace);
}

bool FontFace::Has(char32_t character) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(mShaping, character, &glyph);
}

GlyphPicture FontFace::Draw(uint32_t glyph, float size, float shift, float outline) const {
    // Returned empty on failure. FreeType counts in 1/64 pixel, so size 16 is passed as 1024.
    GlyphPicture picture;
    // Light hinting sharpens horizontal strokes without changing the widths, on which the layout depends.
    if (FT_Set_Char_Size(mFace, 0, std::lrint(size * 64), 72, 72) ||
        FT_Load_Glyph(mFace, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) ||
        mFace->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
        return picture;
    FT_Outline_Translate(&mFace->glyph->outline, std::lrint(shift * 64), 0);
    OutlineGlyph drawn;
    if (FT_Get_Glyph(mFace->glyph, &drawn.glyph)) return picture;
    if (outline > 0) {
        FT_Stroker stroker = nullptr;
        if (FT_Stroker_New(Library(), &stroker)) return picture;
        FT_Stroker_Set(stroker, std::lrint(outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Keeps the outer border only, which when filled covers the letter and a rim around it.
        // The last argument frees the glyph that is replaced.
        FT_Glyph_StrokeBorder(&drawn.glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    if (FT_Glyph_To_Bitmap(&drawn.glyph, FT_RENDER_MODE_NORMAL, nullptr, true)) return picture;
    const auto* bitmap = reinterpret_cast<FT_BitmapGlyph>(drawn.glyph);
    picture.left = bitmap->left;
    picture.top = bitmap->top;
    picture.width = static_cast<int>(bitmap->bitmap.width);
    picture.height = static_cast<int>(bitmap->bitmap.rows);
    picture.coverage.reserve(static_cast<size_t>(picture.width) * picture.height);
    for (int row = 0; row < picture.height; ++row) {
        // Rows may be padded, so the step is the pitch, but only the visible width is copied.
        const uint8_t* start = bitmap->bitmap.buffer + static_cast<ptrdiff_t>(row) * bitmap->bitmap.pitch;
        picture.coverage.insert(picture.coverage.end(), start, start + picture.width);
    }
    return picture;
}
