/*
 * Remembers for each activity whether the player has selected it, and works out the rate that a
 * level really gets. InitCurrentSuperRaidActivity picks the current model, and SetSelected and the
 * getters for the rate, id and time left work on that one. The login must come first, because the
 * player's id is part of the key under which the choice is stored.
 */
#include "services/battle/super_raid_service.h"

#include "engine/preferences.h"
#include "protocol/battle/special_action_battle_data.pb.h"
#include "protocol/operator_data/event_config.pb.h"
#include "protocol/player/login.pb.h"
#include "services/service_manager.h"

void SuperRaidService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    mPlayerId = answer.base_info().player_id();
}

void SuperRaidService::ClearOnLogout() {
    // Comes before the map is cleared, because the current model is an element of it.
    ResetCurrentSuperRaidActivity();
    mPlayerId = 0;
    mSuperRaidModels.clear();
}

void SuperRaidService::InitCurrentSuperRaidActivity(protocol::ActivitySuperRaidSubType subType, uint32_t levelInfoId) {
    if (const auto known = mSuperRaidModels.find({subType, levelInfoId}); known != mSuperRaidModels.end()) {
        // Made current before the check, which takes no argument. If the activity has closed, its
        // entry is erased, and the reset below must follow before the pointer is used again.
        mCurrentSuperRaidModel = &known->second;
        if (IsSuperRaidActivityOpen()) return;
        mSuperRaidModels.erase(known);
    }
    ResetCurrentSuperRaidActivity();
    const auto config = Service<ActivityService>().GetSpecialActionSuperRaidActivity(levelInfoId).config;
    if (!config) return;
    mCurrentSuperRaidModel = &(mSuperRaidModels[{config->type(), config->level_info_id()}] = {config});
    // Must follow the assignment above, because the key is built from the current model.
    mCurrentSuperRaidModel->CurrentSelection = Preferences::Instance().GetInt(SuperRaidSelectionKey()) != 0;
}

SuperRaidService::Activity SuperRaidService::GetOneSuperRaidActivity(
    protocol::ActivitySuperRaidSubType subType, const std::function<bool(int levelInfoId)>& isWanted) {
    auto valid = Service<ActivityService>().GetValidSuperRaidActivities(subType);
    std::erase_if(valid, [&](const Activity& raid) {
        return isWanted && !isWanted(static_cast<int>(raid.config->level_info_id()));
    });
    // Picks the activity that ends soonest: with 500 and 200 left, the one with 200. If isWanted
    // is empty, no activity has been filtered out.
    const auto first =
        std::ranges::min_element(valid, {}, [](const Activity& each) { return each.activity->EndLeftTime(); });
    return first == valid.end() ? Activity{} : *first;
}

SuperRaidService::Activity SuperRaidService::GetCurrentActivity() const {
    if (!mCurrentSuperRaidModel) return {};
    return {Service<ActivityService>().GetActivityInfo(static_cast<int>(ActivityId())),
            mCurrentSuperRaidModel->ActivityConfig};
}

uint32_t SuperRaidService::ActivityId() const {
    return mCurrentSuperRaidModel ? mCurrentSuperRaidModel->ActivityConfig->activity_id() : 0;
}

int64_t SuperRaidService::EndLeftTime() const {
    const ActivityInfo* activity = GetCurrentActivity().activity;
    return activity ? activity->EndLeftTime() : 0;
}

uint32_t SuperRaidService::Rate() const {
    return mCurrentSuperRaidModel ? mCurrentSuperRaidModel->ActivityConfig->rate() : 1;
}

void SuperRaidService::SetSelected(bool isSelected) {
    if (!mCurrentSuperRaidModel) return;
    mCurrentSuperRaidModel->CurrentSelection = isSelected;
    Preferences::Instance().SetInt(SuperRaidSelectionKey(), isSelected);
    Preferences::Instance().Save();
}

std::string SuperRaidService::SuperRaidSelectionKey() const {
    if (!mCurrentSuperRaidModel) return "";
    const auto& config = *mCurrentSuperRaidModel->ActivityConfig;
    // Type 2, level 31 and player 7 give SuperRaidSelection_2_31_7.
    return fmt::format("SuperRaidSelection_{}_{}_{}", config.type(), config.level_info_id(), mPlayerId);
}

bool SuperRaidService::CheckIfActualUseSuperRaid(const protocol::SpecialActionLvStatisticsInfo* level) const {
    // The selection alone is not enough: the activity must still be open, and the level needs
    // statistics with a best time other than 0.
    return Selection() && IsSuperRaidActivityOpen() && level && level->best_time_sec() != 0;
}

uint32_t SuperRaidService::GetActualRate(const protocol::SpecialActionLvStatisticsInfo* level) const {
    // With a rate of 3, a level whose best time is 0 still gets 1, whereas Rate() ignores these
    // conditions.
    return CheckIfActualUseSuperRaid(level) ? Rate() : 1;
}

SERVICE(SuperRaidService, 50)
