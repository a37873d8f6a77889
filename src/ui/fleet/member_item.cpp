/*
 * Fills the rows that show a player or a fleet member. SetPlayerOfRow sets what comes from the
 * player's card alone, and SetMemberRow builds on it with the position, online state and activity
 * stars.
 */
#include "ui/fleet/member_item.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "framework/assets/asset_paths.h"
#include "services/profile/player_card_info_data.h"
#include "ui/lobby/UI_ActiveStar.h"
#include "ui/lobby/UI_MemberItem.h"

void SetPlayerOfRow(lobby::UI_MemberItem& row, const PlayerCardInfoData& card) {
    row.m_UserAvatar->SetData(card.CardInfo.brief());
    row.m_Name->SetText(card.CardInfo.brief().role_info().name());
    row.m_Power->SetText(Loc("LOC_POWER") + " " + ShortAmount(card.PlayerPower()));
    // A player without a raid rank gets an empty URL, which replaces the icon of the row's
    // previous player.
    row.m_RankIcon->SetUrl(card.RaidRankInfoRaw ? GlobalDefine::UI_RAID_RANK_ICON_PATH + card.RaidRankInfoRaw->rank_icon
                                                : "");
}

// The member's PlayerCardInfo must not be null.
void SetMemberRow(lobby::UI_MemberItem& row, const FleetMemberPageModel::FleetMemberItemModel& member) {
    SetPlayerOfRow(row, *member.PlayerCardInfo);
    // Replaces the power text that SetPlayerOfRow has just set, so this line must follow that
    // call.
    row.m_Power->SetText(member.PowerText);
    row.m_PositionIcon->SetUrl(FleetPositionIcon(member.MemberInfo.pos()));
    row.m_c1->SetSelectedIndex(member.C1Index);
    row.m_OnlineTime->m_OnlineTime->SetText(member.OnlineText);
    row.m_OnlineTime->m_c1->SetSelectedIndex(member.OnlineC1Index);
    const auto stars = static_cast<int>(member.MemberActivityInfo.stars());
    // The row has three stars: with stars = 2, positions 0 and 1 get index 1 and position 2 gets
    // index 0.
    row.m_StarList->Fill<lobby::UI_ActiveStar>(
        std::vector{0, 1, 2},
        Unguarded([stars](lobby::UI_ActiveStar& star, const int& at) { star.m_c1->SetSelectedIndex(at < stars); }));
}

std::string FleetPositionIcon(int position) {
    return fmt::format("{}FleetPosition{}", GlobalDefine::UI_FLEET_ICON_PATH, position);
}
