// The text at the bottom of the screen while the game starts.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/mono_singleton.h"
#include "engine/ui/text.h"

struct LangText {
    int Lang = 0;  // a value of E_LANGUAGE
    std::string Text;
    FIELDS(Lang, Text)
};

class UIAssetsLoading : public MonoSingleton<UIAssetsLoading> {
public:
    std::vector<LangText> LangTexts;
    std::vector<LangText> FailureTexts;
    FIELDS(LangTexts, FailureTexts)

    void Show() { Owner().SetActive(true); }
    void Hide() { Owner().SetActive(false); }
    static void ShowFailure();

    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    void InitOnAwake() override { Owner().KeepOnLoad(); }
    void ShowLine(const std::vector<LangText>& texts);

    std::string mLoadingLocText;
    bool mHasFailed = false;
    Ref<ui::Text> mLabel;
};
