// The player's activities: which ones there are for him, and how far he is in each.
#pragma once

#include <vector>

#include "protocol/activity/activity_data.pb.h"
#include "services/activities/activity_info.h"
#include "services/lobby_session_service.h"

class ActivityService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    const std::vector<ActivityInfo>& ActivityInfos() const { return mActivityInfos; }
    ActivityInfo* GetActivityInfo(
        int activityId);  // null when the player has none; holds until the list is loaded anew

    // When the operators have published a newer list than the player's. The callback comes at once when they have not.
    void SendReloadActivityDataReqMsg(Callback<void()> callback = {});
    Event<> OnReloadActivityDataAckMsgRsp;  // the new list is here, with its configuration

protected:
    void RegisterResponseMessages() override;

private:
    void OnUpdateActivityVerNtfMsg(const protocol::UpdateActivityVerNtfMsg& notice);
    void OnReloadActivityDataAckMsg(const protocol::ReloadActivityDataAckMsg& answer);
    Task<> LoadConfiguration(std::string version);
    void TakeActivities(const protocol::ActivityInfos& infos);
    void CallWaiting();

    std::vector<ActivityInfo> mActivityInfos;
    std::string mActivityVer;  // of the published list that the player's belongs to
    std::vector<Callback<void()>> mReloadActivityDataCallback;
};
