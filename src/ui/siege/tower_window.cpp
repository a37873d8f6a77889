/*
 * Shows one tower with its effects, slots and battle reports, and carries out what the player does
 * in a slot. SetData stores the parameter that the refresh methods read, then fills everything.
 * Later, server messages refresh the slots through SetTowerDirty, or the reports directly. A click
 * passes from OnClickButton, which checks the limits, to OnSlotButtonClick, which checks the stage
 * and opens the formation or set-team window. Setting a team needs a server lock on the slot
 * first, and the result comes back through OnCommitSetTeam.
 */
#include "ui/siege/tower_window.h"

#include "config/fleet_pvp_route_raw.h"
#include "config/system_config.h"
#include "services/profile/local_cache_service.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/common/toast.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/siege/UI_Component_FleetSiege_DefenceTower.h"
#include "ui/siege/UI_Component_FleetSiege_DefenceTower_Slot.h"
#include "ui/siege/UI_Component_FleetSiege_Defence_Desc.h"
#include "ui/siege/battle_formation_window.h"
#include "ui/siege/set_team_window.h"
#include "ui/siege/siege_state.h"
#include "ui/siege/tower_buffs.h"

namespace {

using Row = siege::UI_Component_FleetSiege_DefenceTower_Slot;

FleetSiegeService& Siege() { return Service<FleetSiegeService>(); }

// Missing lock data counts as not locked, so no release is sent in that case.
bool IsLockedByMe(int towerCid, int slot) {
    const auto& data = Siege().Data();
    return data && data->TowerLockedData && data->TowerLockedData->IsLockedByMe(OwnPlayerId(), towerCid, slot);
}

}  // namespace

void UIFleetSiegeDefenceTowerWindow::Init() {
    UIWindow::Init();
    siege::UI_DefenceTower_Panel& panel = *mMain->m_panel;
    HideOnClick({mMain->m_Bg, panel.m_frame->m_Button_Close});
    panel.m_c_page->OnChanged().Add(this, &UIFleetSiegeDefenceTowerWindow::OnPageChanged);
}

void UIFleetSiegeDefenceTowerWindow::OnShow() {
    UIWindow::OnShow();
    Listen(Siege().onUpdateFBPrepareStageRouteDefenceInfoNtfMsg, &UIFleetSiegeDefenceTowerWindow::SetTowerDirty);
    Listen(Siege().onLoadFBPrepareStageRouteDefenceInfosAckMsg, &UIFleetSiegeDefenceTowerWindow::SetTowerDirty);
    Listen(Siege().onLoadFBBattleStageFleetInfoAckMsg, &UIFleetSiegeDefenceTowerWindow::SetTowerDirty);
    Listen(Siege().onUpdateFBBattleStageRouteBeAtkedInfoNtfMsg, &UIFleetSiegeDefenceTowerWindow::SetTowerDirty);
    // A new record changes only the report list, so the slots are left alone.
    Listen(Siege().onAddFBBattleStageFleetRouteRecordInfoNtfMsg, &UIFleetSiegeDefenceTowerWindow::RefreshReport);
}

void UIFleetSiegeDefenceTowerWindow::SetData(std::any data) {
    using Panel = siege::UI_DefenceTower_Panel;
    // Must come first, because the refresh methods below read the tower and the side from mParam.
    // A std::any that holds another type makes the cast throw.
    mParam = std::any_cast<UIFleetSiegeDefenceTowerWindowParam>(data);
    Panel& panel = *mMain->m_panel;
    if (const auto* tower = fleet_pvp_route_raw::GetData(mParam.towerCid))
        panel.m_frame->m_title->SetText(tower->BuildingName());
    panel.m_c_side->SetSelectedPage(mParam.isOpponent ? Panel::Page_c_side::opponent : Panel::Page_c_side::own);
    panel.m_reportPage->m_c_side->SetSelectedIndex(panel.m_c_side->SelectedIndex());
    ShowBuffs(*panel.m_armyPage->m_buffList, mParam.towerCid);
    RefreshDescList();
    RefreshSlots();
    RefreshReport();
    panel.m_c_page->SetSelectedPage(Panel::Page_c_page::army);
    // Called directly so that both lists return to the top even if the army page was already
    // selected and nothing changed.
    OnPageChanged();
}

