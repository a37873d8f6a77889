// Buys the next level of an upgrade in the Great Hall, with a button for each way to pay.
#pragma once

#include "base/task.h"
#include "rules/medals.h"
#include "ui/framework/ui_window.h"
#include "ui/great_hall/hall_upgrade_item_data.h"

namespace common {
class UI_Button_ValueAndIcon;
}
namespace lobby {
class UI_GreatHall_Upgrade_Main_Transition;
}

class UIGreatHallUpgradeWindow : public WindowOf<lobby::UI_GreatHall_Upgrade_Main_Transition> {
public:
    void SetUpgradeItemData(const HallUpgradeItemData& upgradeItemData);

private:
    void Init() override;

    common::UI_Button_ValueAndIcon& ButtonOf(int medal) const;
    void SetUpgradeInfo();
    void SetButtonsState();
    void ShowMixButton(const MedalMix& mix);
    void OnMedalButtonClick(int medal);
    void OnMixButtonClick();
    Task<> SendUpgrade(Medals payment);
    void ShowNotEnough(int medal);

    HallUpgradeItemData mUpgradeItemData;
    HallPurchase mPurchase;
    WaysToPay mWays;
};
