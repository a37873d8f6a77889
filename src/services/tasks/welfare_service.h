// The first tasks of a new player. Each opens when the previous ones are claimed.
#pragma once

#include <optional>

#include "config/task_novice_raw.h"
#include "protocol/activity/battle_pass.pb.h"
#include "services/activities/activity_info.h"
#include "services/lobby_session_service.h"

namespace protocol {
class UpdateActivityNtfMsg;
}

struct WelfareTaskData {
    const task_novice_raw* Config = nullptr;
    std::optional<protocol::CommonTaskDetail> Proto;  // empty until received from the server

    uint64_t ProgressValue() const { return Proto ? Proto->task_base().progress_count() : 0; }
    bool IsFinished() const { return Proto && Proto->is_finished(); }
    bool IsAwarded() const { return Proto && Proto->is_awarded(); }
    bool IsClaimable() const { return IsFinished() && !IsAwarded(); }
};

struct WelfareActivityData {
    Ref<::ActivityInfo> ActivityInfo;
    std::vector<WelfareTaskData> Tasks;

    bool IsValid() const { return ActivityInfo && ActivityInfo->IsValid(); }
};

class WelfareService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    // Null if the player does not have the activity.
    const WelfareActivityData* ActivityData() const { return mData ? &*mData : nullptr; }
    bool IsActivityValid() const { return mData && mData->IsValid(); }
    bool IsOpen(const WelfareTaskData& task) const;  // whether all previous tasks are claimed
    bool HasClaimableTask() const;
    bool IsWayToItem(int itemId) const;  // whether the reward of an unclaimed task contains the item

    Task<> RequestTakeTaskRewards(uint32_t taskId);
    Event<const WelfareTaskData&> OnTakeTaskRewards;
    Event<> OnUpdateActivityState, OnUpdateTaskList;
    Event<const WelfareTaskData&> OnTaskFinished;  // the reward of this task can be claimed

    static int GetWelfareGachaId();  // id of the summon for new players; -1 if none is configured

protected:
    void RegisterResponseMessages() override;

private:
    void InitializeActivityData(bool init);
    void UpdateTaskDataList(const google::protobuf::RepeatedPtrField<protocol::CommonTaskDetail>& details);
    WelfareTaskData* FindTask(uint32_t taskId);

    void OnUpdateActivityNtfMsg(const protocol::UpdateActivityNtfMsg& notice);
    void OnUpdateActivityTaskNtfMsg(const protocol::UpdateActivityTaskNtfMsg& notice);
    void OnTakeActivityNewPlayerTaskTaskAwardAckMsg(const protocol::TakeActivityNewPlayerTaskTaskAwardAckMsg& answer);

    std::optional<WelfareActivityData> mData;
};
