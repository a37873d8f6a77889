// One face of a font file: what glyphs it has, how they follow each other, and what they look like.
#pragma once

#include <hb.h>

#include <memory>
#include <string>

#include "engine/draw/image.h"

struct FT_FaceRec_;

struct GlyphPicture {
    int left = 0, top = 0;  // pixels from the origin on the baseline to the picture's top left corner, y up
    int width = 0, height = 0;
    std::vector<uint8_t> coverage;  // a byte a pixel
};

class FontFace {
public:
    // "file" or, for a face of a collection, "file#2". Throws std::runtime_error.
    explicit FontFace(const std::string& file);
    ~FontFace();
    FontFace(const FontFace&) = delete;
    FontFace& operator=(const FontFace&) = delete;

    bool Has(char32_t character) const;
    hb_font_t* Shaping() const { return mShaping; }  // in units of kUnits an em
    float CapHeight() const { return mCapHeight; }   // for size 1

    // For letters of this size in pixels; shift moves them right by a part of a pixel; outline thickens them all round.
    GlyphPicture Draw(uint32_t glyph, float size, float shift, float outline) const;

    static constexpr int kUnits = 1 << 14;

private:
    FT_FaceRec_* mFace = nullptr;
    hb_font_t* mShaping = nullptr;
    float mCapHeight = 0.7f;
};
