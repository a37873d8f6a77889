// The mine: it digs one unit after the other until its store is full.
#include "protocol/item/mine.pb.h"

#include "config/mine_info_raw.h"
#include "sandbox/books/books.h"
#include "sandbox/books/level.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

// The seconds of digging that count: none while the store was full.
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

// The first level builds it. What is in its store stays as much.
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

GATHERED(Handlers& handlers) {
    handlers.Add(CollectFromMine);
    handlers.Add(UpgradeMine);
}

}  // namespace
}  // namespace sandbox
