/*
 * Gathers what the action cards show from config rows, running activities, opening times and
 * unlock conditions. InitActionInfos() walks the scene's points, turns each usable one into a
 * model and raises one event for the whole list. OnUnlocked() updates the opening state of one
 * model in place and raises an event with its index. The free functions link an action to its
 * limited-time activity and prepare the service's state for entering an action.
 */
#include "ui/special_action/special_action_window_proxy.h"

#include "config/activity_limit_time_special_action_raw.h"
#include "config/l_levels_raw.h"
#include "config/loc.h"
#include "config/pre_condition_raw.h"
#include "config/special_action_info_raw.h"
#include "config/system_config.h"
#include "framework/time_manager.h"
#include "protocol/battle/special_action.pb.h"
#include "protocol/operator_data/event_config.pb.h"
#include "scenes/battle_mode_map.h"
#include "services/battle/super_raid_service.h"
#include "services/lobby/condition_service.h"
#include "services/service_manager.h"

namespace {

using Points = std::vector<Ref<BattleModeScenePointConfig>>;

// Yields an empty list when the collector has no instance, which InitActionInfos() treats like a
// scene without points.
template <class Collector>
Points PointsOf() {
    return Collector::Instance() ? Collector::Instance()->Points : Points();
}

// Uses the server's time, so the device clock has no influence on the weekday.
int Today() { return WeekdayOf(std::chrono::floor<std::chrono::seconds>(TimeManager::Instance().ServerTime())); }

// Finds the first weekday after today, which relies on the list being in ascending order. For {1,
// 3, 5} and today 3 it picks 5 of this week; for today 5 nothing is later, so it picks 1 of next
// week. Today itself is skipped, as the caller asks just for actions that are closed now. An empty
// list gives an empty text.
std::string NextOpening(const std::vector<int32_t>& weekdays, int today) {
    if (weekdays.empty()) return "";
    const auto next = std::ranges::find_if(weekdays, [=](int day) { return day > today; });
    return next != weekdays.end() ? Loc(fmt::format("LOC_SPECIAL_ACTION_OPEN_THISWEEK_{}", *next))
                                  : Loc(fmt::format("LOC_SPECIAL_ACTION_OPEN_NEXTWEEK_{}", weekdays.front()));
}

}  // namespace

bool IsLimitTimeAction(const special_action_info_raw& action) {
    return activity_limit_time_special_action_raw::GetFirstDataIf(
        [&](const auto& row) { return row.relate_special_action_id == action.id; });
}

ActivityInfo* RunningActivityOf(const special_action_info_raw& action) {
    for (ActivityInfo* activity : SpecialActionService::GetValidLimitTimeSpecialActionActivities())
        if (const auto config = SpecialActionService::GetLimitTimeSpecialActionConfig(activity->Id());
            config && static_cast<int>(config->special_action_id()) == action.id)
            return activity;
    return nullptr;
}

// Changes the service's sub type even when it returns false. For a normal action the activity
// isn't looked up at all.
bool ChooseAction(const special_action_info_raw& action) {
    auto& actions = Service<SpecialActionService>();
    const bool isLimitTime = IsLimitTimeAction(action);
    actions.SetSpecialActionSubType(isLimitTime ? SpecialActionSubType::LimitTime : SpecialActionSubType::Normal);
    return !isLimitTime || actions.SetCurrentLimitTimeSpecialActionActivity(action.id);
}

// Checks validity as well as the pointer, because the activity can end after the model was built.
bool ActionInfoItemModel::IsLimitTimeRunning() const {
    return LimitTimeActivityInfo && LimitTimeActivityInfo->IsValid();
}

// Iron Twins disappears while it is closed or its switch is off. Other actions stay visible when
// closed, so that the player can tap them to learn why or to unlock them.
bool ActionInfoItemModel::IsShown() const {
    if (ActionInfoRaw->is_hiden) return false;
    return !SpecialActionService::IsIronTwins(ActionInfoRaw->id) || (SystemConfig::IronTwinsSwitch == 1 && IsOpen);
}

