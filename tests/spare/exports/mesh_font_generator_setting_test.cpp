/*
 * Loads a settings asset from text and checks how its language field is read: from a number, from
 * the name ALL, or when left out.
 */
#include "spare/exports/mesh_font_generator_setting.h"

#include <gtest/gtest.h>

#include "engine/asset_types.h"
#include "engine/text_source.h"

TEST(MeshFontGeneratorSetting, LanguagesAreReadAsASumOfFlags) {
    AddAssetTypes();
    const auto source = std::make_shared<TextSource>();
    Assets::Instance().Open(source);
    // The asset refers to a .txt file, so a loader for that ending is registered before the asset
    // is loaded.
    Assets::Instance().AddLoader(".txt", LoadBytesAsset);
    source->files["kana.txt"] = "あい";
    source->files["fonts.asset"] = R"(MeshFontGeneratorSetting {
        OutputFolder = "Fonts", FontGenConfigs = [ { Languages = 18, CharacterSets = [ "kana.txt" ] }, { Languages = ALL }, { } ]
    })";
    const auto setting = Assets::Instance().Load<MeshFontGeneratorSetting>("fonts.asset");
    ASSERT_EQ(setting->FontGenConfigs.size(), 3u);
    // 18 is 16 + 2, so the number has to be split into two flags.
    EXPECT_EQ(static_cast<int>(setting->FontGenConfigs[0].Languages),
              static_cast<int>(EFontLanguage::CHS) + static_cast<int>(EFontLanguage::JA));
    EXPECT_EQ(setting->FontGenConfigs[0].CharacterSets[0]->bytes, "あい");
    // The lowest eleven bits are set: 2^11 - 1 = 2047.
    EXPECT_EQ(static_cast<int>(setting->FontGenConfigs[1].Languages), 2047);
    EXPECT_EQ(setting->FontGenConfigs[2].Languages, EFontLanguage::EN);
    DestroySingletons();
}
