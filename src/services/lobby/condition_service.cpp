/*
 * Decides whether rows of the table pre_condition are met and keeps the totals this needs.
 * CheckCondition looks up the row and Check picks the test by its type: some types read the state
 * of other services, some look at the event passed as ConditionData, and the counting ones also
 * add that event to a total in Preferences, so a check can change stored data. The list versions
 * run the same test for several ids, while TriggerCondition only announces a row to listeners
 * without testing it.
 */
#include "services/lobby/condition_service.h"

#include <cstdlib>

#include "config/pre_condition_raw.h"
#include "config/ship_info_raw.h"
#include "engine/preferences.h"
#include "framework/time_manager.h"
#include "items/ship_item_data.h"
#include "protocol/player/connection.pb.h"
#include "protocol/ship/ship.pb.h"
#include "services/account/login_service.h"
#include "services/battle/battle_info_manager.h"
#include "services/campaign/campaign_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {

uint32_t AccountId() { return Service<LoginService>().LoginAuth().acct_id(); }

// Gives keys such as 7_ObtainShip_3 for account 7 and activity 3. The condition id is not part of
// the key, so conditions using the same record in one activity share a total.
std::string RecordKey(ConditionRecord record, int activityId) {
    return fmt::format("{}_{}_{}", AccountId(), EnumName(record), activityId);
}

// Adds first and then reads, so the total that callers compare with their target already includes
// the current event.
int Count(ConditionRecord record, int activityId, int amount) {
    ConditionService::AddActivityConditionRecord(record, activityId, amount);
    return ConditionService::GetActivityConditionRecord(record, activityId);
}

bool IsAny(int wanted, int value) { return wanted == 0 || wanted == value; }

// With p1 below 1, a single matching ship is enough and nothing is stored. Otherwise p1 ships are
// needed: for p1 = 3 the first two matching ships bring the total to 1 and 2 and fail, and the
// third passes.
bool CheckObtainShips(const pre_condition_raw& condition, const ObtainData& data) {
    // The cast gives null for other kinds of items and for a null Item, so these fail without
    // being counted.
    const auto* ship = dynamic_cast<const ShipItemData*>(data.Item);
    if (!ship || !ship->ShipInfoRaw()) return false;
    const bool matches = IsAny(condition.p2, ship->Rarity()) && IsAny(condition.p3, ship->ShipInfoRaw()->color_type);
    if (condition.p1 < 1) return matches;
    // matches has to come first, because && then skips Count for ships that do not fit.
    return matches && Count(ConditionRecord::ObtainShip, data.ActivityId, 1) >= condition.p1;
}

bool CheckObtainCrew(const pre_condition_raw& condition, const ObtainData& data) {
    constexpr int kAnyCrew = 100000, kAnyAccessory = 100001;
    constexpr int kFirstAccessory = 1000000;
    const auto* crew = dynamic_cast<const CrewItemData*>(data.Item);
    if (!crew) return false;
    // p4 selects the kind by the range of the item id. With a p4 other than these two numbers the
    // condition is not met.
    const bool isKind = (condition.p4 == kAnyAccessory && crew->CfgId() > kFirstAccessory) ||
                        (condition.p4 == kAnyCrew && crew->CfgId() < kFirstAccessory);
    const bool matches = isKind && IsAny(condition.p2, crew->Rarity()) && IsAny(condition.p3, crew->Star()) &&
                         IsAny(condition.p5, static_cast<int>(crew->CrewInfo().lv()));
    if (condition.p1 < 1) return matches;
    return matches && Count(ConditionRecord::ObtainCrew, data.ActivityId, 1) >= condition.p1;
}

// Counts spent summoning tickets, which are the items 20 to 23. ConditionRecord has a value for each of them, in the
// same order, starting with firstRecord.
bool CheckGacha(const pre_condition_raw& condition, const SpendData& data, ConditionRecord firstRecord) {
    constexpr int kFirstTicket = 20;
    if (data.ItemCfgId != condition.p1) return false;
    // For item 22 and Gacha_20 this is Gacha_20 + 22 - 20, which is Gacha_22. p1 must stay within
    // 20 to 23, because 24 would already reach a record of another kind.
    const auto record = static_cast<ConditionRecord>(static_cast<int>(firstRecord) + data.ItemCfgId - kFirstTicket);
    // Spending is a negative change, and AddActivityConditionRecord ignores amounts below 1, so
    // the sign has to go.
    return Count(record, data.ActivityId, std::abs(data.Change)) >= condition.p2;
}

// The date is part of the key, so each day has its own count and nothing needs resetting. Account
// 7 on 9 March 2024 gives EnterLobbyTimes_7_2024_3_9.
std::string EnterLobbyTimesKey() {
    const std::chrono::year_month_day today(
        std::chrono::floor<std::chrono::days>(TimeManager::Instance().ServerUtcTime()));
    return fmt::format("EnterLobbyTimes_{}_{}_{}_{}", AccountId(), static_cast<int>(today.year()),
                       static_cast<unsigned>(today.month()), static_cast<unsigned>(today.day()));
}

}  // namespace

