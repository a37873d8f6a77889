// Selects the player's avatar and frame.
#pragma once

#include "ui/framework/ui_window.h"

class ChoiceAvatarViewProxy;
struct ChoiceAvatarItem;

namespace lobby {
class UI_Button_Avatar;
class UI_ChangeAvatar_Main;
class UI_ChangeAvatar_Main_Transition;
}  // namespace lobby
namespace ui {
class List;
}

// Avatars and frames share one set of lists and buttons. The paired handlers differ only in the
// flag they pass on, false for avatars and true for frames, so a change to MarkButtons or
// SelectTab affects both kinds.
class UIChangeAvatarWindow : public WindowOf<lobby::UI_ChangeAvatar_Main_Transition> {
    lobby::UI_ChangeAvatar_Main& Main() const;
    void Init() override;
    void OnShow() override;
    void OnRegisterProxyEvent(ChoiceAvatarViewProxy* proxy);

    // --- Lists
    void OnUpdateAvatarItemList(const std::vector<ChoiceAvatarItem>& items);
    void AddButton(ui::List& list, int index);
    void MarkButtons(bool frames);
    void OnAvatarChange() { MarkButtons(false); }
    void OnAvatarFrameChange() { MarkButtons(true); }
    void SelectTab(bool frames);
    void OnAvatarTabSelected() { SelectTab(false); }
    void OnFrameTabSelected() { SelectTab(true); }
    void OnAvatarItemButtonClick(int index);
    void OnAvatarFrameItemButtonClick(int index);

    // --- Selection
    void OnAvatarSelected(const ChoiceAvatarItem& item);
    void OnAvatarFrameSelected(const ChoiceAvatarItem& item);
    void ShowDetails(const ChoiceAvatarItem& item);
    void OnAvatarItemUpdate();
    void OnUseButtonClick();
    void OnUnequipButtonClick();

    ChoiceAvatarViewProxy* mProxy = nullptr;
    // These are plain pointers that own nothing, so an entry must not be used once its button is
    // gone.
    std::vector<lobby::UI_Button_Avatar*> mButtons;
    // Starts at -1, which is no valid index, so code that uses it to look up an item has to check
    // it first.
    int mChosen = -1;
};
