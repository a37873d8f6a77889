// Adverts with rewards. The server counts the views, limits them and grants the rewards.
#pragma once

#include <map>

#include "base/names.h"
#include "protocol/shop/adverts.pb.h"
#include "services/lobby_session_service.h"

struct ads_info_raw;

ENUM(EAdType, None, Market, Gacha_Green, Gacha_Blue, AdBuilding)  // values are row ids in the table of adverts

// State of one advert.
class AdRuntimeInfo {
public:
    explicit AdRuntimeInfo(const ads_info_raw& row) : mAdsInfoRaw(&row) {}

    void UpdateAdInfo(const protocol::AdInfos::AdInfo& info);
    int64_t GetLeftCDTime();  // seconds until the advert can be watched again
    bool IsInCD() { return GetLeftCDTime() > 0; }
    bool IsAdAvailable() { return GetLeftTimes() > 0; }
    bool HasUnusedView();  // whether a watched advert can still be exchanged for a reward
    void NoteUse() { mInfo.set_used_times(mInfo.used_times() + 1); }
    bool IsShowHint() { return HasUnusedView() || (IsAdAvailable() && !IsInCD()); }
    int GetLeftTimes();
    const ads_info_raw& AdsInfoRaw() const { return *mAdsInfoRaw; }

private:
    void TryReset();

    const ads_info_raw* mAdsInfoRaw;
    protocol::AdInfos::AdInfo mInfo;
};

class AdService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    AdRuntimeInfo* GetAdRuntimeInfo(EAdType type);  // null if there is no such advert
    bool IsShowGachaAdHint(EAdType type = EAdType::Gacha_Green);
    bool IsShowGachaGreenHint() { return IsShowGachaAdHint(EAdType::Gacha_Green); }
    bool IsShowGachaBlueHint() { return IsShowGachaAdHint(EAdType::Gacha_Blue); }

    void NoteUse(EAdType type);  // counts that a watched advert was exchanged for a reward

    // --- Requests
    // Call it when the player has watched the advert to the end.
    Reply<protocol::AdLookFinishAckMsg> SendAdLookFinishReqMsg(EAdType type);
    Reply<protocol::TakeAdsBuildingRewardAckMsg> SendAdBuildingRewardReq() {
        return Send<protocol::TakeAdsBuildingRewardAckMsg>(protocol::TakeAdsBuildingRewardReqMsg());
    }

    // --- Raised after the state was updated, also for refusals
    Event<const protocol::AdLookFinishAckMsg&> OnLookAdFinished;
    Event<const protocol::UpdateAdInfoNtfMsg&> OnUpdateAdInfo;
    Event<const protocol::TakeAdsBuildingRewardAckMsg&> OnTakeAdsBuildingRewardAckMsgRsp;

private:
    void RegisterResponseMessages() override;
    void OnAdLookFinishAckMsg(const protocol::AdLookFinishAckMsg& answer);
    void OnUpdateAdInfoNtfMsg(const protocol::UpdateAdInfoNtfMsg& notice);
    void OnTakeAdsBuildingRewardAckMsg(const protocol::TakeAdsBuildingRewardAckMsg& answer);
    void Update(const protocol::AdInfos::AdInfo& info);

    std::map<int, AdRuntimeInfo> mAdRuntimeInfoDict;
};
