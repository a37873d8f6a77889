// Opens the places where the player can get an item.
#include <algorithm>
#include <optional>

#include "config/campaign_info_raw.h"
#include "config/get_item_raw.h"
#include "config/item_raw.h"
#include "config/loc.h"
#include "config/mode_list_raw.h"
#include "config/special_action_info_raw.h"
#include "protocol/battle/battle_team.pb.h"
#include "protocol/operator_data/gacha_event_config.pb.h"
#include "services/activities/activity_service.h"
#include "services/campaign/campaign_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"
#include "ui/activities/event_ways.h"
#include "ui/bag/get_item_window.h"
#include "ui/campaign/campaign_window.h"
#include "ui/campaign/level_select_window.h"
#include "ui/common/toast.h"
#include "ui/common/unlock_button_controller.h"
#include "ui/doom_tower/doom_tower_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/portal_window.h"
#include "ui/hangar/ship_develop_main_window.h"
#include "ui/hangar/ships_main_window.h"
#include "ui/lobby/lobby_ways.h"
#include "ui/nation_war/nation_war_window.h"
#include "ui/raid/raid_window.h"
#include "ui/shop/shopping_center_window.h"
#include "ui/special_action/level_select_window.h"
#include "ui/special_action/special_action_window.h"
#include "ui/tasks/task_window.h"
#include "ui/tournaments/tournament_list_window.h"

namespace {

// Finds the feature whose unlock state decides whether a way is open. An empty result means that
// WhyLocked checks no feature: a chapter has its own check there, and the remaining ways are open.
// For battle modes the feature comes from the mode's configuration.
std::optional<protocol::SystemFunctionType> FeatureOf(GetItemWay way) {
    switch (way) {
        case GetItemWay::SpecialAction:
        case GetItemWay::SpecialActions: return mode_list_raw::FeatureOf(protocol::BattleModeSpecialAction);
        case GetItemWay::Event: return protocol::SysEvents;
        case GetItemWay::Tournament: return protocol::SysTournament;
        case GetItemWay::NationWar: return mode_list_raw::FeatureOf(protocol::BattleModeNationWar);
        case GetItemWay::Raid: return mode_list_raw::FeatureOf(protocol::BattleModePvpRaid);
        case GetItemWay::DoomTower: return mode_list_raw::FeatureOf(protocol::BattleModeDoomTower);
        case GetItemWay::AdvancedTasks: return protocol::SysAdvancedTask;
        case GetItemWay::Tasks: return protocol::SysTaskButton;
        default: return {};
    }
}

// A p4 of zero or less counts as difficulty 1, while 3 stays 3. WhyLocked and Jump both use this,
// so the difficulty that is checked is also the one that opens.
int DifficultyOf(const get_item_raw& way) { return std::max(1, way.p4); }

// Finds ways whose p1 names a chapter or action that the configuration does not contain.
// OnGetItemClick tests this before it calls any listener, so such a tap has no effect, and Jump
// can count on the row for a special action.
bool LeadsNowhere(const get_item_raw& way) {
    const auto kind = static_cast<GetItemWay>(way.type);
    return (kind == GetItemWay::CampaignChapter && !campaign_info_raw::GetData(way.p1)) ||
           (kind == GetItemWay::SpecialAction && !special_action_info_raw::GetData(way.p1));
}

// In such a row p2 contains the sub type itself, whereas PoolOf otherwise looks up p2 as an item's
// id.
bool IsToColorfulGacha(const get_item_raw& way) { return way.p1 == -1 && way.p2 == protocol::ItemSubColorfulShard; }

// Returns the summoning pool to which `way` leads. The column p2 contains the item that pays for a summon there.
protocol::ITEM_SUB_TYPE PoolOf(const get_item_raw& way) {
    // This must come before the look-up below, because here p2 is not an item's id.
    if (IsToColorfulGacha(way)) return protocol::ItemSubColorfulShard;
    const item_raw* whistle = item_raw::GetData(way.p2);
    return whistle ? static_cast<protocol::ITEM_SUB_TYPE>(whistle->subtype) : protocol::ItemSubMysteryShard;
}

bool IsToClosedColorfulGacha(const get_item_raw& way) {
    if (!IsToColorfulGacha(way)) return false;
    auto& activities = Service<ActivityService>();
    const auto published =
        ActivityService::GetOneActivityConfig<protocol::ColorfulGachaActivityListConfig>(protocol::AtColorGacha);
    // The pool counts as closed if no list is published or if none of its activities is both known
    // and valid. One valid activity is enough to open it.
    return !published || std::ranges::none_of(published->list(), [&](const auto& gacha) {
        const ActivityInfo* activity = activities.GetActivityInfo(static_cast<int>(gacha.activity_id()));
        return activity && activity->IsValid();
    });
}

}  // namespace

// Refusals come first, so a locked way leaves the listeners in place for a later tap. After that
// the order is: the listeners before the jump, the jump, hiding, and the listeners after it.
void UIGetItemWindow::OnGetItemClick(const get_item_raw& way) {
    if (const std::string why = WhyLocked(way); !why.empty()) return Toast().Set(why).Show();
    if (LeadsNowhere(way)) return;
    // The list is moved out of the member before it runs, so each listener is called once, and one
    // that registers another listener does not disturb this loop.
    for (const auto& listener : std::exchange(mOnBeforeJumpListener, {})) listener();
    // Taken before the jump, so that these listeners run whatever Jump or Hide does to the member.
    // They also run if Jump returns false and the window stays open.
    const auto afterwards = std::exchange(mOnJumpListener, {});
    if (Jump(way)) Hide();
    for (const auto& listener : afterwards) listener();
}

