// The base of what drives a lobby button that belongs to a locked feature: its clicks come only once that is open.
#pragma once

#include "ui/common/unlock_button_controller.h"

class LobbyButtonControllerBase : public Tracked {
public:
    LobbyButtonControllerBase(protocol::SystemFunctionType functionType, ui::Component* button)
        : mUIButton(button),
          mUnlockButtonController(functionType, button,
                                  {.customRefreshButtonState = Guard(this, [this] { ShowUnlocked(); })}) {
        button->onClick.Add(this, &LobbyButtonControllerBase::OnCheckSystemUnlockButtonClick);
    }
    virtual ~LobbyButtonControllerBase() = default;

    virtual void OnLobbyWindowShow() {}
    virtual void OnLobbyWindowHide() {}

protected:
    virtual void OnButtonClick() {}
    virtual void ShowUnlocked() { mUIButton->SetVisible(true); }  // a button that was hidden

    Ref<ui::Component> mUIButton;
    UnlockButtonController mUnlockButtonController;

private:
    void OnCheckSystemUnlockButtonClick() {
        if (mUnlockButtonController.IsUnlock()) OnButtonClick();
    }
};
