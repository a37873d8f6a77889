// The texts over the presentation of a new ship, and the skip button.
#pragma once

#include "ui/framework/ui_window.h"

class ShipItemData;

namespace lobby {
class UI_ShipReceived_Main;
}

class UIShipReceivedWindow : public WindowOf<lobby::UI_ShipReceived_Main> {
public:
    void SetShip(const ShipItemData& ship, Callback<void()> skipAllAnimation);
    void SetSelectedPage(const std::string& name);
    bool IsExistSelectedPage(const std::string& name) const;
    void LoadScene();

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnSkipButtonClick(ui::EventContext& context);

    Callback<void()> mShipAllAnimation;  // called by the skip button
};
