/*
 * Looks up a font's entry by language and strips extensions from asset paths.
 */
#include "framework/text/fonts_config.h"

#include <gtest/gtest.h>

#include "framework/assets/asset_paths.h"

TEST(FontsConfig, AnEntryForAllLanguagesHidesLaterOnes) {
    UIFont font;
    // Language 0 matches any language and the first match wins, so a search for 1 ends at the
    // second entry. With supportTextMesh off, that entry yields "plain".
    font.Fonts = {{.Language = 2, .MeshFontAssetPath = "mesh"},
                  {.Language = 0, .supportTextMesh = false, .MeshFontAssetPath = "mesh", .FontAssetPath = "plain"},
                  {.Language = 1}};
    EXPECT_EQ(font.GetLanguageFont(2)->GetFontAssetPath(), "mesh");
    EXPECT_EQ(font.GetLanguageFont(1)->GetFontAssetPath(), "plain");
    font.Fonts.resize(1);
    EXPECT_EQ(font.GetLanguageFont(-1), nullptr);
}

TEST(AssetPath, LosesOnlyItsExtension) {
    EXPECT_EQ(GetPathWithoutExt("Config/Ship/Boat.asset"), "Config/Ship/Boat");
    // The dot belongs to a folder, so nothing is cut off.
    EXPECT_EQ(GetPathWithoutExt("Config/Set.A/Boat"), "Config/Set.A/Boat");
    EXPECT_EQ(GetPathWithoutExt(""), "");
}
