// Base class for the lobby buttons of features that must be unlocked.
#pragma once

#include "ui/common/unlock_button_controller.h"

// Passes a click on the button on to OnButtonClick only while the unlock controller reports the
// function as unlocked, and gives ShowUnlocked to that controller as its custom refresh.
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
    virtual void ShowUnlocked() { mUIButton->SetVisible(true); }

    // Declared before mUnlockButtonController so that it is already set if the refresh callback
    // runs while that controller is being constructed.
    Ref<ui::Component> mUIButton;
    UnlockButtonController mUnlockButtonController;

private:
    void OnCheckSystemUnlockButtonClick() {
        if (mUnlockButtonController.IsUnlock()) OnButtonClick();
    }
};
