// Loads the members of a fleet, the player's own or another, and keeps the list up to date while it is shown.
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
        int C1Index = 0;        // pages of the row
        int OnlineC1Index = 0;  // there, away for up to a day, for up to three, for longer
        std::string OnlineText, PowerText;
        bool IsPlayer = false, IsPlayerChecked = false;  // today
    };
    using Row = std::shared_ptr<FleetMemberItemModel>;

    std::optional<protocol::FleetInfo> FleetInfo;
    std::vector<Row> MemberList;  // the player first, then who was there last
    Row CurrentPlayerMember;      // null until he is found in a list
};

class FleetMemberPageProxy : public ViewProxy {
public:
    using ViewProxy::ViewProxy;
    using Row = FleetMemberPageModel::Row;

    Event<> OnUpdateMemberList;

    bool IsInFleet() const { return mIsInFleet; }  // it is the player's own
    const protocol::FleetInfo& FleetInfo() const { return *mModel.FleetInfo; }
    const std::vector<Row>& MemberList() const { return mModel.MemberList; }
    const Row& CurrentPlayerMember() const { return mModel.CurrentPlayerMember; }

    void SetFleet(const protocol::FleetInfo& fleet);               // loads if need be
    void NeedRefreshMemberList() { mNeedReSendMemberReq = true; }  // with the next SetFleet
    Task<> PlayerCheck();                                          // checks in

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
