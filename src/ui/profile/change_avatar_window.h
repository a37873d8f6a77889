// The player chooses his avatar and its frame, and sees them together before he decides.
#pragma once

#include "ui/framework/ui_window.h"

class ChoiceAvatarViewProxy;

namespace lobby {
class UI_Button_Avatar;
class UI_ChangeAvatar_Main;
class UI_ChangeAvatar_Main_Transition;
}  // namespace lobby
namespace ui {
class List;
}

class UIChangeAvatarWindow : public WindowOf<lobby::UI_ChangeAvatar_Main_Transition> {
    lobby::UI_ChangeAvatar_Main& Main() const;
    void Init() override;
    void OnShow() override;

    void OnUpdateAvatarItemList();
    void AddButton(ui::List& list, int index);
    void MarkButtons();
    void SelectTab(bool frames);
    void Choose(int index);
    void ShowChosen();
    void OnUseButtonClick();

    ChoiceAvatarViewProxy* mProxy = nullptr;
    std::vector<lobby::UI_Button_Avatar*> mButtons;  // for each of the proxy's items
    int mChosen = -1;
};
