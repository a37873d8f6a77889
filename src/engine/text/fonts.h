// The fonts by alias, each with others that stand in for the characters it lacks, and the glyphs drawn so far.
#pragma once

#include <map>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/singleton.h"
#include "engine/draw/draw_list.h"
#include "engine/text/font_face.h"

struct FontFiles {
    std::vector<std::string> regular;  // in order: the first that has a character draws it
    std::vector<std::string> bold;     // empty: bold text looks like the rest
};

struct Glyph {
    ImagePart part;         // without an image when there is nothing to see, as for a space
    int left = 0, top = 0;  // as of a GlyphPicture
};

class Fonts : public Singleton<Fonts> {
public:
    Fonts();  // knows "default" and "title", until the languages have theirs

    // Texts that are laid out from now on use it. Throws std::runtime_error when a file is missing.
    void Set(const std::string& alias, const FontFiles& files);
    void SetDefault(const std::string& alias) { mDefault = alias; }

    // An unknown alias stands for the default font.
    const std::vector<FontFace*>& Faces(const std::string& alias, bool bold);
    static FontFace& FaceFor(char32_t character, const std::vector<FontFace*>& faces);

    const Glyph& FindGlyph(const FontFace& face, uint32_t glyph, float size, float shift, float outline);

private:
    struct Family {
        std::vector<FontFace*> regular, bold;
    };
    struct GlyphKey {
        const FontFace* face;
        uint32_t glyph;
        uint16_t size, shift, outline;  // in 64ths of a pixel
        bool operator==(const GlyphKey&) const = default;
    };
    struct GlyphKeyHash {
        size_t operator()(const GlyphKey& key) const;
    };

    FontFace* Open(const std::string& file);

    std::string mDefault = "default";
    std::map<std::string, std::unique_ptr<FontFace>> mFaces;  // by file
    std::map<std::string, Family> mFamilies;                  // by alias
    std::unordered_map<GlyphKey, Glyph, GlyphKeyHash> mGlyphs;
};
