/*
 * Turns moments of the game into analytics events by packing the arguments into fields and handing
 * them to Track; payments pass through TrackPayment, which adds the channels. Longer steps are
 * reported as a start and an end event. The numbered fields such as p1 and str1 change their
 * meaning from event to event, so moving a value to another field changes the data. The item
 * methods share CostItemDict, which decides whether a decrease is reported by
 * TrackItemsCountChange or by the pair RecordRefillItemCount and TrackRefillItemCost.
 */
#include "config/system_config.h"
#include "engine/device.h"
#include "engine/draw/graphics_card.h"
#include "engine/preferences.h"
#include "items/common_item_data.h"
#include "platform/platform_manager.h"
#include "platform/system_information.h"
#include "services/analytics/attribution.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/bag/universal_bag_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {

// Stands in for an empty error text. SensorsAnalyticsHelper drops empty texts, so without it the
// end event of a successful step would lack the field.
constexpr char kNoError[] = "No Error";
// Only the presence of this key counts; its value is never read here.
constexpr char kFirstInstallKey[] = "FirstInstallKey";

// Reads the profile at each call, so an event carries the level that the player has when it is
// sent.
uint32_t PlayerLevel() { return Service<UserService>().Data().UserInfo.role().lv(); }

// The energy of the nation war has its limit in SystemConfig, so the bag is asked only about other
// items.
int LimitOfItem(int itemCfgId) {
    return itemCfgId == kNationWarEnergy ? SystemConfig::NationWarEnergyRecoverNumber
                                         : Service<UniversalBagService>().Data().GetItemLimit(itemCfgId);
}

// Packs three numbers into guide_id: guide 12, step 3 and battle step 45 give 12030045. The id is
// unique only for steps below 100 and battle steps below 10000, since step 100 of guide 12 would
// equal step 0 of guide 13. The int arithmetic also limits guideCfgId to about 2147.
IAnalytics::Fields GuideFields(int guideCfgId, int guideStepIndex, int battleStep, const std::string& configName) {
    return {{EField::guide_cfg_id, guideCfgId},
            {EField::guide_step_index, guideStepIndex},
            {EField::guide_battle_step_index, battleStep},
            {EField::guide_id, guideCfgId * 1'000'000 + guideStepIndex * 10'000 + battleStep},
            {EField::guide_cfg_name, configName}};
}

}  // namespace

// --- Start and login

void TrackAnalysisManager::TrackOpenApp() {
    // Runs once per installation, as long as the preferences are kept. The call to AdjustHelper
    // belongs to this first start too, although its name suggests every start.
    if (Preferences& preferences = Preferences::Instance(); !preferences.HasKey(kFirstInstallKey)) {
        preferences.SetInt(kFirstInstallKey, 0);
        TrackEvent(EEvent::device_first_add);
        // Saved at once, so that a crash later in the start does not make the next one count as
        // the first again.
        preferences.Save();
        AdjustHelper::TrackOpenApp();
    }
    const SystemInformation& system = SystemInformation::Instance();
    const GraphicsCard& card = GraphicsCard::Instance();
    // Sent at every call and not just at the first start, so changes such as another system
    // language show up.
    Track(EEvent::device_info, {{EField::device_type, system.DeviceType},
                                {EField::graphic_device_name, card.name},
                                {EField::graphic_device_version, card.version},
                                {EField::graphic_memory_size, system.GraphicMemorySize()},
                                {EField::graphic_shader_level, card.shaderLevel},
                                {EField::system_language, system.SystemLanguage()},
                                {EField::device_soc, system.DeviceSoc()},
                                {EField::processor_count, system.ProcessorCount()},
                                {EField::processor_score, system.ProcessorTotalFrequency()},
                                {EField::memory_size, system.MemSize()},
                                {EField::screen_dpi, system.ScreenDPI()},
                                {EField::support_computer_shader, card.hasComputeShaders},
                                {EField::support_astc, card.hasASTC},
                                {EField::is_tablet, system.IsTablet()},
                                {EField::is_simulator, system.IsEmulator()},
                                {EField::str4, system.GraphicDeviceInfo()}});
}

void TrackAnalysisManager::TrackLoginCheckStart(Text url) {
    Track(EEvent::login_check_start_client, {{EField::str1, url}});
}

