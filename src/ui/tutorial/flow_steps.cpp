/*
 * Runs the steps that work without a screen of their own. Each Start passes the completion
 * callback to the base class and then calls End, either at once or when a server answer or loaded
 * data arrives. TutorialStepSkipCondition judges a list of conditions against the player's
 * formation, crews and finished tutorials, and the goto step exposes the result. Two kinds of step
 * share SyncFinishTutorial, which blocks touches until the server replies and drops the tutorial
 * if it refuses.
 */
#include "ui/tutorial/flow_steps.h"

#include "config/campaign_level_raw.h"
#include "config/crews_info_raw.h"
#include "config/tutorial_raw.h"
#include "items/crew_item_data.h"
#include "protocol/battle/battle_settings.pb.h"
#include "protocol/player/tutorial.pb.h"
#include "services/account/custom_data_service.h"
#include "services/crews/crew_service.h"
#include "services/service_manager.h"
#include "services/tutorial/tutorial_service.h"
#include "ui/campaign/campaign_formation_window.h"
#include "ui/common/common_message_box.h"
#include "ui/tutorial/tutorial_controller.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

// Returns false if the saved formation is not loaded yet.
bool HasShipsInFormation(const TutorialCampaignFormationShipCountSkipConfig& wanted) {
    // An unknown level counts as not met, so the condition does not skip anything.
    const campaign_level_raw* level = campaign_level_raw::GetData(wanted.CampaignLevelId);
    if (!level) return false;
    const auto formation =
        Service<CustomDataService>().Get<protocol::FormationSerialization>(KeyOfCampaignTeam(*level));
    const auto isTaken = [](const protocol::BattleTeamInfo& place) { return place.ship_id() != 0; };
    // A place with ship id 0 is free. With ids 5, 0 and 7, two places are taken, so a ShipCount of
    // 2 is met and 3 is not. A ShipCount of 0 is met by any loaded formation, even an empty one.
    return formation && std::ranges::count_if(formation->ships(), isTaken) >= wanted.ShipCount;
}

// Searches the crews of all ships and stops at the first match. Crew entries can be null, so the
// condition is only called with an existing crew.
template <class Condition>
bool HasInstalledCrew(Condition condition) {
    for (const auto& [ship, crews] : Service<CrewService>().GetShipCrews())
        for (const auto& crew : crews)
            if (crew && condition(*crew)) return true;
    return false;
}

// Returns whether the condition is met, or std::nullopt if conditions of this type are ignored.
std::optional<bool> CheckSkip(const TutorialStepSkipConfig& config) {
    using Crew = const CrewItemData&;
    switch (config.SkipType) {
        case ESkipType::CampaignFormationShipCount:
            return HasShipsInFormation(config.CampaignFormationShipCountSkipConfig);
        case ESkipType::TutorialFinish: return Service<TutorialService>().IsTutorialCompleted(config.TutorialId);
        case ESkipType::CombatItemSet:
        // Unlike an ignored type, false takes part in the result: it prevents the skip if IsAnd is
        // set, and otherwise leaves the decision to the other conditions.
        case ESkipType::CombatItemSetMax: return false;
        case ESkipType::CrewSet:
            return HasInstalledCrew([&](Crew crew) { return crew.CrewsInfoRaw()->id == config.CrewCfgId; });
        case ESkipType::CrewSlot:
            return HasInstalledCrew([&](Crew crew) { return crew.CrewsInfoRaw()->slot == config.CrewSlotType; });
        case ESkipType::CrewLevel:
            return HasInstalledCrew(
                [&](Crew crew) { return static_cast<int>(crew.CrewInfo().lv()) >= config.CrewLevel; });
        // IsCanSkip compares this result with a bool. An empty optional equals neither true nor
        // false, so the loop there passes over it.
        default: return std::nullopt;
    }
}

}  // namespace

