// What is sold for money, and all else that the shopping centre sells. Its code: recharge_service.cpp has the way of a
// purchase, recharge_goods.cpp what the player has bought and may buy.
//
// The server alone grants goods. A purchase that is interrupted anywhere is delivered again by the store, and goes on
// with the check of its receipt.
#pragma once

#include <memory>
#include <optional>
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

// A purchase under way. While it has not expired, the same product cannot be ordered again.
struct RechargeProduct {
    static constexpr int MAX_REQUEST_TIMES = 3;    // how often the check of a receipt is repeated
    static constexpr int PRODUCT_ALIVE_TIME = 60;  // seconds

    protocol::RechargeInfoRaw RechargeInfoRaw;
    std::string OrderId;  // empty for one that was paid before this login
    int64_t Ts = 0;
    std::optional<::PayProduct> PayProduct;  // once the store has told of it
    int RequestTimes = 0;
    int64_t ExpiredTime = 0;
    std::shared_ptr<void> busy;  // the player waits, from the check until the goods are there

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

    // --- Buying for money: the one way for all that has a price. The configuration id names a shop row, a bundle, a
    // recharge id or an activity, as the entrance has it.
    void SendRechargeOrderReqMsg(protocol::RechargeEntrance entrance, int entranceCfgId);
    int GetRechargeId(protocol::RechargeEntrance entrance, int cfgId) const;  // of what is paid; 0 for nothing
    void ConfirmPendingPay(int rechargeId);                                   // its goods have been granted
    void ConfirmQQGamePendingPay(int rechargeId);                             // the hall's window has closed
    void TryShowNoviceBuySuccessTips();  // tells who has bought little so far where his goods are
    void RestoreDependingRechargeForDebug();

    Event<const protocol::RechargeOrderAckMsg&> OnRechargeOrderAckMsgRsp;
    Event<const protocol::RechargeFinishAckMsg&> OnRechargeFinishAckMsgRsp;
    Event<const protocol::RechargeSuccessNtfMsg&> OnRechargeSuccessNtfMsgRsp;  // the goods are his
    Event<int> OnBackendValidationErrorListener;  // the account server's code, 0 without an answer
    Event<PlatformStoreRet> OnPayErrorListener;
    Event<> OnExistingRechargeProductPendingListener;
    Event<const std::string&> OnStoreMissing;  // nothing can be bought for money; the key of a text that tells why
    Event<> OnNoviceBought;                    // he may not know where his goods are
    Event<> OnPaymentDeferred;         // he gets his goods when he has paid; until then the store sells no more of them
    Event<> OnEarlierPaymentDeferred;  // his or another captain's: it stands in the way of what he has ordered now
    Event<> OnEarlierPaymentSettled;   // it stood there, and he can order again
    Event<> OnLateGoods;               // of a purchase that he no longer waits for

    // --- Buying for nothing or for another item. The service itself tells that the player waits, and what goes wrong.
    void SendBuyRechargeShopItemReqMsg(int shopItemId);
    void SendBuyRechargeBundleItemReqMsg(int bundleItemId);
    void SendClaimComboExtraRewardReqMsg(int activityId);
    // These leave both to the caller.
    Reply<protocol::TakeRechargeBundleSacredDialyAwardAckMsg> SendTakeRechargeBundleSacredDailyAwardReqMsg(
        int bundleItemId);
    Reply<protocol::TakeRechargeBundleSacredLevelAwardAckMsg> SendTakeRechargeBundleSacredLevelAwardReqMsg(
        int bundleItemId, int level);
    Reply<protocol::ChooseBundlePersonalItemAckMsg> ChooseBundlePersonalItemReqMsg(int bundleId,
                                                                                   const std::vector<int>& indices);

