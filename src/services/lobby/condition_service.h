// Tests the conditions of the table pre_condition: for offers, tasks and features that open one day. Some of them count
// what the player does in an activity, over as many logins as it takes.
#pragma once

#include <string>
#include <unordered_map>
#include <variant>
#include <vector>

#include "base/event.h"
#include "base/names.h"
#include "services/service_base.h"

class CommonItemData;
struct pre_condition_raw;

// What has just happened, for the conditions that ask for it.
struct ObtainData {
    int ActivityId;
    const CommonItemData* Item;
};
struct AccumulatedRechargeData {
    int ActivityId;
    int CurRechargeMoney;
};
struct SpendData {
    int ActivityId;
    int ItemCfgId;
    int Change;  // below 0 for what was spent
};
struct LoginDaysData {
    int Days;
};
using ConditionData = std::variant<std::monostate, ObtainData, AccumulatedRechargeData, SpendData, LoginDaysData>;

// What is counted on the device for each account and activity. The names stand in the keys.
ENUM(ConditionRecord, ObtainShip, ObtainCrew, AccumulatedRecharge, Gacha10x_20, Gacha10x_21, Gacha10x_22, Gacha10x_23,
     Gacha_20, Gacha_21, Gacha_22, Gacha_23, EnergyConsume)

class ConditionService : public ServiceBase {
public:
    void ClearOnLogout() override;

    // An unknown condition holds. One that counts does so each time it is asked: ask once for each event.
    bool CheckCondition(int id, const ConditionData& data = {});
    bool CheckConditions(const std::vector<int>& ids, const std::vector<ConditionData>& data = {});
    // Asks all of them, and gives those that do not hold.
    bool TryCheckConditions(const std::vector<int>& ids, const std::vector<ConditionData>& data,
                            std::vector<const pre_condition_raw*>& failed);

    void TriggerCondition(int id);
    void TriggerConditions(const std::vector<int>& ids);
    Event<const pre_condition_raw&> OnTriggerCondition;

    void SetMoneyLess(int itemCfgId, bool less) { mMoneyLess[itemCfgId] = less; }  // the player lacks this item

    // What has been counted in an activity.
    static int GetActivityConditionRecord(ConditionRecord record, int activityId);
    static void AddActivityConditionRecord(ConditionRecord record, int activityId, int amount);
    static int GetEnterLobbyTimes();  // of today
    static void RecordEnterLobbyTimes();

private:
    bool Check(const pre_condition_raw& condition, const ConditionData& data);

    std::unordered_map<int, bool> mMoneyLess;
};