// Repeats the url of the start event in str1, so that the two can be matched. The server list and
// third party login events work the same way.
void TrackAnalysisManager::TrackLoginCheckEnd(Text url, Text error) {
    Track(EEvent::login_check_end_client, {{EField::str1, url}, {EField::str2, Or(error, kNoError)}});
}

void TrackAnalysisManager::TrackServerListStart(Text url) {
    Track(EEvent::server_list_start_client, {{EField::str1, url}});
}

void TrackAnalysisManager::TrackServerListEnd(Text url, Text error) {
    Track(EEvent::server_list_end_client, {{EField::str1, url}, {EField::str2, Or(error, kNoError)}});
}

void TrackAnalysisManager::TrackPlayerAttemptLogin(Text channelType) {
    // The leading :: selects the free function, even if the class has a member of the same name.
    Track(EEvent::account_login_client, {{EField::unity_device_id, ::DeviceId()}, {EField::channel_type, channelType}});
}

// Here p1 carries a code, as in TrackPlayerAuthLoginEnd and TrackPlayerLoginEnd. In
// TrackConnectLoginServerEnd, TrackVersionCheckEnd and TrackConnectLobbyEnd it is a success flag
// instead, so p1 can be read only together with the event.
void TrackAnalysisManager::TrackAccountLoginEnd(int errorCode) {
    Track(EEvent::account_login_end_client, {{EField::p1, errorCode}});
}

void TrackAnalysisManager::TrackThirdPartyLoginStart(Text url, Text channel) {
    Track(EEvent::third_party_login_start_client, {{EField::str1, url}, {EField::channel, channel}});
}

// The channel is passed only at the start; the end has to be joined to it by the url.
void TrackAnalysisManager::TrackThirdPartyLoginEnd(Text url, Text error) {
    Track(EEvent::third_party_login_end_client, {{EField::str1, url}, {EField::str2, Or(error, kNoError)}});
}

// Passes no fields, unlike the events with a url, so this method gives nothing that links the
// start to its end.
void TrackAnalysisManager::TrackConnectLoginServerStart() { Track(EEvent::connect_login_server_start_client); }

void TrackAnalysisManager::TrackConnectLoginServerEnd(bool isSuccess) {
    // Converts the flag explicitly, so that it is sent as the number 1 or 0 and not as a bool.
    Track(EEvent::connect_login_server_end_client, {{EField::p1, int{isSuccess}}});
}

void TrackAnalysisManager::TrackVersionCheckStart() { Track(EEvent::version_check_start_client); }

// The error text is in str1 here, whereas the login events with a url and the hot update events
// put it in str2.
void TrackAnalysisManager::TrackVersionCheckEnd(bool isSuccess, Text error) {
    Track(EEvent::version_check_end_client, {{EField::p1, int{isSuccess}}, {EField::str1, Or(error, kNoError)}});
}

void TrackAnalysisManager::TrackPlayerAuthLoginStart() { Track(EEvent::player_auth_login_start_client); }

void TrackAnalysisManager::TrackPlayerAuthLoginEnd(int errorCode) {
    Track(EEvent::player_auth_login_end_client, {{EField::p1, errorCode}});
}

void TrackAnalysisManager::TrackConnectLobbyStart() { Track(EEvent::connect_lobby_start_client); }

void TrackAnalysisManager::TrackConnectLobbyEnd(bool isSuccess) {
    Track(EEvent::connect_lobby_end_client, {{EField::p1, int{isSuccess}}});
}

void TrackAnalysisManager::TrackPlayerLoginStart() { Track(EEvent::player_login_start_client); }

void TrackAnalysisManager::TrackPlayerLoginEnd(int errorCode) {
    Track(EEvent::player_login_end_client, {{EField::p1, errorCode}});
}

// --- The connection, the account, errors

void TrackAnalysisManager::TrackPlayerAttemptReconnect() { Track(EEvent::account_reconnect_client); }

void TrackAnalysisManager::TrackPlayerLogout() { Track(EEvent::account_logout_client); }

void TrackAnalysisManager::TrackPlayerDisconnect() { Track(EEvent::account_disconnect_client); }

void TrackAnalysisManager::TrackWifiWarning(int reason, int timeout) {
    Track(EEvent::wifi_warning_client, {{EField::p1, reason}, {EField::p2, timeout}});
}

