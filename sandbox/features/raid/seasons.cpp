// The leaderboard, and the end of a season: players get a box for their rank, and lose a quarter of their cups.
#include "config/raid_rank500_reward_raw.h"
#include "config/raid_rank_info_raw.h"
#include "config/system_config.h"
#include "framework/text/number_text.h"
#include "protocol/raid/raid.pb.h"
#include "protocol/raid/raid_season.pb.h"
#include "rules/raid_rules.h"
#include "sandbox/books/books.h"
#include "sandbox/books/pools.h"
#include "sandbox/features/mail.h"
#include "sandbox/features/profile/player_cards.h"
#include "sandbox/features/raid/raid.h"

namespace sandbox {
namespace {

// Shared by the whole world: the season that is running as far as the sandbox has settled it. It
// is 0 until EndSeasonIfDue runs for the first time.
struct RaidSeason {
    static constexpr char kName[] = "raid_season";
    int number = 0;
    FIELDS(number)
};

// Relies on the table listing the highest rank last. Callers compare rows with it by address.
const raid_rank_info_raw& TopRank() { return *raid_rank_info_raw::GetDataList().back(); }

// Returns the players and robots with enough cups for the top rank, those with the most cups first.
std::vector<Robot> Leaderboard(World& world) {
    // While EndSeasonIfDue is at work, the record still holds the old number, so robots are ranked
    // with their cups of the season that ends. After the clock was set back, the record can be
    // ahead, and then today's season counts.
    const int season = std::min(world.Record<RaidSeason>().number, SeasonNow());
    std::vector<Robot> best = RobotsNear(TopRank().cup_num, season);
    for (Player* player : world.Players()) best.push_back({player->Id(), player->Record<RaidStanding>().info.cup()});
    std::erase_if(best, [](const Robot& one) { return one.cups < TopRank().cup_num; });
    // Among equal cups, the higher id comes first, so the order is the same on each call.
    std::ranges::stable_sort(best, std::greater(), [](const Robot& one) { return std::pair(one.cups, one.id); });
    best.resize(std::min<size_t>(best.size(), SystemConfig::PvpRankMemberNum));
    return best;
}

// The avatar frame is kept apart from the items because the answer to the client names it
// separately. Whoever draws a box must hand out both.
struct SeasonBox {
    Items items;
    int avatarFrame = 0;
};

// Draws at random, so a box is drawn only when it is handed over; until then just the cups and the
// place are stored.
SeasonBox DrawBox(Dice& dice, int cups, int place) {
    const raid_rank_info_raw* rank = raid_rank_info_raw::GetDataByCupScore(cups);
    // Enough cups for the top rank are not enough for its box: a player outside the leaderboard
    // gets the box of the rank before it. This needs consecutive ids in the table.
    if (rank == &TopRank() && place > SystemConfig::PvpRankMemberNum) rank = raid_rank_info_raw::GetData(rank->id - 1);
    SeasonBox box{{{Need(rank, "the player's rank").extra_reward_id, rank->extra_reward_num}}};
    const auto addPools = [&](const auto& row) {
        for (const int pool : {row.item_pool_id1, row.item_pool_id})
            if (pool != 0) box.items.push_back(DrawFromPool(dice, pool));
    };
    // The top rank takes its pools from the rows for places below, not from its own row.
    if (rank != &TopRank()) addPools(*rank);
    for (const raid_rank500_reward_raw* row : raid_rank500_reward_raw::GetDataList()) {
        // Only rows whose range of places includes this one count. If ranges overlapped, the items
        // of each would be added, but only the last frame would be kept.
        if (rank != &TopRank() || place < row->rank_lv_min || place > row->rank_lv_max) continue;
        addPools(*row);
        box.items.push_back({row->reward_item, 1});
        box.avatarFrame = row->avatar_frame_reward;
    }
    return box;
}

void SendBoxByMail(Player& player, int cups, int place) {
    SeasonBox box = DrawBox(player.world.Dice(), cups, place);
    if (box.avatarFrame != 0) box.items.push_back({box.avatarFrame, 1});
    SendMail(player, letter::Forgotten, box.items);
}

// A score of 0 means that no box waits. The box stays in the record; only TakeSeasonBox empties
// it.
void TellOfBox(Player& player) {
    const RaidStanding& standing = player.Record<RaidStanding>();
    if (standing.boxScore == 0) return;
    protocol::PvpSeasonAwardNtfMsg notice;
    notice.set_score(standing.boxScore);
    notice.set_rank(standing.boxPlace);
    player.SendAfterAnswer(notice);
}

// Called after the device's clock was set back. A season that has already ended does not end again.
void ReturnToSeasonOfToday(Player& anybody) {
    // A reference, so the assignment below changes the world's record.
    int& season = anybody.world.Record<RaidSeason>().number;
    // If the clock goes back from season 10 to 7, the record becomes 8. EndSeasonIfDue then does
    // nothing during 7 and 8, and the next end comes with season 9.
    season = std::min(season, SeasonNow() + 1);
}

void LoadRaidInfo(Player& player, const protocol::LoadPvpInfoReqMsg&, protocol::LoadPvpInfoAckMsg& answer) {
    *answer.mutable_pvp_info() = player.Record<RaidStanding>().info;
    answer.set_season(SeasonNow());
    answer.set_top500_score(LeastCupsOfLeaderboard(player.world));
    TellOfBox(player);
}

// An id that belongs to no player must be a robot's. CardOfRobot then has a card for it, because
// RobotsNear made the id from the same table.
void ListTheBest(Player& player, const protocol::PvpListRankReqMsg&, protocol::PvpListRankAckMsg& answer) {
    for (const Robot& one : Leaderboard(player.world)) {
        Player* human = player.world.FindPlayer(one.id);
        protocol::PlayerBriefInfo& brief = *answer.add_ranks();
        brief = (human ? CardOf(*human) : *CardOfRobot(one.id)).brief();
        // Numbers the rows one by one, so captains with equal cups get different ranks here,
        // whereas PlaceOf gives them the same place.
        brief.set_rank(answer.ranks_size());
    }
}

void TakeSeasonBox(Player& player, const protocol::TakePvpSeasonAwardReqMsg&,
                   protocol::TakePvpSeasonAwardAckMsg& answer) {
    RaidStanding& standing = player.Record<RaidStanding>();
    if (standing.boxScore == 0) Refuse(protocol::RcAlready, "no box waits");
    // Clears the score while reading it, so a second request finds no box. The box is drawn from
    // this stored score and place, not from the player's present cups, which have been lowered
    // since.
    answer.set_score(std::exchange(standing.boxScore, 0));
    answer.set_rank(standing.boxPlace);
    const SeasonBox box = DrawBox(player.world.Dice(), answer.score(), answer.rank());
    // Granted on its own, so that the frame does not also appear among the listed items.
    if (box.avatarFrame != 0) Grant(player, {{box.avatarFrame, 1}}, protocol::IcsTakePvpSeasonAward);
    answer.set_avatar_frame_item_id(box.avatarFrame);
    const Granted granted = Grant(player, box.items, protocol::IcsTakePvpSeasonAward);
    granted.ListItems(*answer.mutable_items());
    for (const protocol::CrewInfo& crew : granted.crews) *answer.add_crew_infos() = crew;
}

// Refuses each request, whatever the number of cups.
void RefuseTopCupAward(Player&, const protocol::PvpAwardTopCupReqMsg& request, protocol::PvpAwardTopCupAckMsg&) {
    Refuse(protocol::RcConfig, "no table has an award for {} cups", request.top_cup());
}

GATHERED(Handlers& handlers) {
    handlers.Add(LoadRaidInfo);
    handlers.Add(ListTheBest);
    handlers.Add(TakeSeasonBox);
    handlers.Add(RefuseTopCupAward);
    handlers.onTime.Add(EndSeasonIfDue);
    handlers.onClockBack.Add(ReturnToSeasonOfToday);
}

}  // namespace

int SeasonNow() { return RaidSeasons::OfTable().NumberAt(NowInSeconds()); }

// Ends the season for all players if it is over.
void EndSeasonIfDue(Player& anybody) {
    World& world = anybody.world;
    int& season = world.Record<RaidSeason>().number;
    // A new world joins the running season without ending one.
    if (season == 0) season = SeasonNow();
    // If several seasons have passed since the last call, they end together as one: from 2 to 5,
    // cups fall once and one box is given.
    if (season >= SeasonNow()) return;
    // Settles the places of all players before the second loop lowers any cups. In a single loop,
    // later players would be ranked against cups that are already reduced.
    for (Player* player : world.Players()) {
        // The better one of two unopened boxes waits for the player, and the other one is mailed.
        RaidStanding& standing = player->Record<RaidStanding>();
        int cups = standing.info.cup(), place = PlaceOf(world, cups);
        // With 3000 in the waiting box and 3400 cups now, 3400 waits and 3000 is mailed; with 2800
        // cups now, 2800 is mailed. If no box waited, the swap leaves 0 in cups, and nothing is
        // mailed.
        if (cups > standing.boxScore) {
            std::swap(cups, standing.boxScore);
            std::swap(place, standing.boxPlace);
            TellOfBox(*player);
        }
        if (cups > 0 && !standing.isRival) SendBoxByMail(*player, cups, place);
    }
    for (Player* player : world.Players()) {
        protocol::PvpSaveDataInfo& info = player->Record<RaidStanding>().info;
        info.set_season_battle_times(0);
        // Keeps the old number, because the letter names the rank that was reached and shows the
        // cups before and after.
        const int cups = info.cup();
        if (cups == 0) continue;
        // The quarter is rounded down: 1001 cups lose 250 and become 751.
        SetCups(*player, cups - cups / 4);
        if (!player->Record<RaidStanding>().isRival)
            SendMail(*player, letter::RaidSeason, {},
                     {fmt::format("[loc]{}[/loc]",
                                  Need(raid_rank_info_raw::GetDataByCupScore(cups), "the player's rank").rank_name),
                      Utils::ToThousand(cups), Utils::ToThousand(info.cup())});
        protocol::PvpSeasonEndDownScoreNtfMsg notice;
        notice.set_score(info.cup());
        player->Send(notice);
    }
    // Set last, because Leaderboard reads this number during the loops above.
    season = SeasonNow();
}

int LeastCupsOfLeaderboard(World& world) {
    // Until the leaderboard is full, the cups of the top rank are enough to enter it. After that,
    // the last entry sets the mark.
    const std::vector<Robot> best = Leaderboard(world);
    return std::ssize(best) < SystemConfig::PvpRankMemberNum ? TopRank().cup_num : best.back().cups;
}

// All players outside of the leaderboard share the place after its last one.
int PlaceOf(World& world, int cups) {
    if (cups < TopRank().cup_num) return SystemConfig::PvpRankMemberNum + 1;
    // Counts those with strictly more cups, so ties share a place: with 5000, 4800 and 4800 cups,
    // both of the latter are second. If a full leaderboard is entirely ahead, the result is the
    // place after its last one.
    return 1 + static_cast<int>(
                   std::ranges::count_if(Leaderboard(world), [=](const Robot& one) { return one.cups > cups; }));
}

}  // namespace sandbox