    // Raised once the state follows the answer, for refusals too.
    Event<const protocol::BuyRechargeShopItemAckMsg&> OnBuyRechargeShopItemAckMsgRsp;
    Event<const protocol::BuyRechargeBundleItemAckMsg&> OnBuyRechargeBundleItemAckMsgRsp;
    Event<const protocol::TakeRechargeBundleSacredDialyAwardAckMsg&> OnTakeRechargeBundleSacredDailyAwardAckMsgRsp;
    Event<const protocol::TakeRechargeBundleSacredLevelAwardAckMsg&> OnTakeRechargeBundleSacredLevelAwardAckMsgRsp;
    Event<const protocol::ChooseBundlePersonalItemAckMsg&> OnChooseBundlePersonalItemAckMsgRsp;
    Event<const protocol::TakeActivityRechargeComboBundleExtraRewardAckMsg&>
        OnTakeActivityRechargeComboBundleExtraRewardAckMsgRsp;
    Event<const protocol::UpdateActivityRechargeComboBundleNtfMsg&> OnUpdateActivityRechargeComboBundleNtfMsgRsp;
    Event<> OnUpdateRiadCardTime;

    // --- What he has bought. Null for what he never has.
    uint32_t RaidCardExpireTime() const { return mData.RechargeRaidCardInfo.expired_time(); }  // 0 without one
    bool IsRaidCardActive() const;
    int RechargeMonthCardTimes() const { return mData.RechargeRaidCardInfo.recharge_month_card_times(); }
    const protocol::RechargeShopItemInfo* GetRechargeShopItemInfo(int shopId) const;
    const protocol::RechargeBundleItemInfo* GetRechargeBundleItemInfo(int bundleId) const;
    void UpdateRechargeShopItemInfo(const protocol::RechargeShopItemInfo& record);
    void UpdateRechargeBundleItemInfo(const protocol::RechargeBundleItemInfo& record);
    void ForgetPurchases(const BundleConfig& bundle);  // it can be bought anew
    void UpdateRechargeRaidCardInfo(const protocol::ClientRechargeMonthCardInfo& record);

    // --- What he may buy or take
    // The server's UTC second from which the row can be bought again; 0 for now.
    static int64_t GetRechargeShopNextAvaBuyTime(const protocol::RechargeShopRaw& row,
                                                 const protocol::RechargeShopItemInfo& record);
    bool IsExistFreeRechargeShopItem(int shopType) const;
    // Whether there is nothing left in a bundle; and whether something in it can be taken now for nothing.
    bool IsRechargeBundleShopRewardAllClaim(const BundleConfig& config, bool* hasFreeRewardClaim = nullptr) const;
    bool IsSubBundleUnlock(const BundleConfig& config, int index) const;
    bool IsComboBundleExtraAllClaimed(const BundleConfig& config) const;  // true while an extra reward waits
    // A bundle that pays at a level of this rise; null for none.
    std::shared_ptr<const BundleConfig> IsHasLevelBundleProgressReward(int srcLevel, int destLevel) const;

    // Something has happened: offers that wait for it open. The activity in the data is filled in for each offer.
    void CheckRechargeBundleShopActivityTrigger(protocol::PreConditionType conditionType, ConditionData data = {});

protected:
    void RegisterResponseMessages() override;

private:
    using Pending = std::shared_ptr<RechargeProduct>;

    template <class Answer, class Request>
    Task<> BuyBusily(Request request);
    Task<> SendOrder(protocol::RechargeOrderReqMsg request);

    // --- The way of a purchase
    Pending CreateRechargeProduct(const protocol::RechargeInfoRaw& row, std::string orderId,
                                  std::optional<PayProduct> payProduct);
    Pending FindPending(const std::string& iapId) const;
    void DropPending(int rechargeId);
    void SendRechargeFinishReqMsg(int paySuccess, const std::string& orderId);
    void OnRechargeOrderAckMsg(const protocol::RechargeOrderAckMsg& answer);
    void OnPayProcessPurchase(const PayProduct& payProduct);
    void OnPayResult(PlatformStoreRet ret, const PayProduct& payProduct);
    Task<> BackendValidation(Pending product);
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
    std::weak_ptr<bool> mOrder;  // that the server has not answered
};