// Also hands the nickname to TryUpdateUserEmail, so binding an account can affect more than this
// one event. TrackUnbindAccount has no counterpart that takes it back.
void TrackAnalysisManager::TrackBindAccount(protocol::ChannelType channelType, Text nickname) {
    Track(EEvent::bind_account_client, {{EField::str1, ChannelName(channelType)}, {EField::str2, nickname}});
    TryUpdateUserEmail(nickname);
}

void TrackAnalysisManager::TrackUnbindAccount(protocol::ChannelType channelType) {
    Track(EEvent::unbind_account_client, {{EField::str1, ChannelName(channelType)}});
}

// The argument types choose the event: a text alone goes to error_events, while the overload with
// a message name and a numeric code goes to error_client.
void TrackAnalysisManager::TrackError(Text errorCode) { Track(EEvent::error_events, {{EField::str1, errorCode}}); }

void TrackAnalysisManager::TrackError(Text msgName, int errorCode, Text extraErrorMsg) {
    Track(EEvent::error_client,
          {{EField::p1, errorCode}, {EField::str1, msgName}, {EField::str2, Or(extraErrorMsg, "UnknownError")}});
}

// --- Updates, downloads, scenes

void TrackAnalysisManager::TrackForceUpdate() { Track(EEvent::force_update_client); }

void TrackAnalysisManager::TrackHotUpdateCfgStart(Text manifests) {
    Track(EEvent::hot_update_cfg_start_client, {{EField::str1, manifests}});
}

// Uses str2 although str1 is free here; in the start event str1 holds the manifests.
void TrackAnalysisManager::TrackHotUpdateCfgEnd(Text error) {
    Track(EEvent::hot_update_cfg_end_client, {{EField::str2, Or(error, kNoError)}});
}

void TrackAnalysisManager::TrackHotUpdateDownloadStart() { Track(EEvent::hot_update_download_start_client); }

void TrackAnalysisManager::TrackHotUpdateDownloadEnd(Text error) {
    Track(EEvent::hot_update_download_end_client, {{EField::str2, Or(error, kNoError)}});
}

void TrackAnalysisManager::TrackFullDownloadComplete() { Track(EEvent::full_download_complete_client); }

// The session in str1 links this event to its end. Note that p1 is the size here but the duration
// in TrackPartialDownloadEnd.
void TrackAnalysisManager::TrackPartialDownloadStart(Text session, int64_t size) {
    Track(EEvent::partial_download_start_client, {{EField::str1, session}, {EField::p1, size}});
}

void TrackAnalysisManager::TrackPartialDownloadEnd(Text session, int64_t duration) {
    Track(EEvent::partial_download_end_client, {{EField::str1, session}, {EField::p1, duration}});
}

void TrackAnalysisManager::TrackSceneLoadProgressStart(Text sceneName) {
    Track(EEvent::scene_load_progress_start_client, {{EField::str1, sceneName}});
}

void TrackAnalysisManager::TrackSceneLoadProgressEnd(Text sceneName) {
    Track(EEvent::scene_load_progress_end_client, {{EField::str1, sceneName}});
}

// --- Payments

void TrackAnalysisManager::TrackPayment(EEvent eventKey, IAnalytics::Fields fields) {
    // The login platform may be null, for example before a login; the channel is then sent as
    // "Unknown" instead of being left out.
    const ThirdPlatform* platform = PlatformManager::Instance().LoginPlatform();
    // The fields are a copy of their own, so adding to them does not affect the caller. The
    // assignment replaces a channel that the caller may have set.
    fields[EField::channel] = platform ? ChannelName(platform->ChannelType) : "Unknown";
    // Fixed for all payments and independent of the platform used for the login.
    fields[EField::download_channel] = ChannelName(protocol::ChannelType_GooglePlay);
    Track(eventKey, std::move(fields));
}

// Carries the order id, as the validation and revenue events do. The two channel end events lack
// it, so str1 with the product id is the one value from the caller that all payment events share.
void TrackAnalysisManager::TrackRechargeChannelStart(Text productId, uint32_t price, Text orderId, Text entrance) {
    TrackPayment(EEvent::recharge_channel_start_client, {{EField::str1, productId},
                                                         {EField::recharge_price, price},
                                                         {EField::server_order_id, orderId},
                                                         {EField::recharge_entrance, entrance}});
}

