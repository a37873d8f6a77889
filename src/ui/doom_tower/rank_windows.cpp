/*
 * Runs two ranking popups, one for the highest floors and one for the fewest turns on the current
 * floor. The shared base follows the player's fleet, chooses the tab and requests the ranks, while
 * the derived windows supply the requests and the rows. Answers arrive through the tower service:
 * the windows listen for them, and FillRows reads the lists back from the service's data.
 * Listeners must therefore be in place before the base's OnShow sends the requests.
 */
#include "ui/doom_tower/rank_windows.h"

#include "config/doomtower_level_raw.h"
#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "framework/text/number_text.h"
#include "items/ship_item_data.h"
#include "services/doom_tower/doom_tower_service.h"
#include "services/fleet/fleet_service.h"
#include "services/profile/own_player.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/button_ship_s.h"
#include "ui/doom_tower/floor_name.h"
#include "ui/fleet/fleet_texts.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_ExpeditionBestTeam_Item.h"
#include "ui/lobby/UI_ExpeditionBestTeam_Main_Transition.h"
#include "ui/lobby/UI_ExpeditionRank_Item.h"
#include "ui/lobby/UI_ExpeditionRank_Main_Transition.h"

namespace {

DoomTowerService& Ranks() { return Service<DoomTowerService>(); }

// --- Rows

template <class Entry>
void ShowPlayer(lobby::UI_DoomTowerRank_Player& player, const Entry& entry, int rounds) {
    // The rounds come as a separate argument because the two kinds of entry store them under
    // different names, total_round and battle_round.
    player.m_UserName->SetText(entry.role_info().name());
    player.m_FleetName->SetText(FleetTexts::Tag(entry.fleet()));
    player.m_RoundNum->SetText(Loc("LOC_ROUND_NUM", rounds));
    player.m_IconAndLv->SetData(entry.icon());
    player.m_Lv->SetText(std::to_string(entry.role_info().lv()));
}

int IndexOfFloor(int levelId) {
    const DoomTowerData& tower = Ranks().DoomTowerData();
    // A level's id alone doesn't give its floor number. The lookup also needs the current rotation
    // and difficulty, so a change of either can change the number shown.
    return doomtower_level_raw::GetDoomTowerLevelIndex(tower.GetRotationOrder(),
                                                       static_cast<int>(tower.CurDoomTowerDifficulty), levelId);
}

void ShowClimber(lobby::UI_ExpeditionRank_Item& row, int rank, const protocol::DoomTowerRanksPlayerInfo& climber) {
    row.m_RankNumber->SetRank(rank);
    ShowPlayer(*row.m_Player, climber, climber.total_round());
    row.m_Floors->SetText(std::to_string(IndexOfFloor(climber.max_lv_id())));
    row.m_SpecialRooms->SetText(std::to_string(climber.special_room_passed_cnt()));
    // The comparison gives page 1 to the player's own row and page 0 to the others.
    row.m_c1->SetSelectedIndex(climber.player_id() == OwnPlayerId());
}

void ShowTeamShip(common::UI_Button_Ship_S& button, const protocol::DoomTowerBattleTeamInfoEx& entry) {
    auto* kind = ship_info_raw::GetData(static_cast<int>(entry.ship().cfg_id()));
    // A ship without a config row leaves its button unset, but ShowTeam still counts its power in
    // the total.
    if (!kind) return;
    button.SetCommonItemData(std::make_shared<ShipItemData>(kind, true));
    button.SetTouchable(false);
}

void ShowTeam(lobby::UI_ExpeditionBestTeam_Item& row, int rank, const protocol::DoomTowerLvRanksPlayerInfo& winner) {
    row.m_RankNumber->SetRank(rank);
    ShowPlayer(*row.m_Player, winner, winner.battle_round());
    int64_t power = 0;
    for (const auto& entry : winner.teams().team()) power += entry.power();
    row.m_list->Fill<common::UI_Button_Ship_S>(winner.teams().team(), ShowTeamShip);
    row.m_TeamPower->SetText(Loc("LOC_RAID_TEAM_POWER", Utils::ToThousand(power)));
}

// Returns the number of ranks, or -1 if the server has not sent them yet.
template <class Row, class Entries, class Show>
int FillRanks(ui::List& list, const Entries* entries, Show show) {
    using Entry = typename Entries::value_type;
    // The rank is the entry's position in the server's list, starting at 1, so the order received
    // must be kept. Pairing each entry with its rank lets the row callback see both; three entries
    // get ranks 1, 2 and 3.
    std::vector<std::pair<int, Entry>> ranked;
    if (entries)
        for (const Entry& entry : *entries) ranked.emplace_back(static_cast<int>(ranked.size()) + 1, entry);
    // The list is filled even when there are no entries, so that rows of the tab shown before
    // don't remain.
    list.Fill<Row>(
        ranked, Unguarded([show](Row& row, const std::pair<int, Entry>& each) { show(row, each.first, each.second); }));
    return entries ? static_cast<int>(ranked.size()) : -1;
}

}  // namespace

