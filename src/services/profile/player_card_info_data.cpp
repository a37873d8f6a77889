/*
 * Builds a player's card from the server's message and keeps its cups, ranks and powers in step.
 * The own player's card can borrow role and icon from the profile; mSharesProfile records this,
 * and GiveBackProfile must detach them before the card is destroyed or borrows again.
 */
#include "services/profile/player_card_info_data.h"

#include <algorithm>
#include <utility>

#include "base/log.h"
#include "config/system_config.h"
#include "engine/random.h"
#include "rules/raid_rules.h"
#include "services/profile/role_info.h"

namespace {

// Lifts a cup count to the minimum of the first rank. If that rank starts at 100, then 40 becomes
// 100.
int AtLeastFirstRank(int cupNum) {
    const auto* first = raid_rank_info_raw::GetData(1);
    return first ? std::max(cupNum, first->cup_num) : cupNum;
}

// Sets the power of a computer player to a random multiple of their defence team's power.
void SetPowersOfRobot(protocol::RoleInfo& role, uint32_t defencePower) {
    while (role.powers_size() < SystemConfig::PlayerPowerTypeCount) role.add_powers(0);
    // The upper limit is a quarter of the level, but at least 2: level 20 gives a factor from 1 to
    // 5, level 8 or lower one from 1 to 2.
    const float factor = Random::Instance().Range(1.f, std::max(static_cast<float>(role.lv()) * 0.25f, 2.f));
    role.set_powers(protocol::PlayerPower, static_cast<uint32_t>(static_cast<float>(defencePower) * factor));
    role.set_powers(protocol::PvpTeamPower, defencePower);
}

}  // namespace

PlayerCardInfoData::PlayerCardInfoData(const protocol::PlayerCardInfo& card) : CardInfo(card) {
    // Refers to the argument and not to CardInfo, so brief.cup() below is still the server's
    // number after SetCupNum has raised the card's.
    const auto& brief = card.brief();
    if (card.has_brief()) SetCupNum(brief.cup(), brief.top_cup());
    // A missing part is only logged, and the card is built without it.
    if (!card.has_brief()) LogError("PlayerBriefInfo is null.");
    else if (!brief.has_role_info()) LogError("RoleInfo is null.");
    else if (!card.has_pvp_defence_team()) LogError("PvpDefenceTeam is null.");
    else if (brief.role_info().powers_size() > protocol::PvpTeamPower)
        CardInfo.mutable_pvp_defence_team()->set_team_power(GetPower(brief.role_info(), protocol::PvpTeamPower));
    const bool isRobot = brief.id() < kFirstHumanPlayer;
    DefenceTeamData.Init(CardInfo.pvp_defence_team(), isRobot, brief.cup());
    // Runs after Init, which provides the team's power. The checks keep the mutable accessors from
    // creating parts that the message lacks.
    if (isRobot && brief.has_role_info() && card.has_pvp_defence_team())
        SetPowersOfRobot(*CardInfo.mutable_brief()->mutable_role_info(), DefenceTeamData.TeamPower);
}

void PlayerCardInfoData::ShareProfile(protocol::PlayerBaseInfo& profile) {
    // Borrowed parts must be detached first, because protobuf deletes the old object when a new
    // pointer is set.
    GiveBackProfile();
    CardInfo.mutable_brief()->unsafe_arena_set_allocated_role_info(profile.mutable_role());
    CardInfo.mutable_brief()->unsafe_arena_set_allocated_icon(profile.mutable_icon());
    mSharesProfile = true;
}

void PlayerCardInfoData::StopSharingProfile() {
    // Copied while role and icon are still attached. The card gets this copy back and then owns
    // both.
    auto brief = CardInfo.brief();
    GiveBackProfile();
    *CardInfo.mutable_brief() = std::move(brief);
}

void PlayerCardInfoData::GiveBackProfile() {
    // Clears the flag as it reads it, so further calls, such as the one in the destructor, do
    // nothing.
    if (!std::exchange(mSharesProfile, false)) return;
    // Releasing leaves the objects to the profile, which owns them. Otherwise CardInfo would
    // delete them too.
    CardInfo.mutable_brief()->unsafe_arena_release_role_info();
    CardInfo.mutable_brief()->unsafe_arena_release_icon();
}

void PlayerCardInfoData::SetCupNum(int cupNum, int topCupNum) {
    cupNum = AtLeastFirstRank(cupNum);
    auto& brief = *CardInfo.mutable_brief();
    brief.set_cup(cupNum);
    // The record never drops: with 3000 stored, a value of 2800 changes nothing.
    brief.set_top_cup(std::max(brief.top_cup(), topCupNum));
    RaidRankInfoRaw = raid_rank_info_raw::GetDataByCupScore(cupNum);
    NextRaidRankInfoRaw = raid_rank_info_raw::GetNextDataByCupScore(cupNum);
    if (!NextRaidRankInfoRaw) NextRaidRankInfoRaw = RaidRankInfoRaw;
}

void PlayerCardInfoData::SetBattleResultCupNum(int cupNum, int top500Score) {
    cupNum = AtLeastFirstRank(cupNum);
    CardInfo.mutable_brief()->set_cup(cupNum);
    const auto* topRank = raid_rank_info_raw::GetData(SystemConfig::PvpRankTop500Id);
    // The top rank needs its own cup count and also top500Score. If these are 5000 and 6200, a
    // player with 5600 gets the rank below.
    const bool missesTop500 = topRank && cupNum >= topRank->cup_num && cupNum < top500Score;
    RaidRankInfoRaw =
        missesTop500 ? raid_rank_info_raw::GetData(topRank->id - 1) : raid_rank_info_raw::GetDataByCupScore(cupNum);
    // Goes by id and not by cups, so that the next rank of a player who just misses the top rank
    // is the top rank.
    NextRaidRankInfoRaw = RaidRankInfoRaw ? raid_rank_info_raw::GetData(RaidRankInfoRaw->id + 1) : nullptr;
    if (!NextRaidRankInfoRaw) NextRaidRankInfoRaw = RaidRankInfoRaw;
}

uint32_t PlayerCardInfoData::PlayerPower() const {
    return GetPower(CardInfo.brief().role_info(), protocol::PlayerPower);
}
