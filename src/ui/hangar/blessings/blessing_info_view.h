// The effect and levels of one blessing for a ship.
#pragma once

#include "ui/framework/ui_view.h"

namespace lobby {
class UI_BlessingInfo;
}

class ShipItemData;
struct ship_blessing_info_raw;

class UIShipBlessingInfoView : public ViewOf<lobby::UI_BlessingInfo> {
public:
    enum class UIType {
        Auto,     // shows a button to select the blessing, if the ship can have it
        Preview,  // shows no button
        JumpToBlessing,
    };
    using Ship = std::shared_ptr<ShipItemData>;

    void SetData(const Ship& ship, UIType uiType);  // shows the ship's own blessing, if any
    void SetData(const Ship& ship, const ship_blessing_info_raw& blessing, UIType uiType);
    void Reset();

    Callback<void()> OnSkillSelectConfirm;

private:
    void Init() override;
    void SetDetails();
    void SetButton(UIType uiType);
    void OnConfirmButtonClicked();

    Ship mCurrentShip;
    const ship_blessing_info_raw* mSelectedBlessingInfoRaw = nullptr;
    bool mNeedConfirm = false;
};
