/*
 * Takes the player from a task's target to the place where it can be done. Start looks up the
 * target's row, stops if the feature it needs is locked, and derives the path of a guide asset
 * from the type and parameters. Most targets play the guide and open their page from its loaded
 * callback; the two crew targets open the hangar first and play the guide from there. The Jump
 * functions can also be called on their own, and the campaign ones replace a difficulty of 0 by
 * the one the player is to play next.
 */
#include "ui/tasks/task_guide_controller.h"

#include <optional>

#include "config/campaign_level_raw.h"
#include "config/crews_info_raw.h"
#include "config/item_raw.h"
#include "config/mode_list_raw.h"
#include "config/special_action_info_raw.h"
#include "config/special_action_level_raw.h"
#include "config/task_target_raw.h"
#include "config/task_types.h"
#include "framework/assets/asset_paths.h"
#include "protocol/battle/battle_team.pb.h"
#include "protocol/fleet/fleet_queries.pb.h"
#include "services/account/login_service.h"
#include "services/campaign/campaign_service.h"
#include "services/crews/crew_service.h"
#include "services/fleet/fleet_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"
#include "services/special_action/special_action_service.h"
#include "ui/campaign/campaign_formation_window.h"
#include "ui/campaign/campaign_window.h"
#include "ui/campaign/level_select_window.h"
#include "ui/common/ask_server.h"
#include "ui/common/unlock_button_controller.h"
#include "ui/fleet/fleet_create_window.h"
#include "ui/fleet/fleet_window.h"
#include "ui/fleet_boss/fleet_boss_scene_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/portal_window.h"
#include "ui/hangar/ships_main_window.h"
#include "ui/jump/jump_guide_controller.h"
#include "ui/lobby/lobby_window.h"
#include "ui/special_action/formation_window.h"
#include "ui/special_action/level_select_window.h"
#include "ui/special_action/special_action_window.h"
#include "ui/special_action/unlock_tips_window.h"
#include "ui/tasks/task_target_guide_window.h"

