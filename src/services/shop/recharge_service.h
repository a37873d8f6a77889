// Purchases with money, and everything else that the shopping centre sells. Only the server grants goods.
#pragma once

#include <memory>
#include <optional>
#include <set>
#include <vector>

#include "protocol/operator_data/recharge_shop_config.pb.h"
#include "protocol/player/player.pb.h"
#include "protocol/player/player_types.pb.h"
#include "protocol/shop/recharge.pb.h"
#include "services/lobby/condition_service.h"
#include "services/lobby_session_service.h"
#include "services/payments/platform_store.h"

namespace protocol {
class BuyRechargeBundleItemAckMsg;
class BuyRechargeShopItemAckMsg;
class ChooseBundlePersonalItemAckMsg;
class RechargeBundleShopActivityConfig;
class RechargeFinishAckMsg;
class RechargeOrderAckMsg;
class RechargeOrderReqMsg;
class RechargeSuccessNtfMsg;
class TakeActivityRechargeComboBundleExtraRewardAckMsg;
class TakeRechargeBundleSacredDialyAwardAckMsg;
class TakeRechargeBundleSacredLevelAwardAckMsg;
class UpdateActivityRechargeComboBundleNtfMsg;
class UpdateMonthCardInfoNtfMsg;
}  // namespace protocol
struct WebApiAnswer;

// A pending purchase. Until it expires, the same product cannot be ordered again.
struct RechargeProduct {
    static constexpr int MAX_REQUEST_TIMES = 3;    // maximum number of repeated requests to check the receipt
    static constexpr int PRODUCT_ALIVE_TIME = 60;  // seconds until a purchase expires

    protocol::RechargeInfoRaw RechargeInfoRaw;
    std::string OrderId;  // empty if the purchase was paid before this login
    int64_t Ts = 0;
    std::optional<::PayProduct> PayProduct;  // set when the store has reported the payment
    int RequestTimes = 0;
    int64_t ExpiredTime = 0;
    std::shared_ptr<void> busy;  // shows the busy indicator while it exists

    void RefreshExpiredTime();
    bool IsExpired() const;
    std::string ToString() const;
};

struct RechargeServiceData {
    protocol::ClientRechargeShopInfo RechargeShopInfo;
    protocol::ClientRechargeBundleInfo RechargeBundleInfo;
    protocol::ClientRechargeMonthCardInfo RechargeRaidCardInfo;
    std::vector<std::shared_ptr<RechargeProduct>> PendingRechargeProducts;
};

class RechargeService : public LobbySessionService {
public:
    using BundleConfig = protocol::RechargeBundleShopActivityConfig;

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    protocol::RechargeChannel Channel() const { return mRechargeChannel; }

    // --- Purchases with money. entranceCfgId is the id of a shop row, a bundle, a recharge or an activity.
    void SendRechargeOrderReqMsg(protocol::RechargeEntrance entrance, int entranceCfgId);
    int GetRechargeId(protocol::RechargeEntrance entrance, int cfgId) const;  // 0 if there is none
    // Whether the player has chosen to pay for the product later, and the payment has not arrived yet. Only knows
    // payments that the store has reported since the login.
    bool IsPaymentDeferred(protocol::RechargeEntrance entrance, int entranceCfgId) const;
    void ConfirmPendingPay(int rechargeId);  // call it when the goods were granted
    // Call it when the game hall, a program that can start the game, has closed its payment window.
    void ConfirmQQGamePendingPay(int rechargeId);
    void TryShowNoviceBuySuccessTips();  // shows new buyers where to find their goods
    void RestoreDependingRechargeForDebug();

