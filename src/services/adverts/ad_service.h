// How often the player may watch an advert for what, and when again. The server counts, and gives the reward.
#pragma once

#include <map>

#include "base/names.h"
#include "protocol/shop/adverts.pb.h"
#include "services/lobby_session_service.h"

struct ads_info_raw;

ENUM(EAdType, None, Market, Gacha_Green, Gacha_Blue, AdBuilding)  // the ids of their rows

// The state of one advert. Its counts end with its period, also before the server tells of the next one.
class AdRuntimeInfo {
public:
    explicit AdRuntimeInfo(const ads_info_raw& row) : mAdsInfoRaw(&row) {}

    void UpdateAdInfo(const protocol::AdInfos::AdInfo& info);
    int64_t GetLeftCDTime();  // seconds
    bool IsInCD() { return GetLeftCDTime() > 0; }
    bool IsAdAvailable() { return GetLeftTimes() > 0; }
    bool HasUnusedView();  // he has watched it, and has had nothing for it yet
    void NoteUse() { mInfo.set_used_times(mInfo.used_times() + 1); }
    bool IsShowHint() { return HasUnusedView() || (IsAdAvailable() && !IsInCD()); }  // he can have its reward now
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

    AdRuntimeInfo* GetAdRuntimeInfo(EAdType type);  // null when there is no such advert
    bool IsShowGachaAdHint(EAdType type = EAdType::Gacha_Green);
    bool IsShowGachaGreenHint() { return IsShowGachaAdHint(EAdType::Gacha_Green); }
    bool IsShowGachaBlueHint() { return IsShowGachaAdHint(EAdType::Gacha_Blue); }

    void NoteUse(EAdType type);  // a view has paid for something

    // --- Requests
    Reply<protocol::AdLookFinishAckMsg> SendAdLookFinishReqMsg(EAdType type);  // he has watched it to the end
    Reply<protocol::TakeAdsBuildingRewardAckMsg> SendAdBuildingRewardReq() {   // for one that he has watched
        return Send<protocol::TakeAdsBuildingRewardAckMsg>(protocol::TakeAdsBuildingRewardReqMsg());
    }

    // --- What the server has said, once the state follows it. Refusals too.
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