namespace {

// These types belong to ClientTaskTypes, not TaskType, so they are kept as numbers that can be
// compared with the raw type and used as case labels.
constexpr int kRaidStrikeFirst = static_cast<int>(ClientTaskTypes::ClientTaskRaidKillEnemyFirstRound);
constexpr int kLevelPlaceBuff = static_cast<int>(ClientTaskTypes::ClientTaskClearLevelPlaceBuff);
constexpr int kLevelRemoveBuff = static_cast<int>(ClientTaskTypes::ClientTaskClearLevelRemoveBuff);
constexpr int kLevelUseSkill = static_cast<int>(ClientTaskTypes::ClientTaskClearLevelPlaceBuffUseSkill);

using Feature = std::optional<protocol::SystemFunctionType>;

// Returns the feature that must be unlocked for the target, or nothing if Start has no lock to
// check.
Feature FeatureOf(const task_target_raw& target) {
    if (target.type == kRaidStrikeFirst) return protocol::SysPvpraid;
    switch (TaskType(target.type)) {
        case TaskType::CollectItemCount:
        case TaskType::RaidRank:
        case TaskType::RaidDefenceTeam:
        case TaskType::RaidDefenceBattleCount:
        case TaskType::BattleAliveCount: return protocol::SysPvpraid;
        case TaskType::UpgradeGreatHall: return protocol::SysGreatHall;
        case TaskType::UpgradeCrewCount:
        case TaskType::CrewUpgradeLevel: return protocol::SysCrew;
        case TaskType::InFleet:
        case TaskType::GainFleetActivity: return protocol::SysFleet;
        case TaskType::AttackFleetBossCount: return protocol::SysFleetBoss;
        // For battles and sunk ships the mode decides the feature, but they keep it in different
        // parameters: int_param1 here and int_param5 below.
        case TaskType::BattleCount: return mode_list_raw::FeatureOf(target.int_param1);
        case TaskType::KillShipCount: return mode_list_raw::FeatureOf(target.int_param5);
        default: return {};
    }
}

// Does nothing for a mode other than these two.
void JumpLevelOfMode(int mode, int levelId) {
    if (mode == protocol::BattleModeSpecialAction) TaskGuideController::JumpSpecialActionLevel(levelId);
    if (mode == protocol::BattleModeCampaign) TaskGuideController::JumpCampaignLevel(levelId);
}

// With no level but a difficulty, opens the map: int_param1 = 0 and int_param2 = 2 show the
// campaign at difficulty 2. Otherwise int_param1 is a level id and int_param3 its mode.
void JumpClearLevel(const task_target_raw& target) {
    if (target.int_param1 == 0 && target.int_param2 > 0) TaskGuideController::JumpCampaign(target.int_param2);
    else JumpLevelOfMode(target.int_param3, target.int_param1);
}

// Goes as deep as the target is specific. Campaign 0, level 0, hard 2 opens the map at difficulty
// 2; campaign 3, level 0, hard 2 opens chapter 3 at that difficulty; campaign 3, level 4, hard 2
// looks up the id of that one level. If no row matches, no page opens.
void JumpCampaignCrew(int campaign, int level, int hard) {
    using namespace TaskGuideController;
    if (level == 0 && campaign == 0 && hard > 0) return JumpCampaign(hard);
    if (level == 0 && campaign > 0) return JumpCampaignLevel(campaign, hard);
    const auto* row = campaign_level_raw::GetFirstDataIf(
        [&](const auto& one) { return one.campaign == campaign && one.level == level && one.hard == hard; });
    if (row) JumpCampaignLevel(row->id);
}

// Opens the page for a target. The meaning of the parameters depends on the type, and for a type
// without a case no page opens, which leaves the guide to lead the player.
void JumpToTarget(const task_target_raw& target) {
    using namespace TaskGuideController;
    const int p1 = target.int_param1, p2 = target.int_param2, p3 = target.int_param3;
    // The client types are matched as plain numbers first; what remains is read as a TaskType.
    switch (target.type) {
        case kLevelPlaceBuff:
        // Here the mode comes first and the level id second, unlike ClearLevel, which has them in
        // int_param3 and int_param1.
        case kLevelUseSkill: return JumpLevelOfMode(p1, p2);
        case kLevelRemoveBuff:
            if (p1 == protocol::BattleModeSpecialAction) JumpSpecialActionLevel(p2);
            return;
        default: break;
    }
    switch (TaskType(target.type)) {
        case TaskType::UseItemCount:
            // Only a target with p1 = 0 names a single item, by its id in p2. The item's subtype
            // then selects the summon page, so items of other types must not get through.
            if (const item_raw* item = p1 == 0 ? item_raw::GetData(p2) : nullptr;
                item && item->type == protocol::ITEM_TYPE_Choukadaibi)
                JumpGacha(item->subtype);
            break;
        case TaskType::ClearLevel: JumpClearLevel(target); break;
        case TaskType::BattleCount:
            if (p1 == protocol::BattleModeFleetBoss) JumpGuildFight();
            break;
        // Two arguments choose the overload that searches by action and level number; a single
        // argument would be taken as a level id.
        case TaskType::DefeatBossCount: JumpSpecialActionLevel(p1, target.int_param4); break;
        case TaskType::CampaignGetCrewCount: JumpCampaignCrew(p1, p2, p3); break;
        case TaskType::CampaignLevelStar: JumpCampaignLevel(p1); break;
        case TaskType::CampaignStar:
            // With a chapter, p2 is the difficulty for that chapter; without one, it is the
            // difficulty for the map.
            if (p1 != 0) JumpCampaignLevel(p1, p2);
            else JumpCampaign(p2);
            break;
        case TaskType::CampaignGainCrewSlotCount: JumpCampaignLevel(p1, p2); break;
        case TaskType::CollectItemCountInSpecialAction:
        case TaskType::GetEquipmentInSpecialAction:
        case TaskType::GetEquipmentSetInSpecialAction: JumpSpecialActionLevel(p1, p3); break;
        case TaskType::InFleet:
        case TaskType::GainFleetActivity: UIFleetWindow::Show(); break;
        default: break;
    }
}

// Returns the difficulty of the player's next campaign level, for tasks that accept any difficulty.
int HardToPlay() {
    const CampaignData& data = Service<CampaignService>().CampaignData();
    // Prefers CurrentBattleLevel and uses NextBattleLevel only when that is null. With neither,
    // the difficulty is 1.
    const campaign_level_raw* level = data.CurrentBattleLevel() ? data.CurrentBattleLevel() : data.NextBattleLevel;
    return level ? level->hard : 1;
}

// Asks the server first, so that the choice of page rests on fresh data about the membership. If
// the request fails, no page opens.
Task<> JumpToOwnFleet() {
    if (!co_await AskServer(Service<FleetService>().SendLoadPlayerFleetInfoReqMsg())) co_return;
    if (Service<FleetService>().IsPlayerJoinFleet()) UIFleetBossSceneWindow::Show();
    else UIWindowManager::Instance().NavToShowWindow<UIFleetCreateWindow>();
}

// Shows the guide window and starts the guide at this path in it. onLoaded receives the guide's
// config, so a caller can adjust the guide or open a page at that moment. Both arguments are
// captured by copy, because the window's callback may run after the caller has returned.
void PlayGuide(const std::string& path, Callback<void(TaskTargetGuideConfigData*)> onLoaded) {
    UIWindowManager::Instance().ShowWindow<UITaskTargetGuideWindow>(
        Unguarded([path, onLoaded](UITaskTargetGuideWindow* window) {
            if (window) window->StartGuide(path, onLoaded, {});
        }));
}

// A crew slot on a ship, counted from 1. A null ship means that no crew member was found.
struct Post {
    std::shared_ptr<ShipItemData> ship;
    int number = 1;
};

// Finds a crew member below this level who can be trained, or else any crew member.
Post PostToTrain(uint32_t level) {
    // Remembers the first occupied slot as the fallback, for when nobody can be trained.
    Post manned;
    for (const auto& ship : Service<ShipBagService>().GetAllShip(ShipsOrderType::RANK))
        for (int number = 1; number <= crews_info_raw::CrewSlotCount; ++number) {
            const auto crew = Service<CrewService>().GetShipSlotCrew(ship->Id(), number);
            if (!crew) continue;
            // Returns at the first match, so the order of ships and slots decides. For level 20, a
            // member at 19 who isn't maxed is taken at once, while one at 20 can only become the
            // fallback.
            if (crew->CrewInfo().lv() < level && !crew->IsMaxLevel()) return {ship, number};
            if (!manned.ship) manned = {ship, number};
        }
    return manned;
}

// Opens the hangar and plays the guide from its callback, after the ship has been set, so that the
// guide points at the slots of the right ship. If no crew member was found, the hangar keeps its
// own ship and the guide points at the first slot.
void GuideToPost(const std::string& path, const Post& post) {
    const auto pointAtPost = Unguarded([post](TaskTargetGuideConfigData* guide) {
        // Slots count from 1 and child indexes from 0, so slot 3 becomes index 2. The new index
        // goes into the last step of the path in the guide's first operation, so the asset needs
        // at least one operation with a non-empty path.
        if (guide) guide->Ops.at(0).WindowGuideOpData.ChildPath.back().Index = post.number - 1;
    });
    UIWindowManager::Instance().NavToShowWindow<UIShipsMainWindow>(
        Unguarded([path, post, pointAtPost](UIShipsMainWindow* hangar) {
            if (hangar && post.ship) hangar->SetShip(post.ship);
            PlayGuide(path, pointAtPost);
        }));
}

}  // namespace

