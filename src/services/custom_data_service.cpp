/*
 * Loads and saves the player's custom records by key. Each load gets a number, which the answer
 * repeats, so that its waiting callbacks can be found. Loaded bytes go to mBytes, and changed
 * records wait in mToSave until Save sends them together.
 */
#include "services/custom_data_service.h"

#include "framework/time_manager.h"
#include "protocol/player/custom_data.pb.h"
#include "protocol/player/login.pb.h"
#include "protocol/player/read_marks.pb.h"

namespace {

constexpr const char* kLoadOnLogin[] = {
    "common_sys_config",
    "pve_battle_config",
    "pvp_battle_config",
    "pvp_formation_config",
    "read_new_ship_config",
    "ship_lock_config",
    "ship_tag_config",
    "task_chapter_dialog_config",
    "campaign_dialog_config",
    "special_action_dialog_config",
    "maze_formation_config",
    "campaign_begin_story_dialog_config",
    "campaign_end_story_dialog_config",
    "campaign_record_config",
    "team_setting_config",
    "got_new_ship_config",
};

}  // namespace

void CustomDataService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&CustomDataService::OnLoadCustomDataAckMsg);
}

void CustomDataService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    ClearOnLogout();
    mLastLoad = 0;
    // Each key gets a request of its own, numbered 1 to 16, and nobody waits for the answers.
    for (const char* key : kLoadOnLogin) StartLoad(key, {});
    CountLoginDay(answer.last_offline_time());
}

void CustomDataService::ClearOnLogout() {
    // Cancels the delayed save first, so it cannot run after the data is cleared. Unsaved records
    // are dropped here, not sent.
    Clock::Instance().game.Cancel(std::exchange(mSaveCall, 0));
    mBytes.clear();
    mRecords.clear();
    mToSave.clear();
    mLoads.clear();
}

void CustomDataService::StartLoad(const std::string& key, Callback<void()> callback) {
    // A key that is already being loaded sends no second request; the callback just joins those
    // waiting for the first.
    const auto [load, isNew] = mLoads.try_emplace(key);
    if (callback) load->second.callbacks.push_back(std::move(callback));
    if (!isNew) return;
    load->second.number = ++mLastLoad;
    protocol::LoadCustomDataReqMsg request;
    request.add_keys(key);
    request.set_seq_id(mLastLoad);
    Send(request);
}

void CustomDataService::OnLoadCustomDataAckMsg(const protocol::LoadCustomDataAckMsg& answer) {
    for (const auto& entry : answer.datas()) {
        // A record kept from older bytes would be out of date, so it goes when new bytes arrive.
        mRecords.erase(entry.key());
        mBytes[entry.key()] = entry.data();
    }
    const auto done =
        std::ranges::find_if(mLoads, [&](const auto& load) { return load.second.number == answer.seq_id(); });
    // Data from an answer with an unknown number is still stored above, but there is no one to
    // call.
    if (done == mLoads.end()) return;
    mBytes.try_emplace(done->first);  // a key that the server does not hold
    // Callbacks run one frame later, when this load is already erased, so they can start new loads
    // without disturbing the iterator used here.
    for (auto& callback : done->second.callbacks) Clock::Instance().frames.After(1, std::move(callback));
    mLoads.erase(done);
}

void CustomDataService::Save() {
    // Clearing the id lets SetDirty schedule the next save, whether this call came from the timer
    // or directly.
    Clock::Instance().game.Cancel(std::exchange(mSaveCall, 0));
    if (mToSave.empty()) return;
    protocol::SaveCustomDataNtfMsg notice;
    for (const auto& [key, record] : mToSave) {
        auto& entry = *notice.add_datas();
        entry.set_key(key);
        // The same bytes go into the message and into mBytes, so the local copy matches what was
        // sent.
        entry.set_data(mBytes[key] = record->SerializeAsString());
    }
    mToSave.clear();
    Send(notice);
}

void CustomDataService::SetDirty() {
    constexpr double kDelay = 1;
    // The first change starts the delay and later ones do not extend it: changes at 0, 0.4 and 0.9
    // go out together at 1.
    if (mSaveCall == 0) mSaveCall = Clock::Instance().game.After(kDelay, Guard(this, &CustomDataService::Save));
}

void CustomDataService::CountLoginDay(int64_t lastOfflineTime) {
    const std::string key = "SAVE_PLAYER_LOGIN_DAYS_DATA";
    const int64_t now = TimeManager::Instance().ServerSecondUtcTimestamp();
    TryGet<protocol::AccumulateLoginDaysSerialization>(
        key, Guard(this, [=, this](std::shared_ptr<protocol::AccumulateLoginDaysSerialization> record) {
            // The first login on a new day raises 4 to 5; logging out and in again that day leaves
            // 5. The time was taken before the load, so a slow answer cannot shift the day.
            if (TimeManager::IsInSameDay(lastOfflineTime, now)) return;
            record->set_days(record->days() + 1);
            Set(key, record);
            Save();
        }));
}