// Clearing the list invalidates references to earlier models, so callers should hold an index
// instead.
void SpecialActionWindowProxy::InitActionInfos(SpecialActionSubType subType) {
    Service<SpecialActionService>().SetSpecialActionSubType(subType);
    mActionInfoItemModelList.clear();
    const Points points = subType == SpecialActionSubType::LimitTime ? PointsOf<LimitTimeSpecialActionPointCollector>()
                                                                     : PointsOf<SpecialActionPointCollector>();
    if (points.empty()) return;
    for (const auto& point : points) {
        // Points with id 0 or without a config row are left out, so a model's index can differ
        // from the index of its point.
        const auto* action = point && point->Id != 0 ? special_action_info_raw::GetData(point->Id) : nullptr;
        if (!action) continue;
        mActionInfoItemModelList.push_back(ModelOf(*action, subType));
        mActionInfoItemModelList.back().PointConfig = point;
    }
    OnActionItemsUpdate.Raise();
}

ActionInfoItemModel SpecialActionWindowProxy::ModelOf(const special_action_info_raw& action,
                                                      SpecialActionSubType subType) const {
    ActionInfoItemModel model;
    model.ActionInfoRaw = &action;
    model.ActionName = Loc<l_levels_raw>(action.name);
    if (subType == SpecialActionSubType::LimitTime) {
        model.LimitTimeActivityInfo = RunningActivityOf(action);
        // The remaining fields keep their defaults, and IsLimitTimeRunning() is false because the
        // activity is null.
        if (!model.LimitTimeActivityInfo) return model;  // the limited-time action is over
    }
    UpdateSpecialItemModel(model);
    // The description covers the first condition, while the check in UpdateSpecialItemModel() is
    // given the whole list.
    const auto* condition =
        action.pre_condition.empty() ? nullptr : pre_condition_raw::GetData(action.pre_condition.front());
    if (condition) model.PreConditionDesc = Loc("LOC_SPECIAL_ACTION_UNLOCK_TIPS", condition->GetDescription());

    const auto fever = Service<SpecialActionService>().GetActivityCrewConfig(action.id);
    model.DropFeverActivityInfo = fever.activity;
    model.DropFeverActivityConfig = fever.config;
    auto& raids = Service<SuperRaidService>();
    // Selects the raid that GetCurrentActivity() returns next. The selection is shared state in
    // the service, so it is made anew for each action and read straight away.
    raids.InitCurrentSuperRaidActivity(protocol::AsrstSpecialAction, action.id);
    const SuperRaidService::Activity raid = raids.GetCurrentActivity();
    model.SuperRaidActivityInfo = raid.activity;
    model.SuperRaidActivityConfig = raid.config;
    return model;
}

// Needs ActionInfoRaw to be set already. It refreshes the opening state and the condition but
// leaves activities and names alone, which makes it enough after an unlock.
void SpecialActionWindowProxy::UpdateSpecialItemModel(ActionInfoItemModel& model) const {
    const special_action_info_raw& action = *model.ActionInfoRaw;
    const SpecialActionOpening opening = Service<SpecialActionService>().IsSpecialActionOpen(action);
    model.IsOpen = opening.isOpen;
    model.EndTime = opening.shownEndTime;
    model.IsConditionUnlock = Service<ConditionService>().CheckConditions(action.pre_condition);
    if (!model.IsOpen) model.OpenLockedTips = NextOpening(action.weekday, Today());
}

void SpecialActionWindowProxy::OnUnlocked(const protocol::UnlockTempSpecialActionAckMsg& answer) {
    // A refused unlock changes no model and raises no event.
    if (answer.ret() != protocol::RcOk) return;
    for (int index = 0; ActionInfoItemModel & model : mActionInfoItemModelList) {
        if (model.ActionInfoRaw->id == static_cast<int>(answer.temp_action().action_cfg_id())) {
            UpdateSpecialItemModel(model);
            // Stops at the first match; the index is that of the card to redraw.
            return OnActionItemUpdate.Raise(index);
        }
        ++index;
    }
}
