/*
 * Shows the ranking list and the player's own entry. OnShow sends two separate requests: the list
 * comes back through the event joined in Init, the player's card through a callback, and neither
 * handler relies on the other having run. ShowRaider fills the rows of both.
 */
#include "ui/raid/leaderboard_view.h"

#include <algorithm>

#include "framework/text/number_text.h"
#include "protocol/raid/raid.pb.h"
#include "services/profile/local_cache_service.h"
#include "services/profile/own_player.h"
#include "services/profile/role_info.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "ui/common/items/defence_team.h"
#include "ui/fleet/fleet_texts.h"
#include "ui/lobby/UI_Raid_Rank_Main.h"
#include "ui/lobby/UI_Rank_Item.h"

namespace {

// Changes here affect the list and the player's own entry alike.
void ShowRaider(lobby::UI_Rank_Item& row, const protocol::PlayerBriefInfo& brief) {
    row.m_RankNumber->SetRank(brief.rank());
    row.m_TeamPower->m_title->SetText(Utils::ToThousand(GetPower(brief.role_info(), protocol::PvpTeamPower)));
    ShowDefenceTeamInGList(brief, *row.m_DefenceList);
    lobby::UI_UserInfo_PvpTop& player = *row.m_Tips;
    player.m_IconAndLv->SetData(brief);
    player.m_Name->SetText(brief.role_info().name());
    player.m_CupScore->SetText(Utils::ToThousand(brief.cup()));
    player.m_HasFleet->SetSelectedIndex(!brief.fleet_tag().empty());
    player.m_FleetTag->SetText(FleetTexts::Tag(brief.fleet_tag()));
}

}  // namespace

void UIPvpLeaderBoardView::Init() {
    // Hidden until the player's card arrives, so that no unfilled entry is seen.
    mMain->m_PlayerRank->SetVisible(false);
    Service<PvpService>().OnPvpListRankAckMsgRsp.Add(this, &UIPvpLeaderBoardView::OnPvpListRankUpdate);
}

void UIPvpLeaderBoardView::OnShow() {
    const auto& services = ServiceManager::Instance();
    Service<PvpService>().SendPvpListRankReqMsg();
    services.GetService<LocalCacheService>()->SendLoadNewestPlayerCardReqMsg(
        OwnPlayerId(), Guard(this, &UIPvpLeaderBoardView::OnPlayerCardInfoDataUpdate));
    // Returns to the top if rows remain from an earlier showing; an empty list has no first item
    // to scroll to.
    if (mMain->m_RankList->ItemCount() > 0) mMain->m_RankList->ScrollToItem(0);
}

void UIPvpLeaderBoardView::OnPvpListRankUpdate(const protocol::PvpListRankAckMsg& answer) {
    std::vector<protocol::PlayerBriefInfo> ranks(answer.ranks().begin(), answer.ranks().end());
    // Puts rank 1 first. Being stable, the sort keeps the server's order among equal ranks.
    std::ranges::stable_sort(ranks, {}, &protocol::PlayerBriefInfo::rank);
    mMain->m_RankList->Fill<lobby::UI_Rank_Item>(ranks, ShowRaider);
}

void UIPvpLeaderBoardView::OnPlayerCardInfoDataUpdate(std::shared_ptr<PlayerCardInfoData> card) {
    if (!card || !Service<PvpService>().PlayerSaveDataInfo) return;
    lobby::UI_Rank_Item_My& own = *mMain->m_PlayerRank;
    own.SetVisible(true);
    ShowRaider(*own.m_Entry, card->CardInfo.brief());
    // Must follow ShowRaider, which has just set the rank from the card. With a limit of 1000
    // cups, 999 gives rank 0, while exactly 1000 keeps the card's rank.
    if (card->CardInfo.brief().cup() < Service<PvpService>().Top500Score()) own.m_Entry->m_RankNumber->SetRank(0);
    // Without an earned rank, the icon stays as it was.
    if (const raid_rank_info_raw* rank = Service<PvpService>().EarnedRankOf(*card))
        own.m_RankIcon->SetUrl(rank->RankIconUrl());
}
