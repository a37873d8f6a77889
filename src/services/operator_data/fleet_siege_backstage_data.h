// The downloaded rewards of the fleet siege.
#pragma once

#include <memory>
#include <vector>

#include "config/fleet_pvp_point_reward_raw.h"
#include "config/fleet_pvp_task_reward_raw.h"
#include "protocol/operator_data/language_and_device_config.pb.h"
#include "services/operator_data/backstage_data.h"

// Keeps the point rewards as configuration rows of its own, separate from the downloaded message.
// The rows are filled by OnDataLoaded, and the getters only read them.
class FleetSiegePointBackstageData : public BackstageData<protocol::FleetPvpPointRewardList> {
public:
    std::string VersionJsonKey() const override { return "fleet_siege_point_ver"; }
    // The row still belongs to this object and lasts until the next load, which also discards any
    // change that a caller makes to it.
    fleet_pvp_point_reward_raw* GetConfig(int id) const;  // null if there is none
    const std::vector<std::unique_ptr<fleet_pvp_point_reward_raw>>& GetOriginalConfigList() const { return mList; }

protected:
    // The version is part of the name, so each version has its own file: "12" gives
    // "fleet_siege_point_12.data".
    std::string GetDataFileName(const std::string& version) const override {
        return "fleet_siege_point_" + version + ".data";
    }
    void OnDataLoaded() override;

private:
    std::vector<std::unique_ptr<fleet_pvp_point_reward_raw>> mList;
};

// Does the same for the task rewards, but without a lookup by id, so callers go through the list,
// which has the downloaded order.
class FleetSiegeTaskBackstageData : public BackstageData<protocol::FleetPvpTaskRewardList> {
public:
    std::string VersionJsonKey() const override { return "fleet_siege_task_ver"; }
    const std::vector<std::unique_ptr<fleet_pvp_task_reward_raw>>& GetOriginalConfigList() const { return mList; }

protected:
    std::string GetDataFileName(const std::string& version) const override {
        return "fleet_siege_task_" + version + ".data";
    }
    void OnDataLoaded() override;

private:
    std::vector<std::unique_ptr<fleet_pvp_task_reward_raw>> mList;
};
