/*
 * Keeps the player's records as serialized bytes in mBytes, decodes them on first use into
 * mRecords, and sends those in mToSave to the server. An entry in mLoads means that a load is
 * running, and a key in mUnread that its load has timed out but is still retrying. Until an unread
 * record comes, callers get empty ones, and changes to these must not reach the server, where they
 * would replace the real record.
 */
#include "services/account/custom_data_service.h"

#include <algorithm>

#include "framework/storage/storage_keys.h"
#include "framework/time_manager.h"
#include "protocol/player/custom_data.pb.h"
#include "protocol/player/login.pb.h"
#include "protocol/player/read_marks.pb.h"
#include "services/service_manager.h"

namespace {

constexpr const char* kLoadOnLogin[] = {
    GlobalDefine::COMMON_SYS_CONFIG,
    GlobalDefine::PVE_BATTLE_CONFIG,
    GlobalDefine::PVP_BATTLE_CONFIG,
    GlobalDefine::PVP_FORMATION_CONFIG,
    GlobalDefine::READ_NEW_SHIP_CONFIG,
    GlobalDefine::SHIP_LOCK_CONFIG,
    GlobalDefine::SHIP_TAG_CONFIG,
    GlobalDefine::TASK_CHAPTER_DIALOG_CONFIG,
    GlobalDefine::CAMPAIGN_DIALOG_CONFIG,
    GlobalDefine::SPECIAL_ACTION_DIALOG_CONFIG,
    GlobalDefine::MAZE_FORMATION_KEY_CONFIG,
    GlobalDefine::CAMPAIGN_BEGIN_STORY_DIALOG_CONFIG,
    GlobalDefine::CAMPAIGN_END_STORY_DIALOG_CONFIG,
    GlobalDefine::CAMPAIGN_RECORD_CONFIG,
    GlobalDefine::TEAM_SETTING_CONFIG,
    GlobalDefine::GOT_NEW_SHIP_CONFIG,
};

}  // namespace

void CustomDataService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    StopWaiting();  // drops requests that closing windows have sent after the logout
    ClearOnLogout();
    for (const char* key : kLoadOnLogin) StartLoad(key, {});
    CountLoginDay(!TimeManager::IsInSameDay(answer.last_offline_time(), ServerNow()));
}

void CustomDataService::ClearOnLogout() {
    // Otherwise a delayed save from before the logout could still run after the next login.
    Clock::Instance().game.Cancel(std::exchange(mSaveCall, 0));
    mBytes.clear();
    mRecords.clear();
    mToSave.clear();
    mLoads.clear();
    mLastLoad = 0;
    mUnread.clear();
}

void CustomDataService::StartLoad(const std::string& key, Callback<void()> callback) {
    // The load has already timed out once, so the caller gets its empty record in the next frame
    // and does not wait for the retries.
    if (mUnread.contains(key)) {
        Clock::Instance().frames.After(1, std::move(callback));
        return;
    }
    // The entry marks the running load, so later callers join its list and do not start a second
    // request.
    const auto [load, isNew] = mLoads.try_emplace(key);
    if (callback) load->second.push_back(std::move(callback));
    if (isNew) Load(key);
}

// Retries until the server answers. After a timeout, waiting callers continue with an empty record.
Task<> CustomDataService::Load(std::string key) {
    protocol::LoadCustomDataReqMsg request;
    request.add_keys(key);
    for (float pause = kPauseAfterSilence;; pause = LongerPause(pause)) {
        request.set_seq_id(++mLastLoad);
        // Loads share the counter, so each attempt copies its own number. A late answer to an
        // earlier attempt does not match.
        const auto answer = co_await Send<protocol::LoadCustomDataAckMsg>(
            request, [number = mLastLoad](const auto& received) { return received.seq_id() == number; });
        if (answer) {
            // Changes set while the key was unread were based on an empty record, so they are
            // dropped before the real one arrives.
            if (mUnread.erase(key) > 0) mToSave.erase(key);
            mBytes.try_emplace(key);  // an empty record if the server has none
            TakeRecords(*answer);
            break;
        }
        LogWarning("The record {} has not come. It is not saved before it does.", key);
        mUnread.insert(key);
        TellWhoWaitsFor(key);
        co_await RealSeconds(pause);
    }
    TellWhoWaitsFor(key);
    mLoads.erase(key);
}

void CustomDataService::TakeRecords(const protocol::LoadCustomDataAckMsg& answer) {
    for (const auto& entry : answer.datas()) {
        // Drops the decoded copy, so that the next Get decodes the new bytes.
        mRecords.erase(entry.key());
        mBytes[entry.key()] = entry.data();
    }
}

void CustomDataService::TellWhoWaitsFor(const std::string& key) {
    // Empties the list but keeps the entry, so that each callback runs once and the load still
    // counts as running.
    for (auto& callback : std::exchange(mLoads[key], {})) Clock::Instance().frames.After(1, std::move(callback));
}

void CustomDataService::Save() {
    Clock::Instance().game.Cancel(std::exchange(mSaveCall, 0));
    for (const std::string& key : mUnread) mToSave.erase(key);
    if (mToSave.empty()) return;
    protocol::SaveCustomDataNtfMsg notice;
    for (const auto& [key, record] : mToSave) {
        auto& entry = *notice.add_datas();
        entry.set_key(key);
        // Records are serialized only now, so changes made to the same object after Set are
        // included. mBytes is kept equal to what is sent.
        entry.set_data(mBytes[key] = record->SerializeAsString());
    }
    mToSave.clear();
    Send(notice);
}

void CustomDataService::SetDirty() {
    constexpr double kDelay = 1;
    // A pending save is not postponed: calls at 0 s and at 0.9 s lead to one save at 1 s.
    if (mSaveCall == 0) mSaveCall = Clock::Instance().game.After(kDelay, Guard(this, &CustomDataService::Save));
}

void CustomDataService::CountLoginDay(bool isAnotherDay) {
    const std::string key = GlobalDefine::SAVE_PLAYER_LOGIN_DAYS_DATA;
    TryGet<protocol::AccumulateLoginDaysSerialization>(
        key, Guard(this, [=, this](std::shared_ptr<protocol::AccumulateLoginDaysSerialization> record) {
            // On the same day, the call has only loaded the record.
            if (!isAnotherDay) return;
            // Joins the list of the load that is still retrying and tries again after its next
            // attempt, so the day is added to the real record and not to an empty one.
            if (IsMissing(key)) return mLoads[key].push_back(Guard(this, [this] { CountLoginDay(true); }));
            record->set_days(record->days() + 1);
            Set(key, record);
            Save();
        }));
}

SERVICE(CustomDataService, 50)
