// The player's current battle passes: progress, claimed rewards and purchases.
#pragma once

#include <list>
#include <memory>
#include <vector>

#include "protocol/activity/activity_types.pb.h"
#include "services/lobby_session_service.h"

struct ActivityInfo;

namespace protocol {
class BattlePassActivityInfoConfig;
class BattlePassActivityInfoRewardRaw;
class RechargeSuccessNtfMsg;
class TakeActivityBattlePassPointAwardAckMsg;
class UpdateBattlePassActivityPointsNtfMsg;
}  // namespace protocol

struct BattlePassActivityModel : Tracked {
    int activityId = 0;
    int points = 0;
    bool hasPaid = false;
    protocol::ActivityBattlePassPayType payType = protocol::AbpptNone;
    std::vector<uint32_t> claimedFreeRewards, claimedPayRewards;
    std::shared_ptr<const protocol::BattlePassActivityInfoConfig> config;  // null when none is published

    const google::protobuf::RepeatedPtrField<protocol::BattlePassActivityInfoRewardRaw>& Levels() const;
    bool HasReached(const protocol::BattlePassActivityInfoRewardRaw& level) const;
    bool HasAllLevels() const;

    struct Progress {
        int level = 0;              // number of levels reached; also the index of the next one
        int value = 0, needed = 0;  // points towards the next level; both are equal after the last level
    };
    Progress CurrentProgress() const;
};

class BattlePassService : public LobbySessionService {
public:
    using Config = std::shared_ptr<const protocol::BattlePassActivityInfoConfig>;
    using Models = std::list<BattlePassActivityModel>;

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    void RefreshBattlePassModelList();  // adds the passes that have started since the last call
    const Models& BattlePassActivityModelList() const { return mBattlePassActivityModelList; }  // in display order
    std::vector<ActivityInfo*> GetValidBattlePassActivities();
    static Config GetBattlePassActivityConfig(int activityId);
    BattlePassActivityModel* GetBattlePassModel(int activityId);     // null if there is none
    BattlePassActivityModel* GetEndBattlePassModel(int activityId);  // a pass that has ended since the login, or null
    void RemoveEndBattlePassActivity(int activityId);

    Task<> SendTakeActivityBattlePassPointAwardReqMsg(int activityId, protocol::ActivityBattlePassPointAwardType type,
                                                      int points);
    void OnBattlePassPurchaseSuccess(int activityId, protocol::ActivityBattlePassPayType payType, int points);
    void OnBattlePassPurchaseLevelSuccess(int activityId, int points);

    bool IsExistBattlePassRewardNotReceive() const;
    bool IsExistBattlePassRewardNotReceive(int activityId) const;

    Event<> OnUpdateBattlePassActivityPointsNtf;
    // Raised only if the server has granted the reward.
    Event<protocol::ActivityBattlePassPointAwardType, int> OnTakeActivityBattlePassPointAwardAckMsgRsp;

protected:
    void RegisterResponseMessages() override;

private:
    void OnPoints(const protocol::UpdateBattlePassActivityPointsNtfMsg& notice);
    void OnAward(const protocol::TakeActivityBattlePassPointAwardAckMsg& answer);
    void OnPurchase(const protocol::RechargeSuccessNtfMsg& notice);

    Models mBattlePassActivityModelList, mBattlePassActivityEndModelList;
};