    Event<const protocol::RechargeOrderAckMsg&> OnRechargeOrderAckMsgRsp;
    Event<const protocol::RechargeFinishAckMsg&> OnRechargeFinishAckMsgRsp;
    Event<const protocol::RechargeSuccessNtfMsg&> OnRechargeSuccessNtfMsgRsp;
    Event<int> OnBackendValidationErrorListener;  // passes the account server's code, or 0 without an answer
    Event<PlatformStoreRet> OnPayErrorListener;
    Event<> OnExistingRechargeProductPendingListener;
    Event<const std::string&> OnStoreMissing;  // purchases with money are impossible; text key of the reason
    Event<> OnNoviceBought;                    // a new player has bought something, and may not know where to find it
    Event<> OnPaymentDeferred;                 // the store has accepted an order that the player will pay later
    Event<> OnEarlierPaymentDeferred;          // an earlier, unfinished payment blocks the new order
    Event<> OnEarlierPaymentSettled;
    Event<> OnLateGoods;  // goods have arrived for a purchase that the player no longer waits for

    // --- Free goods, and purchases with items. The service shows the busy indicator and errors.
    void SendBuyRechargeShopItemReqMsg(int shopItemId);
    void SendBuyRechargeBundleItemReqMsg(int bundleItemId);
    void SendClaimComboExtraRewardReqMsg(int activityId);
    // The callers of the next three functions must show the busy indicator and errors.
    Reply<protocol::TakeRechargeBundleSacredDialyAwardAckMsg> SendTakeRechargeBundleSacredDailyAwardReqMsg(
        int bundleItemId);
    Reply<protocol::TakeRechargeBundleSacredLevelAwardAckMsg> SendTakeRechargeBundleSacredLevelAwardReqMsg(
        int bundleItemId, int level);
    Reply<protocol::ChooseBundlePersonalItemAckMsg> ChooseBundlePersonalItemReqMsg(int bundleId,
                                                                                   const std::vector<int>& indices);

    // Raised after the state was updated, also for refusals.
    Event<const protocol::BuyRechargeShopItemAckMsg&> OnBuyRechargeShopItemAckMsgRsp;
    Event<const protocol::BuyRechargeBundleItemAckMsg&> OnBuyRechargeBundleItemAckMsgRsp;
    Event<const protocol::TakeRechargeBundleSacredDialyAwardAckMsg&> OnTakeRechargeBundleSacredDailyAwardAckMsgRsp;
    Event<const protocol::TakeRechargeBundleSacredLevelAwardAckMsg&> OnTakeRechargeBundleSacredLevelAwardAckMsgRsp;
    Event<const protocol::ChooseBundlePersonalItemAckMsg&> OnChooseBundlePersonalItemAckMsgRsp;
    Event<const protocol::TakeActivityRechargeComboBundleExtraRewardAckMsg&>
        OnTakeActivityRechargeComboBundleExtraRewardAckMsgRsp;
    Event<const protocol::UpdateActivityRechargeComboBundleNtfMsg&> OnUpdateActivityRechargeComboBundleNtfMsgRsp;
    Event<> OnUpdateRiadCardTime;

    // --- The player's purchases. Null if there were none.
    // Returns 0 if the player has no raid card.
    uint32_t RaidCardExpireTime() const { return mData.RechargeRaidCardInfo.expired_time(); }
    bool IsRaidCardActive() const;
    int RechargeMonthCardTimes() const { return mData.RechargeRaidCardInfo.recharge_month_card_times(); }
    const protocol::RechargeShopItemInfo* GetRechargeShopItemInfo(int shopId) const;
    const protocol::RechargeBundleItemInfo* GetRechargeBundleItemInfo(int bundleId) const;
    void UpdateRechargeShopItemInfo(const protocol::RechargeShopItemInfo& record);
    void UpdateRechargeBundleItemInfo(const protocol::RechargeBundleItemInfo& record);
    void ForgetPurchases(const BundleConfig& bundle);
    void UpdateRechargeRaidCardInfo(const protocol::ClientRechargeMonthCardInfo& record);

