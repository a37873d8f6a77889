// The fonts by alias, and the glyphs drawn so far.
#pragma once

#include <map>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/singleton.h"
#include "engine/draw/draw_list.h"
#include "engine/text/font_face.h"

struct FontFiles {
    std::vector<std::string> regular;  // font files; each character comes from the first file that contains it
    std::vector<std::string> bold;     // empty: bold looks like regular
};

struct Glyph {
    ImagePart part;         // has no image if the glyph is invisible, such as a space
    int left = 0, top = 0;  // pixels from the origin on the baseline to the image's top left corner, y up
};

class Fonts : public Singleton<Fonts> {
public:
    Fonts();  // defines "default" and "title", until the language's fonts are set

    // Applies to texts laid out from now on. Throws if a file is missing.
    void Set(const std::string& alias, const FontFiles& files);
    void SetDefault(const std::string& alias) { mDefault = alias; }

    // Returns the default font for an unknown alias.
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
        uint16_t size, shift, outline;  // in 1/64 pixel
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
