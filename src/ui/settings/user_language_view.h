// The profile's page of the game's language. With another one the player is logged in anew.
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
