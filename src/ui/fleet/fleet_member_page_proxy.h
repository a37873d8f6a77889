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
        // Page of the controller c1: 0 own fleet, 1 other fleet, 4 own fleet before the player's check-in.
        int C1Index = 0;
        int OnlineC1Index = 0;  // 0: online; offline for 1: up to 1 day, 2: up to 3 days, 3: longer
        std::string OnlineText, PowerText;
        bool IsPlayer = false, IsPlayerChecked = false;  // IsPlayerChecked: the player has checked in today
    };
    using Row = std::shared_ptr<FleetMemberItemModel>;

    std::optional<protocol::FleetInfo> FleetInfo;
    std::vector<Row> MemberList;  // the player first, then the most recently online
    Row CurrentPlayerMember;      // null if the list does not contain the player
};

class FleetMemberPageProxy : public ViewProxy {
public:
    using ViewProxy::ViewProxy;
    using Row = FleetMemberPageModel::Row;

    Event<> OnUpdateMemberList;

    bool IsInFleet() const { return mIsInFleet; }  // whether the player belongs to this fleet
    const protocol::FleetInfo& FleetInfo() const { return *mModel.FleetInfo; }
    const std::vector<Row>& MemberList() const { return mModel.MemberList; }
    const Row& CurrentPlayerMember() const { return mModel.CurrentPlayerMember; }

    void SetFleet(const protocol::FleetInfo& fleet);               // loads the members if necessary
    void NeedRefreshMemberList() { mNeedReSendMemberReq = true; }  // reloads the list on the next SetFleet
    Task<> PlayerCheck();                                          // checks in for today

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
