/*
 * Fills one row of the damage ranking, either with a member's team, damage and spent attack
 * currency or as an empty place. The name and avatar come later, from the player's card, so the
 * row remembers whose card it is waiting for.
 */
#include "ui/fleet_boss/team_item.h"

#include "config/fleet_boss_raw.h"
#include "config/localized_units.h"
#include "items/item_kinds.h"
#include "services/fleet/fleet_service.h"
#include "services/profile/local_cache_service.h"
#include "services/service_manager.h"
#include "ui/common/items/defence_team.h"

namespace lobby {

void UI_TeamItem::InitPlayerTeam(int rank, int bossDifficulty, const protocol::FleetBossRank* member) {
    // A row counts as filled only with a member, a nonzero id and a team.
    const bool isFilled = member && member->member_id() != 0 && member->has_team();
    // An empty row stores 0, so a card still on its way for the row's former player no longer
    // matches.
    mPlayerId = isFilled ? member->member_id() : 0;
    m_Rank->SetText(std::to_string(rank));
    // Alternates two looks: odd ranks get page 1, even ranks page 0.
    m_c1->SetSelectedIndex(rank % 2);
    m_c2->SetSelectedPage(isFilled ? Page_c2::player : Page_c2::empty);
    m_Team->RemoveChildrenToPool();
    if (!isFilled) return;

    // Rows are reused, so the former player's name must go before the new card arrives.
    m_PlayerName->SetText("");
    const auto onCard = Guard(this, [this](const LocalCacheService::Card& card) {
        // Cards may arrive late or out of order, and only the one for the player now shown may
        // fill the row.
        if (card && card->CardInfo.brief().id() == mPlayerId) InitPlayerInfo(*card);
    });
    Service<LocalCacheService>().SendLoadPlayerCardReqMsg(mPlayerId, onCard);
    ShowTeamOfOther(member->team().team(), *m_Team);
    m_PlayerPower->SetText(HotfixUtils::ToKiloOrMillion(static_cast<double>(member->dmg()), 1'000, 1'000'000, "N2"));
    if (const auto* boss = Service<FleetService>().FleetBossDataManager().GetFleetBossDifficultyData(bossDifficulty))
        m_UsePointIcon->SetUrl(AttackPriceData(*boss)->SmallIconPath());
    m_UsePointNum->SetText(std::to_string(member->res()));
}

void UI_TeamItem::InitPlayerInfo(const PlayerCardInfoData& card) {
    m_Avatar->SetData(card.CardInfo.brief().icon());
    m_PlayerName->SetText(card.CardInfo.brief().role_info().name());
}

}  // namespace lobby