    // --- Available goods
    // UTC seconds when the player can buy the row again; 0 if they can buy it now.
    static int64_t GetRechargeShopNextAvaBuyTime(const protocol::RechargeShopRaw& row,
                                                 const protocol::RechargeShopItemInfo& record);
    bool IsExistFreeRechargeShopItem(int shopType) const;
    // hasFreeRewardClaim: whether something can be claimed for free now.
    bool IsRechargeBundleShopRewardAllClaim(const BundleConfig& config, bool* hasFreeRewardClaim = nullptr) const;
    bool IsSubBundleUnlock(const BundleConfig& config, int index) const;
    // Despite the name, returns true if an extra reward can be claimed. Also true for other types of bundles.
    bool IsComboBundleExtraAllClaimed(const BundleConfig& config) const;
    // Returns a bundle with a reward for a level above srcLevel, up to destLevel. Null if there is none.
    std::shared_ptr<const BundleConfig> IsHasLevelBundleProgressReward(int srcLevel, int destLevel) const;

    // Call it after events that may trigger offers.
    void CheckRechargeBundleShopActivityTrigger(protocol::PreConditionType conditionType, ConditionData data = {});

protected:
    void RegisterResponseMessages() override;

private:
    using Pending = std::shared_ptr<RechargeProduct>;

    template <class Answer, class Request>
    Task<> BuyBusily(Request request);
    Task<> SendOrder(protocol::RechargeOrderReqMsg request);

    // --- Steps of a purchase
    Pending CreateRechargeProduct(const protocol::RechargeInfoRaw& row, std::string orderId,
                                  std::optional<PayProduct> payProduct);
    Pending FindPending(const std::string& iapId) const;
    void DropPending(int rechargeId);
    void SendRechargeFinishReqMsg(int paySuccess, const std::string& orderId);
    void OnRechargeOrderAckMsg(const protocol::RechargeOrderAckMsg& answer);
    void OnPayProcessPurchase(const PayProduct& payProduct);
    void OnPayResult(PlatformStoreRet ret, const PayProduct& payProduct);
    Task<> BackendValidation(Pending product);
    // Returns false if the receipt must be checked again.
    bool TakeValidation(Pending product, const WebApiAnswer& answer);
    void OnRechargeFinishAckMsg(const protocol::RechargeFinishAckMsg& answer);
    void OnRechargeSuccessNtfMsg(const protocol::RechargeSuccessNtfMsg& notice);
    void TakeGoodsRecords(const protocol::RechargeSuccessNtfMsg& notice);
    void ReportRevenue(const protocol::RechargeInfo& recharge, int rechargeId,
                       const std::optional<PlatformStoreBase::Product>& paid);

    // --- Goods
    void OnBuyRechargeShopItemAckMsg(const protocol::BuyRechargeShopItemAckMsg& answer);
    void OnBuyRechargeBundleItemAckMsg(const protocol::BuyRechargeBundleItemAckMsg& answer);
    void OnDailyAward(const protocol::TakeRechargeBundleSacredDialyAwardAckMsg& answer);
    void OnLevelAward(const protocol::TakeRechargeBundleSacredLevelAwardAckMsg& answer);
    void OnUpdateMonthCardInfoNtfMsg(const protocol::UpdateMonthCardInfoNtfMsg& notice);
    void OnComboExtraReward(const protocol::TakeActivityRechargeComboBundleExtraRewardAckMsg& answer);
    void OnComboBundle(const protocol::UpdateActivityRechargeComboBundleNtfMsg& notice);
    protocol::RechargeBundleItemInfo* FindBundle(uint32_t id);
    bool IsRechargeBundleClaimed(const BundleConfig& config, bool& hasFree) const;
    bool IsChainClaimed(const BundleConfig& config, bool& hasFree) const;

    RechargeServiceData mData;
    protocol::PlayerBaseInfo mPlayerBaseInfo;
    protocol::RechargeChannel mRechargeChannel = protocol::RecGoogle;
    std::weak_ptr<bool> mOrder;  // exists while an order waits for the server's answer
    std::set<std::string> mDeferredIapIds;
};
