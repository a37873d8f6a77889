// The mine produces items until its store is full. The player collects them.
#include "config/mine_info_raw.h"
#include "protocol/item/mine.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/level.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

struct MineHabits {
    static constexpr char kName[] = "mine";
    bool collectsDaily = false;  // the server collects for the player each day, unless they are online
    FIELDS(collectsDaily)
};

// Returns for how many seconds the mine has produced since its store was empty, without the time after it was full.
int64_t SecondsDug(const protocol::BuildingMineInfo& mine, const mine_info_raw& level) {
    return std::clamp<int64_t>(int64_t{NowInSeconds()} - mine.calc_begin_time(), 0,
                               int64_t{level.capacity} * level.production);
}

void CollectFromMine(Player& player, const protocol::BuildingMineCollectReqMsg&,
                     protocol::BuildingMineCollectAckMsg& answer) {
    auto& mine = *player.Assets().mutable_building_mine_info();
    const auto& level = RowOrRefuse<mine_info_raw>(mine.lv(), protocol::RcBuildingNotFound);
    const int64_t seconds = SecondsDug(mine, level);
    if (seconds == 0 || seconds < level.production) Refuse(protocol::RcCollectCd, "there is nothing yet");
    mine.set_calc_begin_time(NowInSeconds() - seconds % level.production);
    Grant(player, {{level.product_item, seconds / level.production}}, protocol::IcsBuildingMineCollect);
    answer.set_calc_begin_time(mine.calc_begin_time());
    answer.set_collect_num(seconds / level.production);
}

// Raises the mine's level, or builds the mine. The store keeps its contents.
void UpgradeMine(Player& player, const protocol::BuildingMineLvUpReqMsg&, protocol::BuildingMineLvUpAckMsg& answer) {
    RefuseUnlessOpen(player, protocol::SysMine);
    auto& mine = *player.Assets().mutable_building_mine_info();
    const auto& next = RowOrRefuse<mine_info_raw>(mine.lv() + 1, protocol::RcBuildingLvErr);
    Pay(player, {{next.consume_item, next.consume_num}}, protocol::IcsBuildingMineLvUp);
    const mine_info_raw* old = mine_info_raw::GetData(mine.lv());
    const int64_t seconds = old && old->production > 0 ? SecondsDug(mine, *old) * next.production / old->production : 0;
    mine.set_lv(next.id);
    mine.set_calc_begin_time(NowInSeconds() - seconds);
    *answer.mutable_mine_info() = mine;
}

void CollectByHabit(Player& player) {
    if (!player.Record<MineHabits>().collectsDaily || player.connection) return;
    const auto& mine = player.Assets().building_mine_info();
    const mine_info_raw* level = mine_info_raw::GetData(mine.lv());
    if (level && SecondsDug(mine, *level) >= std::max(1, level->production))
        player.world.Act(player, protocol::BuildingMineCollectReqMsg());
}

void BeginToDigNow(Player& player) {
    auto& mine = *player.Assets().mutable_building_mine_info();
    mine.set_calc_begin_time(std::min(mine.calc_begin_time(), NowInSeconds()));
}

void SetStoredMine(Player& player, const StoredRow& row) {
    auto& mine = *player.Assets().mutable_building_mine_info();
    mine.set_lv(RowOrRefuse<mine_info_raw>(row.Number("level")).id);
    mine.set_calc_begin_time(NowInSeconds());
    player.Record<MineHabits>().collectsDaily = row.Number("collects_daily");
}

// Replaces a level that the tables lack by the highest one below it, so that the player can still collect.
void LowerUnknownMine(Player& player) {
    uint32_t level = player.Assets().building_mine_info().lv();
    if (level == 0 || !IsRowGone<mine_info_raw>(level)) return;
    while (level > 0 && !mine_info_raw::GetData(level)) --level;
    player.Assets().mutable_building_mine_info()->set_lv(level);
}

GATHERED(Handlers& handlers) {
    handlers.Add(CollectFromMine);
    handlers.Add(UpgradeMine);
    handlers.onDay.Add(CollectByHabit);
    handlers.onClockBack.Add(BeginToDigNow);
    handlers.onLoad.Add(LowerUnknownMine);
    handlers.AddStoredRows("mine", SetStoredMine);
}

}  // namespace
}  // namespace sandbox