void UIFleetSiegeDefenceTowerWindow::OnPageChanged() {
    // The check is needed because an empty list has no item 0 to scroll to.
    for (ui::List* list : {mMain->m_panel->m_armyPage->m_slotList, mMain->m_panel->m_reportPage->m_list})
        if (list->ItemCount() > 0) list->ScrollToItem(0, false, true);
}

// --- Display

void UIFleetSiegeDefenceTowerWindow::RefreshDescList() {
    using Desc = siege::UI_Component_FleetSiege_Defence_Desc;
    const auto* tower = fleet_pvp_route_raw::GetData(mParam.towerCid);
    const auto* building = tower ? tower->Building_Ref() : nullptr;
    std::vector<int> values;
    // Without a building the list stays empty and no description row appears. Otherwise there is a
    // single row, with the attack number for an opponent's tower and the defence number for an own
    // one.
    if (building) values.push_back(mParam.isOpponent ? building->attack_item_num : building->defense_item_num);
    const auto kind = mParam.isOpponent ? Desc::Page_c_type::attack : Desc::Page_c_type::defence;
    const auto render = [kind](Desc& row, int value) {
        row.m_c_type->SetSelectedPage(kind);
        row.m_num->SetText(std::to_string(value));
    };
    mMain->m_panel->m_armyPage->m_descList->Fill<Desc>(values, Unguarded(render));
}

void UIFleetSiegeDefenceTowerWindow::RefreshSlots() {
    std::vector<SiegeTowerSlot> slots = GetSlotList(mParam.towerCid, mParam.isOpponent);
    // Has to run before Fill, because the rows take the players' names from these slots.
    NamePlayers(slots);
    mMain->m_panel->m_armyPage->m_slotList->Fill<Row>(
        slots, Guard(this, [this](Row& row, const SiegeTowerSlot& slot) {
            ShowSiegeBattle(row, slot);
            row.m_c_button_state->SetSelectedIndex(static_cast<int>(slot.buttonState));
            // The index is inverted: 0 if the action is possible, 1 if the limit is reached.
            row.m_button->m_c_enougth->SetSelectedIndex(!slot.buttonStateEnought);
            row.m_button->SetGrayed(mParam.isOpponent && StageOfSiege() != protocol::FbstBattle);
            // The slot is captured by copy, since the local list is gone when the click comes.
            row.m_button->onClick.Add(this, [this, slot] { OnClickButton(slot); });
        }));
}

// Adds the names of the teams' players. Requests them from the server if only the players' ids are known.
void UIFleetSiegeDefenceTowerWindow::NamePlayers(std::vector<SiegeTowerSlot>& slots) {
    // Collects each id once, even if the same player holds several slots.
    std::vector<uint64_t> unknown;
    const auto name = [&](std::optional<SiegeTeam>& team) {
        if (!team || team->player.id() == 0 || !team->player.role_info().name().empty()) return;
        const uint64_t id = team->player.id();
        // The entry is created before the card arrives. Later refreshes find it and do not request
        // the same player again.
        const auto [known, isNew] = mPlayers.try_emplace(id);
        if (isNew) unknown.push_back(id);
        team->player = known->second;
        // An entry without a card yet has no id of its own, so copying it has just erased the
        // team's id.
        team->player.set_id(id);
    };
    for (SiegeTowerSlot& slot : slots) {
        name(slot.defenceTeam);
        name(slot.attackTeam);
    }
    if (unknown.empty()) return;
    // The answer fills mPlayers and schedules another RefreshSlots. That pass finds the ids
    // already entered and sends no new request for them, so the cycle ends.
    Service<LocalCacheService>().SendLoadPlayerCardListReqMsg(
        unknown, Guard(this, [this](const LocalCacheService::Cards& cards) {
            for (const auto& card : cards) mPlayers[card->CardInfo.brief().id()] = card->CardInfo.brief();
            SetTowerDirty();
        }));
}

