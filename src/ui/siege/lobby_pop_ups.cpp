/*
 * Queues the lobby's siege pop-ups when the siege service is initialized, and runs the two windows
 * they open. Which pop-up is queued depends on the stage of the siege, and a condition is stored
 * with it for the queue to check. Both windows lead to the map through LeaveForMap, which stops
 * the queue first, and both clear the siege's entries from the queue when they hide, whichever way
 * they were closed.
 */
#include "ui/siege/lobby_pop_ups.h"

#include "config/fleet_pvp_route_raw.h"
#include "config/loc.h"
#include "framework/text/number_text.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_helper.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/pop_window/notification_pop_window_manager.h"
#include "ui/siege/UI_FleetSiege_Close_Transition.h"
#include "ui/siege/UI_FleetSiege_Open_Transition.h"
#include "ui/siege/fleet_siege_window.h"

namespace {

void ForgetSiegePopUps() { NotificationPopWindowManager::Instance().Remove(NotiPopWindowOrderType::FleetSiege); }

void LeaveForMap(const std::optional<UIFleetSiegeWindowParam>& param) {
    // Stopped before the map opens, so that the queue does not go on over it.
    NotificationPopWindowManager::Instance().Stop();
    UIFleetSiegeWindow::Show(param);
}

struct OutcomeTexts {
    ui::Text *name, *rank, *points;
};

void ShowOutcome(const OutcomeTexts& texts, const std::optional<FleetSiegeData::FleetData>& fleet,
                 const std::optional<FleetSiegeData::FleetSiegeResultData>& result) {
    // Without a fleet, the name and tier keep their present texts; the points below are set in any
    // case, to 0 if there is no result.
    if (fleet) {
        texts.name->SetText(fleet->FleetProto().name());
        texts.rank->SetText(
            Loc("LOC_SIEGE_TIER", FleetSiegeHelper::GetFleetSiegeRank(fleet->FleetProto().fleet_battle_cup())));
    }
    texts.points->SetText(Utils::ToThousand(result ? result->Point() : 0));
}

}  // namespace

// --- Pop-ups after a login

namespace {

void QueueSiegePopUp(const char* url, Callback<bool()> condition) {
    NotificationPopWindowManager::Instance().Add(
        {.OrderType = NotiPopWindowOrderType::FleetSiege, .Url = url, .ExtraCondition = std::move(condition)}, false);
}

// During preparation, the siege is open to any fleet; afterwards, only to fleets with an opponent.
bool IsSiegeOpen() {
    const auto& siege = Service<FleetSiegeService>().Data();
    if (!siege) return false;
    const protocol::FleetBattleStageType stage = siege->Battle->Stage();
    return stage == protocol::FbstPrepare ||
           (stage >= protocol::FbstMatch && stage <= protocol::FbstBattle && siege->AllyFleet);
}

void CheckPopTips() {
    // Old entries are removed first, so a repeated initialization does not queue the same pop-up
    // twice.
    ForgetSiegePopUps();
    const auto& service = Service<FleetSiegeService>();
    if (IsSiegeOpen())
        QueueSiegePopUp(UIFleetSiegeOpenWindow::Layout::kUrl,
                        Unguarded([&service] { return IsSiegeOpen() && service.CheckFleetSiegeAvailiable(); }));
    if (service.Data() && service.Data()->Battle->Stage() == protocol::FbstFinish)
        QueueSiegePopUp(UIFleetSiegeCloseWindow::Layout::kUrl,
                        Unguarded([&service] { return service.CheckFleetSiegeResultAvailiable(); }));
}

}  // namespace

GATHERED(ServiceManager&) {
    auto& siege = Service<FleetSiegeService>();
    // The service's data is not there before this event, so the stage can only be examined from
    // here on.
    siege.onInitialized.Add(&siege, CheckPopTips);
}

// --- A running siege

void UIFleetSiegeOpenWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_content->m_buttonClose, mMain->m_content->m_buttonSkip});
    mMain->m_content->m_buttonGo->onClick.Add(this, &UIFleetSiegeOpenWindow::Go);
}

void UIFleetSiegeOpenWindow::Go() {
    LeaveForMap({});
    Hide();
}

void UIFleetSiegeOpenWindow::OnHide() {
    UIWindow::OnHide();
    ForgetSiegePopUps();
}

WINDOW(UIFleetSiegeOpenWindow, .layer = UILayerOrder::POP, .blurred = true)

// --- A finished siege

void UIFleetSiegeCloseWindow::Init() {
    UIWindow::Init();
    // The whole window closes on a tap, which is why Go has to stop its own click from travelling
    // further.
    HideOnClick({mComponent});
    mMain->m_button->onClick.Add(this, &UIFleetSiegeCloseWindow::Go);
}

void UIFleetSiegeCloseWindow::OnShow() {
    UIWindow::OnShow();
    const auto& siege = Service<FleetSiegeService>().Data();
    if (!siege) return;
    ShowOutcome({mMain->m_allyName, mMain->m_allyRank, mMain->m_allyPoint}, siege->AllyFleet, siege->AllyResult);
    ShowOutcome({mMain->m_oppName, mMain->m_oppRank, mMain->m_oppPoint}, siege->OpponentFleet, siege->OpponentResult);

    const fleet_pvp_route_raw* base = siege->Battle ? MainBaseOf(siege->Battle->MapCid()) : nullptr;
    // A tower counts as standing if the map has no main base or the side has no attack data.
    const auto hasFallen = [&](const auto& towers) { return base && towers && towers->IsTowerBeAtkFall(base->id); };
    mMain->m_c_ally_down->SetSelectedIndex(hasFallen(siege->AllyTowerBeAtkInfoList));
    mMain->m_c_opp_down->SetSelectedIndex(hasFallen(siege->OpponentTowerBeAtkInfoList));
    const FleetSiegeHelper::Side winner = FleetSiegeHelper::WitchSideWins();
    // Win and loss have separate controllers, so if the winner is neither side, both stay at 0.
    mMain->m_c_is_win->SetSelectedIndex(winner == FleetSiegeHelper::Side::Ally);
    mMain->m_c_is_lost->SetSelectedIndex(winner == FleetSiegeHelper::Side::Opponent);
}

void UIFleetSiegeCloseWindow::Go(ui::EventContext& context) {
    // Without this, the tap on the button would also reach the handler on the whole component,
    // which hides the window.
    context.StopPropagation();
    Hide();
    // Opens the map with the result window on top; the side is left at its default, the player's
    // own.
    LeaveForMap(UIFleetSiegeWindowParam{.showResult = true});
}

void UIFleetSiegeCloseWindow::OnHide() {
    UIWindow::OnHide();
    ForgetSiegePopUps();
}

WINDOW(UIFleetSiegeCloseWindow, .layer = UILayerOrder::POP, .blurred = true)
