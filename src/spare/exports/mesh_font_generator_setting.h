// Settings for a generator of font atlases, which the game itself does not use.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/assets/bundle_file.h"
#include "framework/text/fonts_config.h"

// The asset saves several languages as the sum of their numbers.
ENUM(EFontLanguage, None = 0, EN = 1, CHS = 2, CHT = 4, DE = 8, JA = 16, KO = 32, FR = 64, IT = 128, ES = 256, RU = 512,
     PT = 1024, ALL = 2047)

struct MeshFontGenConfig {
    static constexpr int kSmoothDistanceField = 4165;  // the font rasteriser's number for this render mode

    EFontLanguage Languages = EFontLanguage::EN;
    std::vector<std::shared_ptr<BytesAsset>> CharacterSets;  // texts that contain the required characters
    bool AutoCalcAtlasSize = false;
    int PointSize = 0, Padding = 0;
    std::shared_ptr<FontAsset> SourceFontAsset;
    int AtlasSize = 0;
    int RenderMode = kSmoothDistanceField;
    FIELDS(Languages, CharacterSets, AutoCalcAtlasSize, PointSize, Padding, SourceFontAsset, AtlasSize, RenderMode)
};

struct MeshFontGeneratorSetting : DataAsset {
    std::string RelativePathToLocalizationExcelFolder, OutputFolder;
    std::vector<std::shared_ptr<BytesAsset>> CommonCharacterSets;
    std::vector<MeshFontGenConfig> FontGenConfigs;
    FIELDS(RelativePathToLocalizationExcelFolder, OutputFolder, CommonCharacterSets, FontGenConfigs)
};
