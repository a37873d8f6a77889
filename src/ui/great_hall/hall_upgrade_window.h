// Pays for the next level of a line of the Great Hall: a button for each way that the player has.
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
    void SetUpgradeItemData(const HallUpgradeItemData& upgradeItemData);  // looks into the bag only now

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
