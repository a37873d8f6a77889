// Chooses the language whose public channel the player reads.
#pragma once

#include "ui/framework/ui_window.h"

namespace common {
class UI_Language_Channel_Main_Transition;
}

class UIChatLangMainWindow : public WindowOf<common::UI_Language_Channel_Main_Transition> {
public:
    Callback<void(int language)> OnChangeLang;  // as devices number it; called once

private:
    void Init() override;
    void OnShow() override;
    void OnConfirmClick();

    std::vector<int> mLanguageOfRow;
};