// --- Shared by both windows

template <class Layout>
void UIDoomTowerRanksWindow<Layout>::Init() {
    this->UIWindow::Init();
    // On reopening, this also preserves mFleetId, which OnShow compares with the current fleet.
    this->mShouldDestroyOnHide = false;  // keeps the loaded ranks until the window opens again
    auto& panel = *this->mMain->m_FleetBossReward_Panel;
    this->HideOnClick({this->mMain->m_Bg, panel.m_Panel->m_Button_Close});
    panel.m_Tablist->onItemClick.Add(this, [this] {
        // The tab's index is cast directly, so the order of the tabs in the layout must match the
        // enum: 0 for the fleet, 1 for all players.
        mTab = static_cast<Tab>(this->mMain->m_FleetBossReward_Panel->m_Tablist->SelectedIndex());
        Redraw();
    });
}

template <class Layout>
void UIDoomTowerRanksWindow<Layout>::OnShow() {
    this->UIWindow::OnShow();
    // Ties the popup to the life of the tower's data, so that ranks of an expired tower don't stay
    // open.
    this->Watch([] { return Ranks().DoomTowerData().IsExpired(); }, &UIWindow::Hide);
    auto& fleets = Service<FleetService>();
    this->Listen(fleets.OnFleetDismissNtfMsgRsp, [this] { LoseFleet(); });
    this->Listen(fleets.OnPlayerLeaveFleetNtfMsgRsp, [this] { LoseFleet(); });
    this->Listen(fleets.OnJoinFleetNtfMsgRsp, [this] {
        // The new id is set first, which clears the old fleet's ranks and enables the tab before
        // the new ranks are requested.
        SetFleet(Service<FleetService>().OwnFleetId());
        AskForFleetRanks(true);
    });
    // This must be computed before SetFleet overwrites mFleetId, or it would always be false. If
    // the window last saw fleet 12 and the player is now in 15, it is true; on the first opening
    // any fleet differs from the initial 0.
    const bool isOther = fleets.OwnFleetId() != mFleetId;
    SetFleet(fleets.OwnFleetId());
    // Draws what the service already holds, so the player sees earlier ranks while the new
    // requests are under way.
    ChooseTab(mFleetId > 0 ? OfFleet : OfAll);
    if (mFleetId > 0) AskForFleetRanks(isOther);
    AskForRanks();
}

template <class Layout>
void UIDoomTowerRanksWindow<Layout>::SetFleet(int fleetId) {
    // The exchange stores the new id and returns the old one. Going from 12 to 15 clears the
    // fleet's ranks, while 15 to 15 keeps them for a quick reopening.
    if (fleetId != std::exchange(mFleetId, fleetId)) ClearFleetRanks();
    ui::Object& fleetTab = *this->mMain->m_FleetBossReward_Panel->m_Tablist->GetChildAt(OfFleet);
    fleetTab.SetTouchable(fleetId > 0);
    fleetTab.SetGrayed(fleetId <= 0);
}

template <class Layout>
void UIDoomTowerRanksWindow<Layout>::LoseFleet() {
    SetFleet(0);
    // SetFleet has just disabled the fleet's tab, so a player looking at it is moved to the other
    // one. The tab for all players doesn't depend on the fleet and needs no redraw.
    if (mTab == OfFleet) ChooseTab(OfAll);
}

template <class Layout>
void UIDoomTowerRanksWindow<Layout>::ChooseTab(Tab tab) {
    mTab = tab;
    this->mMain->m_FleetBossReward_Panel->m_Tablist->SetSelectedIndex(tab);
    Redraw();
}

template <class Layout>
void UIDoomTowerRanksWindow<Layout>::Redraw() {
    // Only a count of exactly 0 selects page 1. The -1 for ranks that haven't arrived selects page
    // 0, so a ranking still loading isn't treated as empty.
    this->mMain->m_FleetBossReward_Panel->m_c2->SetSelectedIndex(FillRows(mTab) == 0);
}

