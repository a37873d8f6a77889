// The profile's page for the game's language. A change logs the player in again.
#pragma once

#include "ui/framework/ui_view.h"

namespace lobby {
class UI_Language_Main;
}

class UIUserLanguageView : public ViewOf<lobby::UI_Language_Main> {
    void Init() override;
    void OnShow() override { SelectCurrentLanguage(); }
    void SelectCurrentLanguage();
    void OnItemClick();
    void ChangeLanguage(int languageId);

    std::vector<int> mLanguageOfRow;
};
