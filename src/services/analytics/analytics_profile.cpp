/*
 * Gathers facts about the player from the game's services and passes them as property and value
 * pairs to UpdateUserProfiles. The bag, ship and crew updates first collect their values in one
 * Properties map, then send it with a single call. They return early while mAnalyticsList is
 * empty, which saves the counting. Values are current totals or states, not differences, so call
 * an update after the data behind it has changed.
 */
#include <date/date.h>

#include <array>

#include "framework/settings/global_define.h"
#include "framework/text/text_rule.h"
#include "framework/time_manager.h"
#include "items/crew_item_data.h"
#include "items/ship_item_data.h"
#include "platform/platform_manager.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/bag/universal_bag_service.h"
#include "services/crews/crew_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"

namespace {

// Keys are item ids compared with ItemChange::cfgId. An item without an entry here never reaches
// the profile through UpdateUniversalBagProperties.
const std::map<uint32_t, EProperty> kConcernedItems = {
    {20, EProperty::NormalShipArchives},    {21, EProperty::RareShipArchives}, {22, EProperty::SpecialShipArchives},
    {23, EProperty::LegendaryShipArchives}, {60, EProperty::Supply_assault},   {61, EProperty::Supply_recon},
    {62, EProperty::Supply_firepower},      {63, EProperty::Supply_special},   {50, EProperty::action_point},
    {902, EProperty::Star5_Skill_manual},
};

// Stores the number of items of each grade from 1 to 6 in six properties, starting with `first`.
template <class List>
void CountByGrade(IAnalytics::Properties& properties, EProperty first, const List& items,
                  int (CommonItemData::*gradeOf)() const, const char* gradeName) {
    // Starts at zero and is written out in full, so a grade whose last item is gone is sent as 0
    // instead of keeping its old count.
    std::array<int64_t, 6> counts{};
    for (const auto& item : items) {
        // The outer parentheses are needed, because a call binds tighter than the member pointer
        // operator.
        const int grade = (*item.*gradeOf)();
        if (grade >= 1 && grade <= 6) counts[grade - 1] += item->Amount;
        else LogError("Wrong {} Value. Skip it! {}", gradeName, grade);
    }
    // With first = CommonShip, two items of grade 3 and Amount 1 give counts[2] = 2, stored at
    // CommonShip + 2, which is RareShip.
    for (int i = 0; i < 6; ++i) properties[static_cast<EProperty>(static_cast<int>(first) + i)] = counts[i];
}

// Builds a case-insensitive pattern: dotted atoms or a quoted string, then @, then a domain with
// at least one dot. It has no anchors, so matching the whole text is left to TextRule.
std::string EmailPattern() {
    // The raw string keeps the \x{...} escapes for the regex engine. The ranges leave out
    // surrogates and the private use area.
    const std::string foreign = R"(\x{A0}-\x{D7FF}\x{F900}-\x{FDCF}\x{FDF0}-\x{FFEF})";
    // The hyphen must stay last in the class, otherwise it would form a range.
    const std::string atom = "[a-z0-9!#$%&'*+/=?^_`{|}~" + foreign + "-]+";
    const std::string space = R"((?:(?:[ \t]*\r\n)?[ \t]+)?)";
    const std::string plain = R"([\x01-\x08\x0B\x0C\x0E-\x1F\x7F\x21\x23-\x5B\x5D-\x7E)" + foreign + "]";
    const std::string escaped = R"(\\[\x01-\x09\x0B-\x7F)" + foreign + "]";
    const std::string quoted = "\"(?:" + space + "(?:" + plain + "|" + escaped + "))*" + space + "\"";
    const auto label = [&](const std::string& end) { return end + "(?:[a-z0-9._~" + foreign + "-]*" + end + ")?"; };
    return "(?i)(?:" + atom + "(?:\\." + atom + ")*|" + quoted + ")@" + label("[a-z0-9" + foreign + "]") + "\\." +
           label("[a-z" + foreign + "]") + "\\.?";
}

}  // namespace

void TrackAnalysisManager::UpdateInitializeProperties(int memSize, int abTestMask) {
    UpdateUserProfiles({{EProperty::latest_ram_size, memSize}, {EProperty::ab_test_mask, abTestMask}});
}