// Builds the file name from the type's number, and adds parameters where one type has several
// guides. A UseItemCount target with parameters 0 and 7, for example, gets the ending _0_7. The
// result must match the name of an asset, so a new suffix here needs new assets.
std::string TaskGuideController::GuideOf(const task_target_raw& target) {
    std::string name = std::to_string(target.type);
    switch (target.type) {
        case static_cast<int>(TaskType::UseItemCount):
            name += fmt::format("_{}_{}", target.int_param1, target.int_param2);
            break;
        case static_cast<int>(TaskType::BattleCount):
        case static_cast<int>(TaskType::ShipInBattle): name += fmt::format("_{}", target.int_param1); break;
        case static_cast<int>(TaskType::DefeatBossCount):
            // Only 0 has a guide of its own; other values share the one without a suffix.
            if (target.int_param1 == 0) name += "_0";
            break;
        case kLevelPlaceBuff:
            // The fleet boss mode uses the name without a suffix, and other modes add their
            // number.
            if (target.int_param1 != protocol::BattleModeFleetBoss) name += fmt::format("_{}", target.int_param1);
            break;
        default: break;
    }
    return fmt::format("{}Guide_{}.asset", GlobalDefine::TASK_GUIDE_PREFAB_PATH, name);
}

void TaskGuideController::Start(int targetId) {
    const task_target_raw* target = task_target_raw::GetData(targetId);
    if (!target) return;
    // TellIfLocked also informs the player, so there is nothing more to show before returning.
    if (const Feature feature = FeatureOf(*target); feature && UnlockButtonController::TellIfLocked(*feature)) return;
    const std::string guide = GuideOf(*target);
    switch (TaskType(target->type)) {
        // This target sets no level, so the highest possible limit is passed and only members at
        // their maximum are passed over.
        case TaskType::UpgradeCrewCount: return GuideToPost(guide, PostToTrain(UINT32_MAX));
        case TaskType::CrewUpgradeLevel: return GuideToPost(guide, PostToTrain(target->int_param1));
        // Opens the page once the guide's config has loaded. The lambda holds a pointer into the
        // config table, so the row has to stay in memory until then.
        default: PlayGuide(guide, Unguarded([target](auto*) { JumpToTarget(*target); }));
    }
}

