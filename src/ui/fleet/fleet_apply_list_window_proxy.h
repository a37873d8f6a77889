// The applications to the player's fleet.
#pragma once

#include <memory>
#include <vector>

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"
#include "protocol/fleet/fleet_applications_data.pb.h"
#include "ui/framework/while_shown.h"

struct PlayerCardInfoData;

struct FleetApplyListWindowModel {
    struct FleetApplyItemModel {
        // Null only while LoadApplications is matching cards. Items without a card are erased
        // before the list is published.
        std::shared_ptr<PlayerCardInfoData> PlayerCardInfo;
        protocol::FleetApplyRecord ApplyRecord;
    };

    protocol::FleetInfo FleetInfo;
    std::vector<FleetApplyItemModel> ApplyItemModels;
};

class FleetApplyListWindowProxy : public ViewProxy {
public:
    using ViewProxy::ViewProxy;
    using Item = FleetApplyListWindowModel::FleetApplyItemModel;

    // Raised with the whole list after a successful load and after a removal, so a listener can
    // redraw from the argument alone.
    Event<const std::vector<Item>&> OnApplyItemListUpdate;

    // Stores a copy, so later changes to the caller's fleet have no effect here.
    void SetFleet(const protocol::FleetInfo& fleet) { mModel.FleetInfo = fleet; }
    Task<bool> LoadApplications();
    static int64_t GetApplyLeftTime(const protocol::FleetApplyRecord& application);  // seconds; 0 if expired
    static bool IsApplyExpired(int64_t ts);
    // The item must have a player card, as those sent with OnApplyItemListUpdate do.
    Task<> HandleApplyInfo(Item item, bool agree);
    void SaveReadApplyRecord();

private:
    void RemoveItem(uint64_t playerId);

    FleetApplyListWindowModel mModel;
};
