// Finds, measures and draws the glyphs of one face of a font file.
#pragma once

#include <hb.h>

#include <memory>
#include <string>

#include "engine/draw/image.h"

struct FT_FaceRec_;

struct GlyphPicture {
    int left = 0, top = 0;  // pixels from the origin on the baseline to the image's top left corner, y up
    int width = 0, height = 0;
    std::vector<uint8_t> coverage;  // opacity, one byte per pixel
};

class FontFace {
public:
    // "path#2" opens the face with index 2 of a font collection. Throws std::runtime_error if the file is unreadable.
    explicit FontFace(const std::string& file);
    ~FontFace();
    FontFace(const FontFace&) = delete;
    FontFace& operator=(const FontFace&) = delete;

    bool Has(char32_t character) const;
    hb_font_t* Shaping() const { return mShaping; }  // for text shaping, with kUnits units per em
    float CapHeight() const { return mCapHeight; }   // at font size 1

    // The size is in pixels; shift moves the glyph right by a fraction of a pixel; outline thickens it on all sides.
    GlyphPicture Draw(uint32_t glyph, float size, float shift, float outline) const;

    static constexpr int kUnits = 1 << 14;

private:
    FT_FaceRec_* mFace = nullptr;
    hb_font_t* mShaping = nullptr;
    float mCapHeight = 0.7f;
};
