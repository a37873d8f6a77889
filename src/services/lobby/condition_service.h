// Checks the conditions of the table pre_condition. Some count the player's actions in an activity, across logins.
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

// The event that has just happened, for the conditions that depend on it.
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
    int Change;  // below 0 for spent items
};
struct LoginDaysData {
    int Days;
};
using ConditionData = std::variant<std::monostate, ObtainData, AccumulatedRechargeData, SpendData, LoginDaysData>;

// Counters stored on the device for each account and activity. Their names are part of the storage keys.
ENUM(ConditionRecord, ObtainShip, ObtainCrew, AccumulatedRecharge, Gacha10x_20, Gacha10x_21, Gacha10x_22, Gacha10x_23,
     Gacha_20, Gacha_21, Gacha_22, Gacha_23, EnergyConsume)

class ConditionService : public ServiceBase {
public:
    void ClearOnLogout() override;

    // Returns true if there is no such condition. Some conditions count the calls, so call it only once per event.
    bool CheckCondition(int id, const ConditionData& data = {});
    bool CheckConditions(const std::vector<int>& ids, const std::vector<ConditionData>& data = {});
    // failed: receives the conditions that are not met.
    bool TryCheckConditions(const std::vector<int>& ids, const std::vector<ConditionData>& data,
                            std::vector<const pre_condition_raw*>& failed);

    void TriggerCondition(int id);
    void TriggerConditions(const std::vector<int>& ids);
    Event<const pre_condition_raw&> OnTriggerCondition;

    // less: whether the player does not have enough of this item.
    void SetMoneyLess(int itemCfgId, bool less) { mMoneyLess[itemCfgId] = less; }

    static int GetActivityConditionRecord(ConditionRecord record, int activityId);
    static void AddActivityConditionRecord(ConditionRecord record, int activityId, int amount);
    static int GetEnterLobbyTimes();  // how often the player has entered the lobby today
    static void RecordEnterLobbyTimes();

private:
    bool Check(const pre_condition_raw& condition, const ConditionData& data);

    std::unordered_map<int, bool> mMoneyLess;
};
