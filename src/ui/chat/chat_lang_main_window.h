// Selects the language of the public channel.
#pragma once

#include "ui/framework/ui_window.h"

namespace common {
class UI_Language_Channel_Main_Transition;
}

class UIChatLangMainWindow : public WindowOf<common::UI_Language_Channel_Main_Transition> {
public:
    Callback<void(int language)> OnChangeLang;  // passes a language_raw::language_id

private:
    void Init() override;
    void OnShow() override;
    void OnConfirmClick();

    std::vector<int> mLanguageOfRow;
};
