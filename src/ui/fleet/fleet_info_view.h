// A fleet's details, achievements and messages.
#pragma once

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_FleetAchievement;
class UI_FleetInfo_Base;
class UI_Fleet_Info_Main;
}  // namespace lobby

class UIFleetInfoView : public ViewOf<lobby::UI_Fleet_Info_Main> {
public:
    void SetData(const protocol::FleetInfo& fleet);

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;

    void SetFleetBaseInfo(lobby::UI_FleetInfo_Base& card);
    Task<> SetLeader();
    void UpdateFleetDismissTime();
    void SetAchievements(lobby::UI_FleetAchievement& block);
    void SetFleetMessage();
    void ShowWords();

    void OnSettingButtonClick();
    Task<> OnOffersButtonClick();
    bool TryShowJoinOrApplyCheckMessageBox() const;  // if joining is impossible, tells the player why and returns true
    Task<> OnJoinButtonClick();
    Task<> OnApplyButtonClick();

    protocol::FleetInfo mFleetInfo;
    bool mIsPlayerFleet = false, mIsCommander = false;
};