// Shares its event with TrackRechargeChannelEndSuccess. A failure is recognized by "Nothing" in
// str3, and str2 then holds the error instead of a transaction id.
void TrackAnalysisManager::TrackRechargeChannelEndFailed(Text productId, Text error) {
    TrackPayment(EEvent::recharge_channel_end_client,
                 {{EField::str1, productId}, {EField::str2, Or(error, "Unknown Error")}, {EField::str3, "Nothing"}});
}

// An empty receipt becomes "Empty Receipt", which keeps str3 present and distinct from the
// "Nothing" of a failure.
void TrackAnalysisManager::TrackRechargeChannelEndSuccess(Text productId, Text transactionId, Text receipt) {
    TrackPayment(
        EEvent::recharge_channel_end_client,
        {{EField::str1, productId}, {EField::str2, transactionId}, {EField::str3, Or(receipt, "Empty Receipt")}});
}

// The receipt has no fallback here, so SensorsAnalyticsHelper leaves out str3 if it is empty.
void TrackAnalysisManager::TrackRechargeValidationStart(Text productId, uint32_t price, Text orderId, Text receipt) {
    TrackPayment(EEvent::recharge_validate_start_client, {{EField::str1, productId},
                                                          {EField::recharge_price, price},
                                                          {EField::server_order_id, orderId},
                                                          {EField::str3, receipt}});
}

// Repeats the fields of the start event and adds the result code in p1, so the end can be
// evaluated without joining the two.
void TrackAnalysisManager::TrackRechargeValidationEnd(Text productId, int code, uint32_t price, Text orderId,
                                                      Text receipt) {
    TrackPayment(EEvent::recharge_validate_end_client, {{EField::str1, productId},
                                                        {EField::p1, code},
                                                        {EField::recharge_price, price},
                                                        {EField::server_order_id, orderId},
                                                        {EField::str3, receipt}});
}

// Sends the purchase token in its own field instead of a receipt in str3. It also reads the
// player's level, so the profile must be available.
void TrackAnalysisManager::TrackRevenue(uint32_t purchaseType, Text productId, uint32_t price, Text orderId,
                                        Text entrance, Text googlePurchaseToken) {
    TrackPayment(EEvent::recharge_recharge_client, {{EField::purchase_type, purchaseType},
                                                    {EField::str1, productId},
                                                    {EField::recharge_price, price},
                                                    {EField::server_order_id, orderId},
                                                    {EField::recharge_entrance, entrance},
                                                    {EField::google_purchase_token, googlePurchaseToken},
                                                    {EField::player_lv, PlayerLevel()}});
}

// --- Gameplay

void TrackAnalysisManager::TrackGachaShopExchange(int gachaId, int fromPoint, int toPoint, int exchangeItemId) {
    // Sends the signed change and the new balance: going from 120 to 90 points gives -30 in p1 and
    // 90 in p2. The old balance can be recovered as p2 - p1 = 120.
    Track(EEvent::gacha_shop_point_client, {{EField::gacha_id, gachaId},
                                            {EField::p1, toPoint - fromPoint},
                                            {EField::p2, toPoint},
                                            {EField::p3, exchangeItemId}});
}

void TrackAnalysisManager::TrackBattlePassPointChange(int activityId, int addPoints, int level,
                                                      protocol::ActivityBattlePassPayType type) {
    // The pay type is sent as its number, while TrackItemsCountChange sends its source by name.
    // Renumbering the enum would therefore change the meaning of p3.
    Track(EEvent::battlepass_point_add,
          {{EField::activity_id, activityId}, {EField::p1, addPoints}, {EField::p2, level}, {EField::p3, int{type}}});
}

void TrackAnalysisManager::TrackBlessingUpgrade(int shipId, int beforeLv, int newLv, int eatShipCount,
                                                int useItemCount) {
    // Sends both levels instead of their difference, so an upgrade across several levels stays a
    // single event.
    Track(EEvent::ship_blessing_lvup_client, {{EField::ship_id, shipId},
                                              {EField::p1, beforeLv},
                                              {EField::p2, newLv},
                                              {EField::p3, eatShipCount},
                                              {EField::p4, useItemCount}});
}

// The skill id is converted to text because str1 holds texts in the other events as well; the
// diamonds spent stay a number in p1.
void TrackAnalysisManager::TrackBlessingSkill(int shipId, int useDiamondCount, int skillId) {
    Track(EEvent::ship_blessing_skill_client,
          {{EField::ship_id, shipId}, {EField::p1, useDiamondCount}, {EField::str1, std::to_string(skillId)}});
}