// Targets that count finished advanced tasks are the one type excluded here. An unknown id gives
// false as well.
bool TaskGuideController::NeedGuideJump(int targetId) {
    const task_target_raw* target = task_target_raw::GetData(targetId);
    return target && TaskType(target->type) != TaskType::FinishAdvancedTaskCount;
}

// The guide is meant to start in the lobby with nothing on top, so both calls have to come before
// it.
void TaskGuideController::StartJumpGuide(const std::string& jumpConfig) {
    UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>();
    JumpGuideController::CloseWindowsInTheWay();
    PlayGuide(GlobalDefine::JUMP_GUIDE_PREFAB_PATH + jumpConfig + ".asset", {});
}

// The name of the enum value is the asset's file name: JumpTo_Strengthen loads
// JumpTo_Strengthen.asset. Renaming a value means renaming its asset.
void TaskGuideController::StartJumpGuide(JumpGuideType jumpGuideType) {
    StartJumpGuide(std::string(EnumName(jumpGuideType)));
}

// --- Jumps

void TaskGuideController::JumpGacha(int gachaId) { UIPortalWindow::Show(protocol::ITEM_SUB_TYPE(gachaId)); }

// Returns silently while fleets are locked. A player whose account is being deleted gets a
// message; for others, the server is asked about their fleet before a page opens.
void TaskGuideController::JumpGuildFight() {
    if (!Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysFleet)) return;
    if (Service<LoginService>().Servers().ServerLoginInfo.IsDeletingAccount)
        CommonMessageBoxData().SetLocId("", "LOC_CANT_USE_FUNCTION_WHEN_DELETING_ACCOUNT").Show();
    else JumpToOwnFleet();
}

void TaskGuideController::JumpCampaign(int hard) {
    // Settles the difficulty now and captures the plain number, so the window's callback has
    // nothing left to look up.
    const auto onShown = Unguarded([hard = hard > 0 ? hard : HardToPlay()](UICampaignWindow* map) {
        if (map) map->SetHard(hard);
    });
    UIWindowManager::Instance().NavToShowWindow<UICampaignWindow>(onShown);
}

void TaskGuideController::JumpCampaignLevel(int campaign, int hard) {
    UICampaignLevelSelectWindow::Show(campaign, hard > 0 ? hard : HardToPlay());
}

void TaskGuideController::JumpCampaignLevel(int levelId) {
    if (const campaign_level_raw* level = campaign_level_raw::GetData(levelId)) JumpCampaignLevel(*level);
}

void TaskGuideController::JumpCampaignLevel(const campaign_level_raw& level) {
    if (Service<CampaignService>().CampaignData().IsCampaignLevelUnlock(level)) UICampaignFormationWindow::Show(&level);
    else UICampaignLevelSelectWindow::Show(level);
}

// Turns the action and level number into a row id. If there is no such row, the window for normal
// special actions opens instead, whereas the overload that takes an id opens nothing for an
// unknown one.
void TaskGuideController::JumpSpecialActionLevel(int specialInfoId, int level) {
    const auto* row = special_action_level_raw::GetFirstDataIf(
        [&](const auto& one) { return one.campaign == specialInfoId && one.level == level; });
    if (row) JumpSpecialActionLevel(row->id);
    else UISpecialActionWindow::Show(SpecialActionSubType::Normal);
}

void TaskGuideController::JumpSpecialActionLevel(int levelId) {
    if (UnlockButtonController::TellIfLocked(protocol::SysSpecialAction)) return;
    const auto* level = special_action_level_raw::GetData(levelId);
    // Either lookup can fail; chaining them lets the single null check below cover both.
    const auto* action = level ? special_action_info_raw::GetData(level->campaign) : nullptr;
    if (!action) return;
    // The time is checked before the level, so an action with less than 1 left doesn't lead to the
    // formation, even if its level is unlocked.
    if (SpecialActionService::CalActionEndLeftTime(*action) < 1) UISpecialActionUnlockTipsWindow::ShowFor(*action);
    else if (Service<SpecialActionService>().IsLevelUnlock(*level)) UISpecialActionFormationWindow::Show(*level);
    else UISpecialActionLevelSelectWindow::Show(*action);
}
