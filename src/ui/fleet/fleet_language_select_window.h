// Selects the language of the player's fleet, or the language in which to search for fleets.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_SelectFleetLanguage_Panel_Transition;
}
namespace ui {
class List;
}

// Lists the player's own language first. selectedIndex is a language_raw::Index, not a position in the list.
void FillLanguages(ui::List& list, int selectedIndex);
int SelectedLanguage(const ui::List& list);  // 0 if none is selected

class UIFleetLanguageSelectWindow : public WindowOf<lobby::UI_SelectFleetLanguage_Panel_Transition> {
public:
    void SetSelectLang(int index);
    Callback<void(int index)> OnConfirm;

private:
    void Init() override;
};
