// Has the player choose a language for himself to look for, or for his fleet.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_SelectFleetLanguage_Panel_Transition;
}
namespace ui {
class List;
}

// A row for each language that is offered, the player's own first. A language is known by its index in the table.
void FillLanguages(ui::List& list, int selectedIndex);
int SelectedLanguage(const ui::List& list);  // 0 when none is

class UIFleetLanguageSelectWindow : public WindowOf<lobby::UI_SelectFleetLanguage_Panel_Transition> {
public:
    void SetSelectLang(int index);
    Callback<void(int index)> OnConfirm;

private:
    void Init() override;
};
