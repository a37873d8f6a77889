// Sends events to the analytics backends. Events before the start of a backend are dropped.
#pragma once

#include <vector>

#include "items/item_list.h"
#include "protocol/activity/activity_types.pb.h"
#include "protocol/item/item_change_source.pb.h"
#include "protocol/player/player_types.pb.h"
#include "services/analytics/analytics_backend.h"

struct BindPlatformInfo;
struct ItemChange;

inline constexpr int kNationWarEnergy = 53;  // item id of the energy for nation wars

class TrackAnalysisManager : public Singleton<TrackAnalysisManager>, public Tracked {
public:
    using Text = const std::string&;

    void RegisterAnalytics(IAnalytics& backend);  // the backend must exist until the program ends
    const std::vector<IAnalytics*>& AnalyticsList() const { return mAnalyticsList; }
    // Sends only the given fields. Track also sends those that all events have in common.
    void TrackEvent(EEvent eventKey, const IAnalytics::Fields& parameters = {});
    void UpdateUserProfiles(const IAnalytics::Properties& properties);
    void PlayerLogin(Text userId);
    void PlayerLogout();
    std::string DistinctId() const { return SensorsAnalyticsHelper::Instance().DistinctId(); }
    std::string DeviceId() const { return SensorsAnalyticsHelper::Instance().AnonymousId(); }

    // --- Start and login. An empty error means success.
    void TrackOpenApp();
    void TrackLoginCheckStart(Text url);
    void TrackLoginCheckEnd(Text url, Text error);
    void TrackServerListStart(Text url);
    void TrackServerListEnd(Text url, Text error);
    void TrackPlayerAttemptLogin(Text channelType);
    void TrackAccountLoginEnd(int errorCode);
    void TrackThirdPartyLoginStart(Text url, Text channel);
    void TrackThirdPartyLoginEnd(Text url, Text error);
    void TrackConnectLoginServerStart();
    void TrackConnectLoginServerEnd(bool isSuccess);
    void TrackVersionCheckStart();
    void TrackVersionCheckEnd(bool isSuccess, Text error);
    void TrackPlayerAuthLoginStart();
    void TrackPlayerAuthLoginEnd(int errorCode);
    void TrackConnectLobbyStart();
    void TrackConnectLobbyEnd(bool isSuccess);
    void TrackPlayerLoginStart();
    void TrackPlayerLoginEnd(int errorCode);

    // --- The connection, the account, errors
    void TrackPlayerAttemptReconnect();
    void TrackPlayerLogout();
    void TrackPlayerDisconnect();
    void TrackWifiWarning(int reason, int timeout);  // 0: server lag of `timeout` milliseconds; 1: a reconnection
    void TrackBindAccount(protocol::ChannelType channelType, Text nickname);
    void TrackUnbindAccount(protocol::ChannelType channelType);
    void TrackError(Text errorCode);                                   // call it when a window cannot show its content
    void TrackError(Text msgName, int errorCode, Text extraErrorMsg);  // call it when an error box was shown

    // --- Updates, downloads, scenes
    void TrackForceUpdate();
    void TrackHotUpdateCfgStart(Text manifests);
    void TrackHotUpdateCfgEnd(Text error);
    void TrackHotUpdateDownloadStart();
    void TrackHotUpdateDownloadEnd(Text error);
    void TrackFullDownloadComplete();
    void TrackPartialDownloadStart(Text session, int64_t size);
    void TrackPartialDownloadEnd(Text session, int64_t duration);
    void TrackSceneLoadProgressStart(Text sceneName);
    void TrackSceneLoadProgressEnd(Text sceneName);

    // --- Payments
    void TrackRechargeChannelStart(Text productId, uint32_t price, Text orderId, Text entrance);
    void TrackRechargeChannelEndFailed(Text productId, Text error);
    void TrackRechargeChannelEndSuccess(Text productId, Text transactionId, Text receipt);
    void TrackRechargeValidationStart(Text productId, uint32_t price, Text orderId, Text receipt);
    void TrackRechargeValidationEnd(Text productId, int code, uint32_t price, Text orderId, Text receipt);
    void TrackRevenue(uint32_t purchaseType, Text productId, uint32_t price, Text orderId, Text entrance,
                      Text googlePurchaseToken);

    // --- Gameplay
    void TrackItemsCountChange(const std::vector<ItemChange>& updatedItems, protocol::ItemChgSource source);
    // To report the energy that a request costs, call RecordRefillItemCount before the request, and TrackRefillItemCost
    // after its answer.
    void RecordRefillItemCount(int itemCfgId);
    void TrackRefillItemCost(int itemCfgId);
    void TrackReceivedEmail(uint64_t emailId, const CommonItemList& items, bool isRead, bool isRceived);
    void TrackGachaShopExchange(int gachaId, int fromPoint, int toPoint, int exchangeItemId);
    void TrackBattlePassPointChange(int activityId, int addPoints, int level, protocol::ActivityBattlePassPayType type);
    void TrackBlessingUpgrade(int shipId, int beforeLv, int newLv, int eatShipCount, int useItemCount);
    void TrackBlessingSkill(int shipId, int useDiamondCount, int skillId);
    void TrackTutorialStep(int guideCfgId, int guideStepIndex, int battleStep, Text configName, bool isStart);
    void TrackBattleTutorialStep(int guideCfgId, int guideStepIndex, int battleStep, Text configName, bool isStart);

    // --- The profile
    void UpdateInitializeProperties(int memSize, int abTestMask);
    void UpdateUniversalBagProperties(const std::vector<ItemChange>* updatedItems = nullptr);  // null updates all items
    void UpdateShipBagProperties();
    void UpdateShipCrewProperties();
    void TryUpdateUserEmail(Text email);  // ignores invalid addresses
    void TryUpdateBoundEmail(Text email);
    void UpdateUserBindingPlatform(const BindPlatformInfo& bindPlatformInfo);
    void UpdateAdvertisingProperties(Text advertisingId, bool trackingEnabled, Text errorMsg);
    void UpdateAccountIdProperties(uint32_t accountId);
    void UpdateLastLoginProperties();
    void UpdateServerCodeNameProperties();
    void UpdateAccountSandbox(bool isSandBox);

private:
    static std::string Or(Text text, const char* ifEmpty) { return text.empty() ? ifEmpty : text; }

    void Track(EEvent eventKey, IAnalytics::Fields fields = {});  // also adds the client's versions and the A/B test
    void TrackPayment(EEvent eventKey, IAnalytics::Fields fields);
    void RefreshCommonDict();
    void OnBindingListUpdated();

    std::vector<IAnalytics*> mAnalyticsList;
    IAnalytics::Fields CommonDict;
    struct ItemPair {
        int EnumId;
        int64_t Count = -1;  // amount at the last RecordRefillItemCount
    };
    std::map<int, ItemPair> CostItemDict{{50, {0}}, {51, {1}}, {52, {2}}, {53, {3}}};
};
