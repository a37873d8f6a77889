// The battle passes that run for the player: how far he is in each, and what he has claimed and bought.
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

// A level is known by the points that it needs; so are its rewards in the lists of those claimed.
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
        int level = 0;              // how many he has reached; the next one has this index
        int value = 0, needed = 0;  // on the way to the next one; full after the last
    };
    Progress CurrentProgress() const;
};

class BattlePassService : public LobbySessionService {
public:
    using Config = std::shared_ptr<const protocol::BattlePassActivityInfoConfig>;
    using Models = std::list<BattlePassActivityModel>;

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    void RefreshBattlePassModelList();  // adds those that have begun since
    const Models& BattlePassActivityModelList() const { return mBattlePassActivityModelList; }  // in the shown order
    std::vector<ActivityInfo*> GetValidBattlePassActivities();
    static Config GetBattlePassActivityConfig(int activityId);
    BattlePassActivityModel* GetBattlePassModel(int activityId);     // null when there is none
    BattlePassActivityModel* GetEndBattlePassModel(int activityId);  // of one that has ended since the login
    void RemoveEndBattlePassActivity(int activityId);

    Task<> SendTakeActivityBattlePassPointAwardReqMsg(int activityId, protocol::ActivityBattlePassPointAwardType type,
                                                      int points);
    void OnBattlePassPurchaseSuccess(int activityId, protocol::ActivityBattlePassPayType payType, int points);
    void OnBattlePassPurchaseLevelSuccess(int activityId, int points);

    bool IsExistBattlePassRewardNotReceive() const;
    bool IsExistBattlePassRewardNotReceive(int activityId) const;

    Event<> OnUpdateBattlePassActivityPointsNtf;
    Event<protocol::ActivityBattlePassPointAwardType, int> OnTakeActivityBattlePassPointAwardAckMsgRsp;  // not refusals

protected:
    void RegisterResponseMessages() override;

private:
    void OnPoints(const protocol::UpdateBattlePassActivityPointsNtfMsg& notice);
    void OnAward(const protocol::TakeActivityBattlePassPointAwardAckMsg& answer);
    void OnPurchase(const protocol::RechargeSuccessNtfMsg& notice);

    Models mBattlePassActivityModelList, mBattlePassActivityEndModelList;
};
