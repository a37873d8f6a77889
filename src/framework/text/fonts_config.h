// Maps the UI's fonts to font files for each language.
#pragma once

#include <string>
#include <vector>

#include "base/names.h"
#include "engine/assets/asset.h"

// Font files of the device, in the order in which they are searched for a character.
struct FontAsset : DataAsset {
    std::vector<std::string> regular, bold;
    FIELDS(regular, bold)
};

struct FallbackLanguageFont {  // replaces characters that the main font lacks
    std::string Name, MeshFontAssetPath;
    FIELDS(Name, MeshFontAssetPath)
};

struct LanguageFont {
    int Language = 0;  // an E_LANGUAGE, or 0 for any language
    bool supportTextMesh = true;
    std::string MeshFontAssetPath, FontAssetPath;
    std::vector<FallbackLanguageFont> FallbackFonts;
    FIELDS(Language, supportTextMesh, MeshFontAssetPath, FontAssetPath, FallbackFonts)

    const std::string& GetFontAssetPath() const { return supportTextMesh ? MeshFontAssetPath : FontAssetPath; }
};

struct UIFont {
    std::string name;
    std::vector<LanguageFont> Fonts;
    FIELDS(name, Fonts)

    // Returns the first font for this language or for all languages, or null.
    const LanguageFont* GetLanguageFont(int language) const {
        for (const LanguageFont& font : Fonts)
            if (font.Language == language || font.Language == 0) return &font;
        return nullptr;
    }
};

struct UIFontsConfigAssets : DataAsset {
    UIFont DefaultFontForAll;
    std::vector<UIFont> Fonts;
    FIELDS(DefaultFontForAll, Fonts)
};