// Returns the text that tells the player why the way is closed, or an empty text if it is not
// locked.
std::string UIGetItemWindow::WhyLocked(const get_item_raw& way) {
    // Valid types form a range from Shop to Tasks. Anything outside it is refused here with its
    // number and does not reach Jump, so a kind added beyond either end needs this check changed
    // too.
    if (way.type < static_cast<int>(GetItemWay::Shop) || way.type > static_cast<int>(GetItemWay::Tasks))
        return fmt::format("GetItem Function NOT Implemented Here! {}", way.type);
    const auto kind = static_cast<GetItemWay>(way.type);
    if (kind == GetItemWay::CampaignChapter) {
        const campaign_info_raw* chapter = campaign_info_raw::GetData(way.p1);
        const auto& campaign = Service<CampaignService>().CampaignData();
        const int hard = DifficultyOf(way);
        // An unknown chapter is not reported as locked; LeadsNowhere then stops the tap without a
        // message.
        return chapter && !campaign.IsCampaignUnlock(*chapter, hard) ? WhatOpensChapter(*chapter, hard) : "";
    }
    const auto feature = FeatureOf(kind);
    if (!feature || Service<SystemUnlockService>().IsSystemUnlocked(*feature)) return "";
    return kind == GetItemWay::DoomTower ? Loc("LOC_UPGRADE_INSTANT_UNLOCK_TIP")
                                         : UnlockButtonController::GetUnlockTips(*feature);
}

// The result tells OnGetItemClick whether to hide this window. It relies on the checks made there
// and does not repeat them.
bool UIGetItemWindow::Jump(const get_item_raw& way) {
    switch (static_cast<GetItemWay>(way.type)) {
        case GetItemWay::Shop:
            // The shop opens for the first target item's subtype, or for 0 if there are no target
            // items.
            UIShoppingCenterWindow::OpenFor(mTargetItems.empty() ? 0 : mTargetItems[0]->subtype);
            return true;
        case GetItemWay::CampaignChapter: UICampaignLevelSelectWindow::Show(way.p1, DifficultyOf(way)); return true;
        case GetItemWay::Campaign: UICampaignWindow::Show(); return true;
        case GetItemWay::SpecialAction:
            UISpecialActionLevelSelectWindow::ShowOrOffer(Need(special_action_info_raw::GetData(way.p1), "action"));
            return true;
        case GetItemWay::SpecialActions: UISpecialActionWindow::Show(SpecialActionSubType::Normal); return true;
        case GetItemWay::Portal:
            // A closed pool leaves this window open, so the player can choose another way. Ship
            // fusion skips this check and instead lets MustBuyShard choose between the shop's
            // bundles and the portal.
            if (!mIsShipFusion && IsToClosedColorfulGacha(way)) {
                Toast::ShowLocId("LOC_STARLIGHT_NOT_OPEN");
                return false;
            }
            if (!mIsShipFusion) {
                UIPortalWindow::Show(PoolOf(way));
                return true;
            }
            if (MustBuyShard(way)) UIShoppingCenterWindow::Open(protocol::RstBundle);
            else UIPortalWindow::Show(static_cast<protocol::ITEM_SUB_TYPE>(way.p2));
            return true;
        case GetItemWay::PortalTab:
            // The tab is copied out of `way`, because the callback may run after this call has
            // ended. The pool is selected before the tab, so the tab from p1 is the last choice
            // applied.
            return LobbyWays::Open(LobbyWays::kPortal, Unguarded([tab = way.p1](UIWindow* shown) {
                                       auto* portal = dynamic_cast<UIPortalWindow*>(shown);
                                       if (!portal) return;
                                       portal->ShowByShardItem(protocol::ItemSubMysteryShard);
                                       portal->OnTab(tab);
                                   }));
        case GetItemWay::Fragments: UIPortalWindow::ShowFragment(mFragmentItemId); return true;
        case GetItemWay::Event: OpenEvents(); return true;
        case GetItemWay::Tournament: UITournamentListWindow::OpenListOrTournament(); return true;
        case GetItemWay::TaskProgress: return LobbyWays::Open(LobbyWays::kTaskProgress);
        case GetItemWay::AdvancedTasks: UITaskWindow::Open(protocol::TaskDwtAdvanced); return true;
        case GetItemWay::Tasks: UITaskWindow::Open(); return true;
        case GetItemWay::Ships:
            UIWindowManager::Instance().NavToShowWindow<UIShipsMainWindow>(
                [](UIShipsMainWindow* hangar) { hangar->SetShip(nullptr); });
            return true;
        case GetItemWay::ShipDevelopment: UIShipDevelopMainWindow::Open(nullptr); return true;
        case GetItemWay::NationWar: UINationWarWindow::Show(); return true;
        case GetItemWay::Raid: UIPvpWindow::Open(UIPvpWindow::PageTableType::Battle); return true;
        case GetItemWay::DoomTower: UIDoomTowerWindow::Show(); return true;
    }
    // Each case above returns, so only a type without a case gets here. The window stays open,
    // since nothing else was opened.
    LobbyWays::TellComingSoon();
    return false;
}