void TrackAnalysisManager::TrackItemsCountChange(const std::vector<ItemChange>& updatedItems,
                                                 protocol::ItemChgSource source) {
    for (const auto& [cfgId, change] : updatedItems) {
        const auto item = static_cast<int>(cfgId);
        // For items in CostItemDict only gains are sent here: +5 is reported and -5 is skipped,
        // because TrackRefillItemCost reports their decreases, which would otherwise count twice.
        // Other items are reported for any change.
        if (CostItemDict.contains(item) && change < 1) continue;
        // Sends ten times the item id in p0, so item 1203 appears as 12030. TrackRefillItemCost
        // takes p0 from the EnumId in CostItemDict instead, so the two must agree for an item to
        // be recognized in both.
        Track(EEvent::items_change_client, {{EField::player_lv, PlayerLevel()},
                                            {EField::p0, cfgId * 10},
                                            {EField::p2, change},
                                            {EField::p3, LimitOfItem(item)},
                                            {EField::str1, protocol::ItemChgSource_Name(source)}});
    }
}

// Takes the amount before spending as the basis for TrackRefillItemCost. Call it right before the
// item is spent, because gains in between would hide part of the cost. Items outside CostItemDict
// are ignored.
void TrackAnalysisManager::RecordRefillItemCount(int itemCfgId) {
    if (const auto cost = CostItemDict.find(itemCfgId); cost != CostItemDict.end())
        cost->second.Count = Service<UniversalBagService>().Data().GetItemAmount(itemCfgId);
}

void TrackAnalysisManager::TrackRefillItemCost(int itemCfgId) {
    const auto cost = CostItemDict.find(itemCfgId);
    // With a recorded amount of 0 there was nothing to spend, so no cost can be computed.
    if (cost == CostItemDict.end() || cost->second.Count <= 0) return;
    // A recorded 50 and a current 42 give -8, which is sent; a current 55 gives +5, which is left
    // to TrackItemsCountChange. The recorded amount stays as it is, so a second call without a new
    // RecordRefillItemCount would report the same decrease again.
    const int64_t change = Service<UniversalBagService>().Data().GetItemAmount(itemCfgId) - cost->second.Count;
    if (change >= 0) return;
    // Has no source in str1, because only the two amounts are known here and not what the item was
    // spent on.
    Track(EEvent::items_change_client, {{EField::player_lv, PlayerLevel()},
                                        {EField::p0, cost->second.EnumId},
                                        {EField::p2, change},
                                        {EField::p3, LimitOfItem(itemCfgId)}});
}

void TrackAnalysisManager::TrackReceivedEmail(uint64_t emailId, const CommonItemList& items, bool isRead,
                                              bool isRceived) {
    std::string attachments;
    // Joins id and amount with a separator after each item: 5 of item 101 and 1 of item 102 give
    // "101,5|102,1|". Without items the text is empty, and SensorsAnalyticsHelper omits the field.
    for (const auto& item : items) attachments += fmt::format("{},{}|", item->CfgId(), item->Amount);
    Track(EEvent::received_email, {{EField::p1, static_cast<int32_t>(emailId)},
                                   {EField::str1, attachments},
                                   {EField::p2, int{isRead}},
                                   {EField::p3, int{isRceived}}});
}

// The flag selects the event while the fields stay the same, so a start and its completion can be
// matched by guide_id.
void TrackAnalysisManager::TrackTutorialStep(int guideCfgId, int guideStepIndex, int battleStep, Text configName,
                                             bool isStart) {
    Track(isStart ? EEvent::guide_start_client : EEvent::guide_complete_client,
          GuideFields(guideCfgId, guideStepIndex, battleStep, configName));
}

// Builds the same fields as TrackTutorialStep but uses separate events, so steps inside battles
// are told apart by the event and not by guide_id.
void TrackAnalysisManager::TrackBattleTutorialStep(int guideCfgId, int guideStepIndex, int battleStep, Text configName,
                                                   bool isStart) {
    Track(isStart ? EEvent::guide_battle_start_client : EEvent::guide_battle_complete_client,
          GuideFields(guideCfgId, guideStepIndex, battleStep, configName));
}