template <class Layout>
template <class Answer>
void UIDoomTowerRanksWindow<Layout>::OnRanks(const Answer& answer, Tab tab) {
    // The error check comes first, so a failed request is reported even if its tab is hidden. A
    // good answer for the hidden tab needs no drawing now, because switching tabs reads the lists
    // again.
    if (!CommonMessageBoxData::TryShowServerErrorMessageBox<Answer>(RetCodeOf(answer), "LOC_ERROR") && tab == mTab)
        Redraw();
}

// --- Highest floors

void UIDoomTowerRankWindow::OnShow() {
    Listen(Ranks().OnDoomTowerRanksAckMsg,
           [this](const protocol::DoomTowerRanksAckMsg& answer) { OnRanks(answer, OfAll); });
    Listen(Ranks().OnDoomTowerFleetRanksAckMsg,
           [this](const protocol::DoomTowerFleetRanksAckMsg& answer) { OnRanks(answer, OfFleet); });
    // Page 1 stands for the hard difficulty and page 0 for any other.
    mMain->m_FleetBossReward_Panel->m_c1->SetSelectedIndex(Ranks().DoomTowerData().CurDoomTowerDifficulty ==
                                                           EDoomTowerDifficulty::Hard);
    UIDoomTowerRanksWindow::OnShow();
}

void UIDoomTowerRankWindow::AskForFleetRanks(bool) {
    Ranks().TrySendDoomTowerFleetRankReqMsg(Ranks().DoomTowerData().CurDoomTowerDifficulty, false);
}

void UIDoomTowerRankWindow::ClearFleetRanks() { Ranks().ClearFleetRanks(); }

void UIDoomTowerRankWindow::AskForRanks() {
    Ranks().TrySendDoomTowerMainRankReqMsg(Ranks().DoomTowerData().CurDoomTowerDifficulty, false);
}

int UIDoomTowerRankWindow::FillRows(Tab tab) {
    const DoomTowerData& tower = Ranks().DoomTowerData();
    const auto difficulty = static_cast<int>(tower.CurDoomTowerDifficulty);
    // Both lists belong to the current difficulty, the same one that the requests name. A null
    // list becomes the -1 that Redraw expects.
    return FillRanks<lobby::UI_ExpeditionRank_Item>(
        *mMain->m_FleetBossReward_Panel->m_RankList,
        tab == OfAll ? tower.GetMainRankList(difficulty) : tower.GetFleetRankList(difficulty), ShowClimber);
}

// --- Fewest turns for a floor

void UIDoomTowerBestTeamWindow::OnShow() {
    Listen(Ranks().OnDoomTowerLvRanksAckMsg,
           [this](const protocol::DoomTowerLvRanksAckMsg& answer) { OnRanks(answer, OfAll); });
    Listen(Ranks().OnDoomTowerFleetLvRanksAckMsg,
           [this](const protocol::DoomTowerFleetLvRanksAckMsg& answer) { OnRanks(answer, OfFleet); });
    // The current level is dereferenced here, in the requests and in FillRows, so it must be
    // chosen before this window is shown.
    mMain->m_FleetBossReward_Panel->m_Panel->m_title->SetText(
        Loc("LOC_DOOMTOWER_BESTTEAM_TITLE", NameOfFloor(*Ranks().DoomTowerData().CurrDoomTowerLevel)));
    UIDoomTowerRanksWindow::OnShow();
}

void UIDoomTowerBestTeamWindow::AskForFleetRanks(bool isOtherFleet) {
    Ranks().TrySendDoomTowerFleetBestTeamReqMsg(Ranks().DoomTowerData().CurrDoomTowerLevel->id, isOtherFleet);
}

void UIDoomTowerBestTeamWindow::ClearFleetRanks() { Ranks().ClearFleetLvRanks(); }

void UIDoomTowerBestTeamWindow::AskForRanks() {
    Ranks().TrySendDoomTowerMainBestTeamReqMsg(Ranks().DoomTowerData().CurrDoomTowerLevel->id, false);
}

int UIDoomTowerBestTeamWindow::FillRows(Tab tab) {
    const DoomTowerData& tower = Ranks().DoomTowerData();
    const int level = tower.CurrDoomTowerLevel->id;
    return FillRanks<lobby::UI_ExpeditionBestTeam_Item>(
        *mMain->m_FleetBossReward_Panel->m_RankList,
        tab == OfAll ? tower.GetMainLvRankList(level) : tower.GetFleetLvRankList(level), ShowTeam);
}

WINDOW(UIDoomTowerRankWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIDoomTowerBestTeamWindow, .layer = UILayerOrder::POP, .blurred = true)
