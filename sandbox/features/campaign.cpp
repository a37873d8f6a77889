// The campaign. Winning a level unlocks the next. A battle costs energy, and a victory gives loot and stars.
#include "base/entries.h"
#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "config/campaign_star_reward_raw.h"
#include "config/crews_info_raw.h"
#include "config/system_config.h"
#include "framework/storage/storage_keys.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "protocol/battle/campaign_test_battle.pb.h"
#include "protocol/player/read_marks.pb.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/level.h"
#include "sandbox/features/account/custom_data.h"
#include "sandbox/features/battle.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

using LevelRecord = protocol::CampaignStatisticsInfo;

// --- Rules

protocol::CampaignRecord& CampaignOf(Player& player) { return *player.Assets().mutable_campaign_record(); }

// Returns null if the level is not open. Stars and time are 0 until the first victory.
LevelRecord* RecordOf(Player& player, int levelId) {
    auto& records = *CampaignOf(player).mutable_campaign_statistics();
    return FindEntry(records, static_cast<uint32_t>(levelId), &LevelRecord::campaign_id);
}

// A best time other than 0 marks a victory. KeepBest stores at least 1, so a victory reported with
// 0 seconds counts too. The stars could not serve as the mark, because a victory may bring none.
bool HasWon(Player& player, int levelId) {
    const LevelRecord* record = RecordOf(player, levelId);
    return record && record->best_time_sec() != 0;
}

// Returns null if the difficulty has no levels, which ends the walk in OpenFirstLevelNotWon.
const campaign_level_raw* FirstLevel(int hard) {
    return campaign_level_raw::GetFirstDataIf([&](const auto& row) { return row.hard == hard; });
}

// Opens the first level that the player has not won, which may be in the next difficulty.
void OpenFirstLevelNotWon(Player& player) {
    // Walks from the very first level each time and adds records that are missing on the way, so
    // it also repairs a gap. With levels 1 and 2 won, it opens level 3 and stops there.
    for (const campaign_level_raw* level = FirstLevel(1); level;) {
        // Set before the check, so it ends up at the first level not won, or at the last level of
        // all if none is left.
        CampaignOf(player).set_last_campaign_id(level->id);
        if (!RecordOf(player, level->id)) CampaignOf(player).add_campaign_statistics()->set_campaign_id(level->id);
        if (!HasWon(player, level->id)) break;
        // After the last level of a difficulty comes the first of the next. If there is none, the
        // null pointer ends the loop.
        level = level->GetNextLevelRaw() ? level->GetNextLevelRaw() : FirstLevel(level->hard + 1);
    }
}

// The level must be open, since its record is used without a check. StartCampaignLevel ensures
// this for battles, and AddStoredVictories passes the level opened last.
void RecordVictory(Player& player, int levelId, uint32_t stars, uint32_t seconds, uint32_t rounds) {
    LevelRecord* record = RecordOf(player, levelId);
    // A worse repetition does not lower the stars: 2 stars followed by 1 stay 2.
    record->set_star(std::max(record->star(), std::min(stars, kMostStars)));
    // Must come before OpenFirstLevelNotWon, which recognizes the victory by the best time stored
    // here.
    KeepBest(*record, seconds, rounds);
    OpenFirstLevelNotWon(player);
    OpenFeatures(player);
}

// Needs a table row for each record. DropUnknownLevels removes the others when the player is
// loaded.
uint32_t StarsOfDifficulty(Player& player, int hard) {
    uint32_t stars = 0;
    for (const LevelRecord& record : CampaignOf(player).campaign_statistics())
        if (RowOrRefuse<campaign_level_raw>(record.campaign_id()).hard == hard) stars += record.star();
    return stars;
}

// Returns null if no crew drops.
const crews_info_raw* RollCrew(Dice& dice, const campaign_level_raw& level) {
    // May be null. The level then names only a set, and any crew of this set within the star range
    // can drop. Otherwise the kinds must share set, slot and rarity with the crew shown.
    const crews_info_raw* shown = crews_info_raw::GetData(level.drop_crew);
    const auto kinds = crews_info_raw::GetDataListIf([&](const auto& kind) {
        if (kind.star < level.rarity_min || kind.star > level.rarity_max) return false;
        if (!shown) return kind.set_type == level.drop_set;
        return kind.set_type == shown->set_type && kind.slot == shown->slot && kind.rarity == shown->rarity;
    });
    // The list is checked first, so nothing is drawn if no kind fits. Otherwise one chance decides
    // whether a crew drops, and a second draw picks the kind.
    return !kinds.empty() && dice.Chance(kChanceOfCrew) ? kinds[dice.Between(0, std::ssize(kinds) - 1)] : nullptr;
}

