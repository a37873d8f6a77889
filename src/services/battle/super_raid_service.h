// During a super raid, the player can repeat won levels for a multiple of the cost and the loot.
#pragma once

#include <functional>
#include <map>

#include "services/activities/activity_service.h"

namespace protocol {
class SpecialActionLvStatisticsInfo;
}

class SuperRaidService : public LobbySessionService {
public:
    using Activity = ActivityService::SuperRaid;

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    void InitCurrentSuperRaidActivity(protocol::ActivitySuperRaidSubType subType, uint32_t levelInfoId);
    void ResetCurrentSuperRaidActivity() { mCurrentSuperRaidModel = nullptr; }
    // Returns the valid super raid that ends first. isWanted selects super raids by their level_info_id; null accepts
    // all.
    static Activity GetOneSuperRaidActivity(protocol::ActivitySuperRaidSubType subType,
                                            const std::function<bool(int levelInfoId)>& isWanted = {});

    // --- The current activity
    Activity GetCurrentActivity() const;
    bool IsSuperRaidActivityOpen() const { return EndLeftTime() > 0; }
    uint32_t ActivityId() const;
    int64_t EndLeftTime() const;
    uint32_t Rate() const;
    bool Selection() const { return mCurrentSuperRaidModel && mCurrentSuperRaidModel->CurrentSelection; }
    void SetSelected(bool isSelected);  // stored on the device
    std::string SuperRaidSelectionKey() const;

    // level: the player's record of the level, or null if they have not played it.
    bool CheckIfActualUseSuperRaid(const protocol::SpecialActionLvStatisticsInfo* level) const;
    uint32_t GetActualRate(const protocol::SpecialActionLvStatisticsInfo* level) const;

private:
    struct SuperRaidModel {
        ActivityService::Config<protocol::SuperRaidActivityConfig> ActivityConfig;
        bool CurrentSelection = false;
    };

    uint64_t mPlayerId = 0;
    SuperRaidModel* mCurrentSuperRaidModel = nullptr;
    std::map<std::pair<uint32_t, uint32_t>, SuperRaidModel> mSuperRaidModels;  // by type and level_info_id
};