// Combines the conditions with "and" or "or", and stops as soon as one of them decides. Without a
// list nothing is skipped. An empty list, or one with only ignored types, gives true for "and" and
// false for "or".
bool TutorialStepSkipCondition::IsCanSkip() const {
    if (!mSkipConfigs.Configs) return false;
    const bool needsAll = mSkipConfigs.IsAnd;
    // For "and", the first false returns false; for "or", the first true returns true. Results of
    // false and true thus give false with IsAnd and true without it.
    for (const TutorialStepSkipConfig& config : *mSkipConfigs.Configs)
        if (CheckSkip(config) == !needsAll) return !needsAll;
    return needsAll;
}

void TutorialGotoStepController::Init(const TutorialStepConfig& config) {
    TutorialStepController::Init(config);
    mSkipCondition.Init(config.GoToStepConfig.SkipConfigs);
}

void TutorialGotoStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    // The jump is not made here. IsSkip and GoToStep only tell whether to jump and where to.
    End();
}

// Must be called while a tutorial is playing, even if the configuration names another one to
// report. A SyncTutorialId of 0 or less stands for the playing tutorial.
void TutorialSyncFinishStepController::SyncFinishTutorial(const TutorialStepConfig& config, Callback<void()> callback) {
    using Answer = protocol::FinishTutorialIdAckMsg;
    const TutorialController& playing = Need(TutorialManager::Instance().CurrentTutorialController(), "a tutorial");
    const int id = config.SyncTutorialId > 0 ? config.SyncTutorialId : playing.TutorialRaw().id;
    SetTouchable(false);
    LogInfo("Send finish tutorial id: {}", id);
    const auto onAnswer = [callback](const Answer& answer) {
        // Touches come back before the result is checked, so they also work for the message box
        // after a refusal.
        SetTouchable(true);
        if (answer.ret() == protocol::RcOk) return callback();
        // The callback is not called on this path, so the step that waits for it does not end
        // normally.
        TutorialManager::Instance().DropTutorial();
        CommonMessageBoxData::TryShowServerErrorMessageBox<Answer>(answer.ret(), "LOC_ERROR");
    };
    Service<TutorialService>().SendFinishTutorialIdMsg(id, Guard(&playing, onAnswer));
}

void TutorialSyncFinishStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    // A test run ends the step without telling the server.
    if (IsTest) End();
    else SyncFinishTutorial(mConfig, Guard(this, &TutorialStepController::End));
}

void TutorialCheckAndAutoFinishStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    const auto check = mCheckerFuncMap.find(mConfig.CheckAndAutoFinishConfig.CheckType);
    // The lookup is tested first, because an unknown CheckType has no function to call. Such a
    // step just ends, without a report to the server.
    mIsCanAutoFinish = check != mCheckerFuncMap.end() && check->second(mConfig.CheckAndAutoFinishConfig);
    if (mIsCanAutoFinish)
        TutorialSyncFinishStepController::SyncFinishTutorial(mConfig, Guard(this, &TutorialStepController::End));
    else End();
}

void TutorialPreLoadDataStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    SetTouchable(false);
    if (mConfig.PreLoadDataConfig.PreLoadType == EPreLoadType::CampaignLevelFormation) LoadCampaignFormation();
    else End();
}

void TutorialPreLoadDataStepController::LoadCampaignFormation() {
    const campaign_level_raw* level = campaign_level_raw::GetData(mConfig.PreLoadDataConfig.CampaignLevelId);
    // Without the level there is no key to load, so the step ends instead of waiting for data.
    if (!level) return End();
    // Uses the same key as HasShipsInFormation. Placed before a goto step, this step lets that
    // check see the saved formation.
    Service<CustomDataService>().TryGet<protocol::FormationSerialization>(KeyOfCampaignTeam(*level),
                                                                          Guard(this, [this] { End(); }));
}

void TutorialTriggerStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    const int next = mConfig.TutorialId;  // a copy, because End may destroy the tutorial and this step
    End();
    TutorialManager::Instance().TryStartTutorial(next);
}

void TutorialConfigDataStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    // The step has no action of its own, so it is over as soon as it starts.
    End();
}