void UIFleetSiegeDefenceTowerWindow::RefreshReport() {
    using Page = siege::UI_Component_FleetSiege_DefenceReportPage_Content;
    Page& page = *mMain->m_panel->m_reportPage;
    const std::vector<SiegeBattle> battles = GetReportList(mParam.towerCid, mParam.isOpponent);
    page.m_c_isEmpty->SetSelectedPage(battles.empty() ? Page::Page_c_isEmpty::empty : Page::Page_c_isEmpty::list);
    page.m_list->Fill<Row>(battles, [](Row& row, const SiegeBattle& battle) {
        ShowSiegeBattle(row, battle);
        // Rows share their layout with the slots, so a report must choose a page for the button
        // too. It takes the fallen one, whoever won.
        row.m_c_button_state->SetSelectedPage(Row::Page_c_button_state::fall);
    });
}

// --- Actions

void UIFleetSiegeDefenceTowerWindow::OnClickButton(const SiegeTowerSlot& slot) {
    // Only actions within the limit go on. The switch below explains the refusal, for example with
    // the rematch text for ReAttack. A fallen slot also arrives here and gets no message.
    if (slot.buttonStateEnought) return OnSlotButtonClick(slot);
    using enum SiegeTowerSlot::ButtonState;
    // None belongs to a mate's team in the prepare stage. Replacing it uses up a defence just as
    // Set does, hence the same text.
    switch (slot.buttonState) {
        case None:
        case Set: return Toast::ShowLocId("LOC_SIEGE_NOLEFT_DEFENSE");
        case Attack: return Toast::ShowLocId("LOC_SIEGE_NOLEFT_ATTACK");
        case ReAttack: return Toast::ShowLocId("LOC_SIEGE_NOLEFT_REMATCH");
        default: return;
    }
}

void UIFleetSiegeDefenceTowerWindow::OnSlotButtonClick(const SiegeTowerSlot& slot) {
    // The stage is read again at the click, because it may have changed since the row was filled.
    // Combinations not listed below do nothing, such as an own tower during the battle stage.
    const protocol::FleetBattleStageType stage = StageOfSiege();
    if (mParam.isOpponent && stage == protocol::FbstBattle) TryShowFormationWindow(slot);
    else if (mParam.isOpponent && stage == protocol::FbstMatch) Toast::ShowLocId("LOC_SIEGE_MATCH_PHASE_ATTACK");
    else if (!mParam.isOpponent && stage == protocol::FbstPrepare) TryShowSetDefenceTeamWindow(slot);
}

void UIFleetSiegeDefenceTowerWindow::TryShowFormationWindow(const SiegeTowerSlot& slot) {
    UIFleetSiegeBattleFormationWindowParam param{
        .towerCid = mParam.towerCid,
        .slot = slot.index,
        .opponentTeam = ShipItemList(SystemConfig::PvpFormationMaxMemberNum),
        .opponentTeamPower = static_cast<uint64_t>(slot.defenceTeamPower),
        .isReAttack = slot.buttonState == SiegeTowerSlot::ButtonState::ReAttack};
    // An undefended slot keeps the empty list of full formation size and the default player id.
    if (slot.defenceTeam) {
        param.opponentPlayerId = slot.defenceTeam->player.id();
        param.opponentTeam = slot.defenceTeam->shipList;
    }
    UIWindowManager::Instance().ShowWindow<UIFleetSiegeBattleFormationWindow>(param);
}

