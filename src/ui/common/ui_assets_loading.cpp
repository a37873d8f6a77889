/*
 * Draws one line of text near the bottom of the stage in the player's language and adds moving
 * dots to it until a failure is reported. The label exists only between OnEnable and OnDisable.
 */
#include "ui/common/ui_assets_loading.h"

#include "base/clock.h"
#include "base/gathered.h"
#include "engine/preferences.h"
#include "engine/scene/prefab.h"
#include "engine/ui/stage.h"

void UIAssetsLoading::OnEnable() {
    mLabel = ui::Make<ui::Text>();
    mLabel->SetFontSize(36);
    mLabel->SetColor({1, 1, 1, 1});
    ui::Stage::Instance().Root().AddChild(mLabel);
    ShowLine(LangTexts);
}

void UIAssetsLoading::OnDisable() {
    if (mLabel) mLabel->Dispose();
}

void UIAssetsLoading::ShowLine(const std::vector<LangText>& texts) {
    const int language = Preferences::Instance().GetInt("LOC_LANGUAGE", 1);
    // Without an entry for the language, the previous text stays.
    for (const LangText& text : texts)
        if (text.Lang == language) mLoadingLocText = text.Text;
    mLabel->SetText(mLoadingLocText);
    const Vector2 screen = ui::Stage::Instance().Root().Size();
    mLabel->SetPosition((screen.x - mLabel->Size().x) / 2, screen.y - 90);
}

void UIAssetsLoading::ShowFailure() {
    UIAssetsLoading* loading = Instance();
    if (!loading) return;
    // Must come before ShowLine: activating the object runs OnEnable, which creates the label and
    // writes the normal text.
    loading->Show();
    loading->ShowLine(loading->FailureTexts);
    loading->mHasFailed = true;
}

void UIAssetsLoading::Update() {
    // Cycles through zero to three dots: a clock reading of 7.9 gives three, 8.0 gives none.
    const auto dots = static_cast<size_t>(Clock::Instance().real.Now()) % 4;
    if (!mHasFailed) mLabel->SetText(mLoadingLocText + std::string(dots, '.'));
}

GATHERED(TextTypes& types) { types.AddComponent<UIAssetsLoading>("UIAssetsLoading"); }
