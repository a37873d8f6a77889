/*
 * Fills a window with the fleet's members, sorted by victories in defence or in attack.
 * RefreshRankList runs on each show and whenever the selection list changes: it picks the source
 * of the members by the stage, lets RankMembers sort and number them, and has ShowMember draw the
 * rows. During preparation the members are requested from the server and completed from player
 * cards; in other stages they come from the siege data already held.
 */
#include "ui/siege/rank_window.h"

#include <tuple>

#include "config/loc.h"
#include "engine/ui/combo_box.h"
#include "protocol/fleet/fleet_queries.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/profile/local_cache_service.h"
#include "services/profile/role_info.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/common/ask_server.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/siege/UI_Component_FleetSiege_Rank.h"
#include "ui/siege/UI_Component_FleetSiege_Rank_Line.h"
#include "ui/siege/siege_texts.h"

namespace {

using Members = std::vector<FleetSiegeRankInfo>;
using Line = siege::UI_Component_FleetSiege_Rank_Line;

// Returns the members that the fleet had when it was matched with an opponent.
Members MembersInSiege() {
    Members members;
    const auto& data = Service<FleetSiegeService>().Data();
    // Without siege data or an ally fleet the result is empty, so the window shows no rows.
    if (!data || !data->AllyFleet) return members;
    for (const auto& member : data->AllyFleet->MembersProto()) {
        FleetSiegeRankInfo& info = members.emplace_back();
        info.brief.set_id(member.player_id());
        *info.brief.mutable_icon() = member.icon();
        *info.brief.mutable_role_info() = member.role_info();
        info.power = GetPower(member.role_info(), protocol::PlayerPower);
        // Defences are counted in the ally's tower record and attacks in the opponent's. While a
        // record is missing, its count stays 0.
        if (data->AllyTowerRecord)
            info.defenceTimes = data->AllyTowerRecord->GetPlayerTotalDefenceWinTimes(member.player_id());
        if (data->OpponentTowerRecord)
            info.attackTimes = data->OpponentTowerRecord->GetPlayerTotalAttackWinTimes(member.player_id());
    }
    return members;
}

// Leaves out members whose player cards don't arrive in time.
Task<Members> LoadFleetMembers() {
    // Lives until the coroutine returns, so it covers both waits below.
    const BusyIndicator busy;
    auto& fleets = Service<FleetService>();
    co_await AskServer(fleets.SendLoadFleetMemberReqMsg(fleets.OwnFleetId()), OnRefusal::Ignore);
    std::vector<uint64_t> ids;
    for (const protocol::FleetMemberInfo& member : fleets.Data().Members.member()) ids.push_back(member.player_id());
    Members members;
    // Victories are not set here and stay 0 for everyone, which leaves the order in RankMembers to
    // power.
    for (const LocalCacheService::Card& card : co_await Service<LocalCacheService>().LoadCards(ids))
        members.push_back({.brief = card->CardInfo.brief(), .power = card->PlayerPower()});
    co_return members;
}

void ShowMember(Line& row, const FleetSiegeRankInfo& member) {
    row.m_badge->SetRank(member.rank);
    row.m_c_is_me->SetSelectedIndex(member.brief.id() == OwnPlayerId());
    row.m_player->SetData(member.brief);
    row.m_playerName->SetText(member.brief.role_info().name());
    row.m_power->SetText(ShortNumber(member.power));
    row.m_defNum->SetText(std::to_string(member.defenceTimes));
    row.m_atkNum->SetText(std::to_string(member.attackTimes));
}

}  // namespace

void RankMembers(std::vector<FleetSiegeRankInfo>& members, FleetSiegeRankInfo::SortType sortType) {
    const bool isByDefence = sortType == FleetSiegeRankInfo::SortType::DefenceTimes;
    std::ranges::sort(members, {}, [=](const FleetSiegeRankInfo& member) {
        // The keys are negated because the sort is ascending: 5 victories become -5 and come
        // before -3. Power is unsigned, so it is widened to int64_t first; negating it directly
        // would wrap around. The id settles the remaining ties, so that equal members don't change
        // places between refreshes.
        return std::tuple(isByDefence ? -member.defenceTimes : -member.attackTimes, -int64_t{member.power},
                          member.brief.id());
    });
    // Ranks are positions, so members with equal victories still get different ranks.
    int rank = 0;
    for (FleetSiegeRankInfo& member : members) member.rank = ++rank;
}

void UIFleetSiegeRankWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_backButton});
    mMain->m_comboBox->SetItems({Loc("LOC_SIEGE_RANK_BY_DEFENCES"), Loc("LOC_SIEGE_RANK_BY_ATTACKS")});
    mMain->m_comboBox->SetSelectedIndex(0);
    // Added after the first selection is set, so that Init can't start a refresh; OnShow does the
    // first one.
    mMain->m_comboBox->onChanged.Add(this, [this] { RefreshRankList(); });
}

void UIFleetSiegeRankWindow::OnShow() {
    UIWindow::OnShow();
    mResBar.emplace(*mMain->m_resBarList);
    RefreshRankList();
}

Task<> UIFleetSiegeRankWindow::RefreshRankList() {
    Members members = StageOfSiege() == protocol::FbstPrepare ? co_await LoadFleetMembers() : MembersInSiege();
    // The index is converted directly, so the items set in Init must keep the order of SortType: 0
    // for defences, 1 for attacks.
    RankMembers(members, FleetSiegeRankInfo::SortType{mMain->m_comboBox->SelectedIndex()});
    mMain->m_list->Fill<Line>(members, ShowMember);
}

WINDOW(UIFleetSiegeRankWindow, .layer = UILayerOrder::POP)
