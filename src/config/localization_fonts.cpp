// Loads the fonts of the current language.
#include "base/log.h"
#include "config/localization_manager.h"
#include "engine/text/fonts.h"
#include "engine/ui/texts.h"
#include "framework/assets/asset_load_kit.h"
#include "framework/text/fonts_config.h"

namespace {

void Append(std::vector<std::string>& files, const std::vector<std::string>& more) {
    files.insert(files.end(), more.begin(), more.end());
}

Task<> LoadFont(UIFont font, int language) {
    const LanguageFont* entry = font.GetLanguageFont(language);
    if (!entry) {
        LogError("FontConfig {} does not support language {}!", font.name, language);
        co_return;
    }
    std::vector<FallbackLanguageFont> parts{{font.name, entry->GetFontAssetPath()}};
    parts.insert(parts.end(), entry->FallbackFonts.begin(), entry->FallbackFonts.end());

    AssetLoadKit kit;
    FontFiles files;
    for (const FallbackLanguageFont& part : parts) {
        const auto* asset =
            co_await WaitFor<FontAsset*>([&](auto done) { kit.LoadAsync<FontAsset>(part.MeshFontAssetPath, done); });
        if (!asset) {
            LogError("FontConfig {} does not support language {}!", part.Name, language);
            continue;
        }
        Append(files.regular, asset->regular);
        Append(files.bold, asset->bold);
    }
    if (!files.regular.empty()) RunAndLogErrors([&] { Fonts::Instance().Set(font.name, files); });
}

}  // namespace

Task<> LocalizationManager::InitFont() {
    AssetLoadKit kit;
    const auto* config = co_await WaitFor<UIFontsConfigAssets*>(
        [&](auto done) { kit.LoadAsync<UIFontsConfigAssets>("Assets/InnerResources/Fonts/FontsConfig.asset", done); });
    if (!config) {
        LogError("FontsConfig.asset load failed!!!");
        co_return;
    }
    if (config->DefaultFontForAll.name.empty()) {
        LogError("FontsConfig.asset does not set default font!!!");
        co_return;
    }
    co_await LoadFont(config->DefaultFontForAll, -1);
    Fonts::Instance().SetDefault(config->DefaultFontForAll.name);
    for (const UIFont& font : config->Fonts) co_await LoadFont(font, static_cast<int>(CurrentLanguage));
    ui::Texts::Instance().onLanguageChanged.Raise();
}
