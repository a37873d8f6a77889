/*
 * Keeps a list of three counters in step with the siege. The constructor subscribes to the
 * service's messages and fills the list once; later messages go through DelayRefresh, which merges
 * bursts into one Refresh. ShowResource then fills in each counter and hides those that don't
 * belong to the stage.
 */
#include "ui/siege/resource_bar.h"

#include "engine/ui/list.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/siege/UI_Component_FleetSiege_TopRes.h"
#include "ui/siege/siege_texts.h"
#include "ui/siege/tips_windows.h"

namespace {

using enum FleetSiegeResource;

bool IsSeen(FleetSiegeResource resource, protocol::FleetBattleStageType stage) {
    switch (stage) {
        case protocol::FbstPrepare: return resource == Defence;
        case protocol::FbstMatch:
        case protocol::FbstBattle: return resource != Defence;
        case protocol::FbstFinish: return true;
        default: return false;
    }
}

const char* IconOf(FleetSiegeResource resource) {
    switch (resource) {
        case Defence: return "ui://Siege/green_coin";
        case Attack: return "ui://Siege/red_coin";
        case ReAttack: return "ui://Siege/yellow_coin";
    }
    return "";
}

}  // namespace

// The stage is read only here, so a bar that outlives a change of stage keeps the old visibility.
// Windows therefore create a new one on each show.
FleetSiegeResBarCrontroller::FleetSiegeResBarCrontroller(ui::List& list) : mList(&list), mStage(StageOfSiege()) {
    auto& siege = Service<FleetSiegeService>();
    for (Event<>* event :
         {&siege.onLoadFBPrepareStageRouteDefenceInfosAckMsg, &siege.onUpdateFBPrepareStageRouteDefenceInfoNtfMsg,
          &siege.onLoadFBMatchStageFleetInfoAckMsg, &siege.onLoadFBBattleStageFleetInfoAckMsg,
          &siege.onUpdateFBBattleStageFleetMemberInfoNtfMsg})
        event->Add(this, [this] { DelayRefresh(); });
    Refresh();
}

void FleetSiegeResBarCrontroller::Refresh() {
    if (!mList) return;
    // All three items are always filled, and ShowResource hides the unneeded ones.
    mList->Fill<siege::UI_Component_FleetSiege_TopRes>(std::array{Defence, Attack, ReAttack},
                                                       Guard(this, &FleetSiegeResBarCrontroller::ShowResource));
}

Task<> FleetSiegeResBarCrontroller::DelayRefresh() {
    // Only the first call of a burst waits. With calls at 0, 0.03 and 0.08 seconds, the last two
    // return here and the list is refreshed once, at about 0.1.
    if (std::exchange(mIsRefreshDue, true)) co_return;
    co_await Seconds(0.1f);
    // Cleared before the refresh, so that a later message can start a new wait.
    mIsRefreshDue = false;
    Refresh();
}

void FleetSiegeResBarCrontroller::ShowResource(siege::UI_Component_FleetSiege_TopRes& item,
                                               FleetSiegeResource resource) {
    const FleetSiegeResourceInfo info = GetResourceNum(resource);
    item.m_icon->SetUrl(IconOf(resource));
    item.m_title->SetText(fmt::format("{}/{}", ShortNumber(info.num), ShortNumber(info.total)));
    item.SetVisible(IsSeen(resource, mStage));
    item.onClick.Add(this, [resource, target = Ref<ui::Object>(&item)] {
        UIWindowManager::Instance().ShowWindow<UIFleetSiegeResBarTipsWindow>(
            UIFleetSiegeResBarTipsWindowParam{resource, target});
    });
}