void RewardVictory(Player& player, const campaign_level_raw& level, bool isFirst,
                   protocol::BattleDropsShowInfo& shown) {
    constexpr auto kSource = protocol::IcsFinishChallengeCampaign;
    const Items loot = RollLoot(player, protocol::BattleModeCampaign, level.id,
                                {level.drop_money, level.drop_money_count}, level.drop_item);
    GrantLoot(player, loot, kSource, false, shown);
    if (const crews_info_raw* kind = RollCrew(player.world.Dice(), level)) {
        const protocol::CrewInfo crew = NewCrew(player, *kind);
        GrantDroppedCrew(player, crew, shown);
        // WonCrew refers to the local crew, so listeners must copy what they want to keep.
        Did(player, WonCrew{level, crew});
    }
    // The reward for the first victory comes on top of the ordinary loot and is listed separately
    // in the window. The special drop belongs to it and is not given again.
    if (isFirst) {
        Items reward = ItemsOfPackage(level.first_win_reward);
        reward.push_back({level.special_drop, level.special_drop_count});
        GrantLoot(player, reward, kSource, true, shown);
    }
    AddExperience(player, level.player_exp);
}

// --- Handlers

void StartCampaignLevel(Player& player, const protocol::ChallengeCampaignStartReqMsg& request,
                        protocol::ChallengeCampaignStartAckMsg& answer) {
    const auto& level = RowOrRefuse<campaign_level_raw>(request.campaign_id(), protocol::RcCampiagnId);
    // A level without a record has not been opened by OpenFirstLevelNotWon.
    if (!RecordOf(player, level.id)) Refuse(protocol::RcBattleCampaignCannotChallenge, "level {} is locked", level.id);
    // Must come before the payments, because it starts a record with an empty price. Anything paid
    // earlier would be missing from a refund.
    BeginBattle(player, protocol::BattleModeCampaign, level.id, request.team(), level.formation_num);
    PayForBattle(player, {{level.energy_type, level.energy_cost}}, protocol::IcsChallengeCampaign, protocol::RcEnergy);
    // Fighting several battles at once costs an extra item. It is paid separately so that its lack
    // is reported with its own code, and it joins the energy in the recorded price.
    if (request.multi_battle())
        PayForBattle(player, {{SystemConfig::MultiBattleItemIdForCampaignAndSpecialAction}},
                     protocol::IcsChallengeCampaign, protocol::RcMultiBattle);
    *answer.mutable_team() = request.team();
    answer.set_total_power(request.total_power());
}

// After a defeat, the ships only gain experience for sunk enemies.
void FinishCampaignLevel(Player& player, const protocol::ChallengeCampaignFinishReqMsg& request,
                         protocol::ChallengeCampaignFinishAckMsg& answer) {
    const auto& level = RowOrRefuse<campaign_level_raw>(request.campaign_id(), protocol::RcCampiagnId);
    // Comes before any reward, because it refuses a battle that is not under way, such as one that
    // was already finished.
    const auto ships = EndBattle(player, protocol::BattleModeCampaign, level.id);
    // For a level worth 200, a defeat with 3 of 4 enemies sunk gives 150 to share, and a victory
    // gives 200.
    ShareExperience(player, ships, ShareOfVictory(request) * static_cast<float>(level.ship_exp));
    const uint32_t stars = request.win() ? std::min(request.stars(), kMostStars) : 0;
    if (request.win()) {
        // Has to be read before RecordVictory, which stores the best time and so makes the level
        // count as won.
        const bool isFirst = !HasWon(player, level.id);
        RecordVictory(player, level.id, stars, request.sec_time(), request.round());
        RewardVictory(player, level, isFirst, *answer.mutable_battle_drops_show_info());
    }
    *answer.mutable_statistics_info() = *RecordOf(player, level.id);
    // Read after the victory is recorded, so the client learns of a newly opened level at once.
    answer.set_last_campaign_id(CampaignOf(player).last_campaign_id());
    // Defeats are reported too, with 0 stars.
    Did(player, FinishedBattle{protocol::BattleModeCampaign, level.id, request.win(), static_cast<int>(stars)});
}

