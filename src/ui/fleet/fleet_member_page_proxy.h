// Loads the members of the player's or another fleet, and updates the list while it is visible.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"
#include "protocol/fleet/fleet_activity_data.pb.h"
#include "ui/framework/while_shown.h"

namespace protocol {
class LoadFleetMemberAckMsg;
}

struct PlayerCardInfoData;

struct FleetMemberPageModel {
    struct FleetMemberItemModel {
        std::shared_ptr<PlayerCardInfoData> PlayerCardInfo;
        protocol::FleetMemberInfo MemberInfo;
        protocol::FleetMemberActivity MemberActivityInfo;
        int C1Index = 0;        // page of the row's controller c1
        int OnlineC1Index = 0;  // online, or offline for up to 1 day, up to 3 days, longer
        std::string OnlineText, PowerText;
        bool IsPlayer = false, IsPlayerChecked = false;  // IsPlayerChecked: the player has checked in today
    };
    using Row = std::shared_ptr<FleetMemberItemModel>;

    std::optional<protocol::FleetInfo> FleetInfo;
    std::vector<Row> MemberList;  // the player first, then the most recently online
    Row CurrentPlayerMember;      // null until a list contains the player
};

class FleetMemberPageProxy : public ViewProxy {
public:
    using ViewProxy::ViewProxy;
    using Row = FleetMemberPageModel::Row;

    Event<> OnUpdateMemberList;

    bool IsInFleet() const { return mIsInFleet; }  // whether it is the player's own fleet
    const protocol::FleetInfo& FleetInfo() const { return *mModel.FleetInfo; }
    const std::vector<Row>& MemberList() const { return mModel.MemberList; }
    const Row& CurrentPlayerMember() const { return mModel.CurrentPlayerMember; }

    void SetFleet(const protocol::FleetInfo& fleet);               // loads the members if necessary
    void NeedRefreshMemberList() { mNeedReSendMemberReq = true; }  // reloads the list on the next SetFleet
    Task<> PlayerCheck();                                          // sends the player's check-in

private:
    void RegisterMessageOnShow() override;
    Task<> RefreshMembers();
    void Reload();
    void TakeMembers(const protocol::LoadFleetMemberAckMsg& answer);
    void RedrawPlayer();
    void SetItemModel(FleetMemberPageModel::FleetMemberItemModel& row) const;

    FleetMemberPageModel mModel;
    bool mIsInFleet = false, mNeedReSendMemberReq = true, mIsLoading = false;
};
