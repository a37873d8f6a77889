// All about one blessing for one ship: what it would give her at her level, each of its levels, and a button.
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
        Auto,     // the button chooses it, if she can take it
        Preview,  // no button
        JumpToBlessing,
    };
    using Ship = std::shared_ptr<ShipItemData>;

    void SetData(const Ship& ship, UIType uiType);  // her own; nothing if she has none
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