void TakeStarReward(Player& player, const protocol::TakeCampaignStarAwardReqMsg& request,
                    protocol::TakeCampaignStarAwardAckMsg& answer) {
    answer.set_hard_lv(request.hard_lv());
    answer.set_star(request.star());
    // The pair of difficulty and needed stars identifies a reward, so the number must match a row
    // exactly. Having more stars than requested is fine.
    const auto* reward = campaign_star_reward_raw::GetFirstDataIf([&](const auto& row) {
        return row.hard == request.hard_lv() && static_cast<uint32_t>(row.need_stars) == request.star();
    });
    if (!reward) Refuse(protocol::RcConfig, "there is no reward for {} stars", request.star());
    if (StarsOfDifficulty(player, reward->hard) < request.star())
        Refuse(protocol::RcPrecondition, "the player lacks stars");
    auto& all = *CampaignOf(player).mutable_hard_lv_stars_awards();
    // The entry for a difficulty is created when its first reward is claimed. The taken rewards
    // are listed there by the stars they need.
    auto& taken = FindOrAddEntry(all, reward->hard, &protocol::CampaignHardLvStarAwardsInfo::hard_lv,
                                 &protocol::CampaignHardLvStarAwardsInfo::set_hard_lv);
    if (std::ranges::count(taken.awarded_stars(), request.star())) Refuse(protocol::RcAlready, "it is taken");
    taken.add_awarded_stars(request.star());
    Grant(player, ItemsOfPackage(reward->reward), protocol::IcsTakeCampaignStarAward)
        .ListItems(*answer.mutable_items());
}

// Refuses the request, because it would give loot without a battle.
void RefuseLevelTest(Player&, const protocol::TestChallengeCampaignReqMsg&, protocol::TestChallengeCampaignAckMsg&) {
    Refuse(protocol::RcErr, "levels are not tried out here");
}

// Levels may vanish from the tables between two sessions. Their records go first; the walk then
// sets the last level to one that exists and opens what is missing.
void DropUnknownLevels(Player& player) {
    DropWhereRowIsGone<campaign_level_raw>(*CampaignOf(player).mutable_campaign_statistics(),
                                           &LevelRecord::campaign_id);
    OpenFirstLevelNotWon(player);
}

// Marks the stories of the chapters that a predefined player has begun or completed as seen.
void RememberStories(Player& player) {
    protocol::DialogRecordSerialization begun, ended;
    for (const campaign_info_raw* chapter : campaign_info_raw::GetDataList()) {
        // Winning the chapter's first level on difficulty 1 marks it as begun, and winning its
        // last level marks it as completed.
        if (HasWon(player, campaign_level_raw::GetLevels(chapter->id, 1).front()->id)) begun.add_records(chapter->id);
        if (HasWon(player, chapter->last_level)) ended.add_records(chapter->id);
    }
    auto& records = player.Record<CustomData>().values;
    records[GlobalDefine::CAMPAIGN_BEGIN_STORY_DIALOG_CONFIG] = begun.SerializeAsString();
    // Two kinds of dialogs belong to the beginning of a chapter and share one list, while the
    // closing story has its own.
    records[GlobalDefine::CAMPAIGN_DIALOG_CONFIG] = begun.SerializeAsString();
    records[GlobalDefine::CAMPAIGN_END_STORY_DIALOG_CONFIG] = ended.SerializeAsString();
}

void AddStoredVictories(Player& player, const StoredRow& row) {
    const auto* last = &RowOrRefuse<campaign_level_raw>(row.Number("won_up_to"));
    // Wins the levels in turn until the named one is won. RecordVictory opens the next level,
    // which is then the last one and is won in the following round. If the row names the third
    // level, a new player wins three and has the fourth open. The first level must be open
    // beforehand, which OpenFirstLevelNotWon does for new players. All victories get the row's
    // stars, seconds and turns.
    while (!HasWon(player, last->id))
        RecordVictory(player, static_cast<int>(CampaignOf(player).last_campaign_id()), row.Number("stars"),
                      row.Number("seconds"), row.Number("turns"));
    // Follows the loop, because it derives the seen stories from the victories.
    RememberStories(player);
}

GATHERED(Handlers& handlers) {
    handlers.Add(StartCampaignLevel);
    handlers.Add(FinishCampaignLevel);
    handlers.Add(TakeStarReward);
    handlers.Add(RefuseLevelTest);
    handlers.onNewPlayer.Add(OpenFirstLevelNotWon);
    handlers.onLoad.Add(DropUnknownLevels);
    handlers.AddStoredRows("campaign", AddStoredVictories);
}

}  // namespace
}  // namespace sandbox