// A null list sends all concerned items, while an empty list selects none. A change of item 20
// alone sends just NormalShipArchives, with the whole amount now in the bag.
void TrackAnalysisManager::UpdateUniversalBagProperties(const std::vector<ItemChange>* updatedItems) {
    if (mAnalyticsList.empty()) return;
    UniversalBagData& bag = Service<UniversalBagService>().Data();
    IAnalytics::Properties properties;
    for (const auto& [item, property] : kConcernedItems)
        if (!updatedItems || std::ranges::count(*updatedItems, item, &ItemChange::cfgId) > 0)
            properties[property] = static_cast<int32_t>(bag.GetItemAmount(static_cast<int>(item)));
    UpdateUserProfiles(properties);
}

// Counts the ships twice, by rarity and by star. The two runs of properties don't overlap, so they
// share one map.
void TrackAnalysisManager::UpdateShipBagProperties() {
    if (mAnalyticsList.empty()) return;
    const auto& ships = Service<ShipBagService>().GetAllShip();
    IAnalytics::Properties properties;
    CountByGrade(properties, EProperty::CommonShip, ships, &CommonItemData::Rarity, "Rarity");
    CountByGrade(properties, EProperty::Star1Ship, ships, &CommonItemData::Star, "Star");
    UpdateUserProfiles(properties);
}

void TrackAnalysisManager::UpdateShipCrewProperties() {
    if (mAnalyticsList.empty()) return;
    IAnalytics::Properties properties;
    CountByGrade(properties, EProperty::EquipmentS1, Service<CrewService>().GetBagCrews(), &CommonItemData::Star,
                 "Crew Star");
    UpdateUserProfiles(properties);
}

// Text that fails the pattern or the length limits is dropped silently, and the email property is
// not sent.
void TrackAnalysisManager::TryUpdateUserEmail(Text email) {
    constexpr int kMaxEmailAddressLength = 64;
    if (TextRule(EmailPattern(), 1, kMaxEmailAddressLength).Allows(email))
        UpdateUserProfiles({{EProperty::email, email}});
}

// Tests only for empty text, not for the form of an address, so that a blank does not replace an
// earlier value.
void TrackAnalysisManager::TryUpdateBoundEmail(Text email) {
    if (!email.empty()) UpdateUserProfiles({{EProperty::bound_email, email}});
}

// Sends 0 as well as 1, so unbinding is reported too. Channel types without a property are
// ignored.
void TrackAnalysisManager::UpdateUserBindingPlatform(const BindPlatformInfo& bindPlatformInfo) {
    const int isBound = bindPlatformInfo.IsBind;
    switch (static_cast<EChannelType>(bindPlatformInfo.ChannelType)) {
        case EChannelType::GooglePlay: return UpdateUserProfiles({{EProperty::is_bound_google, isBound}});
        case EChannelType::FaceBook: return UpdateUserProfiles({{EProperty::is_bound_facebook, isBound}});
        case EChannelType::AppleStore: return UpdateUserProfiles({{EProperty::is_bound_apple, isBound}});
        default: return;
    }
}

void TrackAnalysisManager::OnBindingListUpdated() {
    for (const BindPlatformInfo& info : PlatformManager::Instance().BindPlatformInfos()) {
        UpdateUserBindingPlatform(info);
        // The nickname may be an ordinary name, so it goes through the check in
        // TryUpdateUserEmail. If several bound platforms have an address as nickname, each one
        // sends the same property, in list order.
        if (info.IsBind) TryUpdateUserEmail(info.NickName);
    }
}

void TrackAnalysisManager::UpdateAdvertisingProperties(Text advertisingId, bool trackingEnabled, Text errorMsg) {
    UpdateUserProfiles({{EProperty::AdId, Or(advertisingId, "UnknownID")},
                        {EProperty::TrackingEnabled, trackingEnabled},
                        {EProperty::AdIdReqError, Or(errorMsg, "NoError")}});
}

void TrackAnalysisManager::UpdateAccountIdProperties(uint32_t accountId) {
    UpdateUserProfiles({{EProperty::AccountId, accountId}});
}

void TrackAnalysisManager::UpdateLastLoginProperties() {
    // Gives text of the form YYYY-MM-DD HH:MM:SS in UTC, without naming the zone. %T adds decimals
    // if the time point is finer than seconds.
    UpdateUserProfiles({{EProperty::last_login, date::format("%F %T", TimeManager::Instance().ServerUtcTime())}});
}

void TrackAnalysisManager::UpdateServerCodeNameProperties() {
    UpdateUserProfiles({{EProperty::codename, GlobalDefine::SERVER_CODE_NAME}});
}

void TrackAnalysisManager::UpdateAccountSandbox(bool isSandBox) {
    UpdateUserProfiles({{EProperty::sandbox, int{isSandBox}}});
}