// While the window is open, the server locks the slot for other players.
Task<> UIFleetSiegeDefenceTowerWindow::TryShowSetDefenceTeamWindow(SiegeTowerSlot slot) {
    // The ids are copied because the code after the wait and the callbacks need them, while mParam
    // can change with another SetData. The slot is a parameter by value for the same reason: the
    // row's copy may be gone by then.
    const int towerCid = mParam.towerCid, index = slot.index;
    const auto data = Siege().Data();
    if (!data || !data->TowerLockedData) co_return;
    // Checked locally first, which spares a request that the known lock would make pointless.
    if (data->TowerLockedData->IsLockedByOthers(OwnPlayerId(), towerCid, index))
        co_return Toast::ShowLocId("LOC_TOWER_SLOT_IS_LOCKED");
    {
        // The inner block ends the busy indicator before the set-team window opens.
        const BusyIndicator busy;
        // The last argument is true to take the lock and false to release it.
        const protocol::RetCode ret = co_await Siege().RequestLockTowerSlot(towerCid, index, true);
        if (ret != protocol::RcOk)
            co_return Toast::ShowLocId(ret == protocol::RcErr ? "LOC_NETWORK_UNSTABLE" : "LOC_TOWER_SLOT_IS_LOCKED");
    }
    // Load only the player's own team, because the ships of other members may have the same ids.
    const bool isOwn = slot.buttonState == SiegeTowerSlot::ButtonState::Edit;
    // Edit is chosen only if the slot has a defending team of the player's own, so defenceTeam can
    // be dereferenced here. A mate's team starts as an empty list.
    const FleetSiegeSetTeamWindowParam param{
        .towerCid = towerCid,
        .slot = index,
        .cntDownStartTime = data->TowerLockedData->GetLockedStartTime(OwnPlayerId(), towerCid, index),
        .teamList = isOwn ? slot.defenceTeam->shipList : ShipItemList(SystemConfig::PvpFormationMaxMemberNum),
        .onCommit = Guard(this, [this, index](ShipItemList team) { OnCommitSetTeam(index, std::move(team)); })};
    UIWindowManager::Instance().ShowWindow<FleetSiegeSetTeamWindow>(
        param, Unguarded([towerCid, index](FleetSiegeSetTeamWindow* window) {
            // Releases the lock however the window is closed. The callback captures only the two
            // ids, so it does not depend on the tower window. It first checks that the lock is
            // still the player's.
            window->OnTransitionHide.Add(window, [towerCid, index] {
                if (IsLockedByMe(towerCid, index)) Siege().RequestLockTowerSlot(towerCid, index, false);
            });
        }));
}

// An empty team dismisses the defence and any other team replaces it. An empty team on a mate's
// slot is refused before a request is sent, while on the player's own slot it leads to a
// dismissal.
Task<> UIFleetSiegeDefenceTowerWindow::OnCommitSetTeam(int slot, ShipItemList team) {
    const auto data = Siege().Data();
    if (!data || !data->AllyTowerDefInfoList) co_return;
    const auto& defences = *data->AllyTowerDefInfoList;
    const bool isEmpty = HasNoShip(team);
    const auto* before = defences.GetDefenceInfoByTowerCidAndSlotIdx(mParam.towerCid, slot);
    // Another member's team can only be replaced, not removed.
    const bool isOfMate = before && before->player_id() != OwnPlayerId();
    if (defences.CheckDoubleDismiss(mParam.towerCid, slot, team) || (isEmpty && isOfMate))
        co_return Toast::ShowLocId("LOC_TEAM_NOT_CHANGED");
    const BusyIndicator busy;
    const protocol::RetCode ret = isEmpty ? co_await Siege().RequestDismissDefenceTeam(mParam.towerCid, slot)
                                          : co_await Siege().RequestSetDefenceTeam(mParam.towerCid, slot, team);
    // Runs whatever the server answered, so the slots are also redrawn after a refusal. Codes
    // other than the two below show no message here.
    SetTowerDirty();
    if (ret == protocol::RcOk) Toast::ShowLocId(isEmpty ? "LOC_SIEGE_TEAM_DISMISSED" : "LOC_SET_DEFENCE_TEAM_SUCCESS");
    else if (ret == protocol::RcFbbuildingSlot) Toast::ShowLocId("LOC_SLOT_IS_USED");
}

WINDOW(UIFleetSiegeDefenceTowerWindow, .layer = UILayerOrder::POP, .blurred = true)