bool ConditionService::CheckCondition(int id, const ConditionData& data) {
    const auto* condition = pre_condition_raw::GetData(id);
    return !condition || Check(*condition, data);
}

// Data belongs to ids by position, and ids beyond its end get an empty event. The loop stops at
// the first failure, so counting conditions after it do not count their event.
bool ConditionService::CheckConditions(const std::vector<int>& ids, const std::vector<ConditionData>& data) {
    for (size_t i = 0; i < ids.size(); ++i)
        if (!CheckCondition(ids[i], i < data.size() ? data[i] : ConditionData())) return false;
    return true;
}

// Goes on after a failure, unlike CheckConditions, so later counting conditions still count their
// event. No null gets into failed, because ids without a row pass.
bool ConditionService::TryCheckConditions(const std::vector<int>& ids, const std::vector<ConditionData>& data,
                                          std::vector<const pre_condition_raw*>& failed) {
    failed.clear();
    for (size_t i = 0; i < ids.size(); ++i)
        if (!CheckCondition(ids[i], i < data.size() ? data[i] : ConditionData()))
            failed.push_back(pre_condition_raw::GetData(ids[i]));
    return failed.empty();
}

void ConditionService::TriggerCondition(int id) {
    if (const auto* condition = pre_condition_raw::GetData(id)) OnTriggerCondition.Raise(*condition);
}

void ConditionService::TriggerConditions(const std::vector<int>& ids) {
    for (const int id : ids) TriggerCondition(id);
}

// The stored totals can stay, as their keys contain the account id. These flags do not, and would
// carry over to the next account.
void ConditionService::ClearOnLogout() { mMoneyLess.clear(); }

bool ConditionService::Check(const pre_condition_raw& condition, const ConditionData& data) {
    // get_if gives null if data holds another kind of event. The cases below then fail before they
    // count anything.
    const auto* obtained = std::get_if<ObtainData>(&data);
    const auto* spent = std::get_if<SpendData>(&data);
    switch (condition.type) {
        case protocol::PctPlayerLv: {
            const auto& user = Service<UserService>().Data().UserInfo;
            return static_cast<int>(user.role().lv()) >= condition.p1;
        }
        case protocol::PctMoneyLess: {
            // An item never reported through SetMoneyLess is not regarded as short, so the
            // condition fails.
            const auto found = mMoneyLess.find(condition.p1);
            return found != mMoneyLess.end() && found->second;
        }
        case protocol::PctObtainShips: return obtained && CheckObtainShips(condition, *obtained);
        case protocol::PctObtainCrew: return obtained && CheckObtainCrew(condition, *obtained);
        case protocol::PctGacha10X: return spent && CheckGacha(condition, *spent, ConditionRecord::Gacha10x_20);
        case protocol::PctGacha: return spent && CheckGacha(condition, *spent, ConditionRecord::Gacha_20);
        case protocol::PctEnterLobby: return GetEnterLobbyTimes() >= condition.p1;
        case protocol::PctAccumulatedRecharge: {
            const auto* paid = std::get_if<AccumulatedRechargeData>(&data);
            // With p1 = 600, a payment of 300 fails and a following one of 400 passes with a total
            // of 700.
            return paid && Count(ConditionRecord::AccumulatedRecharge, paid->ActivityId, paid->CurRechargeMoney) >=
                               condition.p1;
        }
        case protocol::PctEnergyConsume:
            return spent &&
                   Count(ConditionRecord::EnergyConsume, spent->ActivityId, std::abs(spent->Change)) >= condition.p1;
        case protocol::PctLoginDays: {
            const auto* login = std::get_if<LoginDaysData>(&data);
            // The days must be equal: a condition for day 7 is no longer met on day 8.
            return login && login->Days == condition.p1;
        }
        case protocol::PctBattleFailed: {
            const auto& battle = BattleInfoManager::Instance().LatestBattleInfo;
            return battle && battle->ModeType == condition.p1 && !battle->BattleResult->IsPlayerVictory;
        }
        case protocol::PctFinishCampiagn: {
            const auto* played = Service<CampaignService>().CampaignData().GetCampaignLevel(condition.p1);
            return played && played->StatisticsInfo.star() != 0;
        }
        // Types without a case pass, just like unknown ids.
        default: return true;
    }
}

int ConditionService::GetActivityConditionRecord(ConditionRecord record, int activityId) {
    return Preferences::Instance().GetInt(RecordKey(record, activityId));
}

void ConditionService::AddActivityConditionRecord(ConditionRecord record, int activityId, int amount) {
    if (amount <= 0) return;
    auto& preferences = Preferences::Instance();
    preferences.SetInt(RecordKey(record, activityId), GetActivityConditionRecord(record, activityId) + amount);
    preferences.Save();
}

void ConditionService::RecordEnterLobbyTimes() {
    auto& preferences = Preferences::Instance();
    preferences.SetInt(EnterLobbyTimesKey(), GetEnterLobbyTimes() + 1);
    preferences.Save();
}

int ConditionService::GetEnterLobbyTimes() { return Preferences::Instance().GetInt(EnterLobbyTimesKey()); }

SERVICE(ConditionService, 40)
