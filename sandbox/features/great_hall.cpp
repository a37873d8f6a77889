// The Great Hall: each of its tracks is upgraded level by level, for medals.
#include "sandbox/features/great_hall.h"

#include "base/entries.h"
#include "config/hall_upgrade_raw.h"
#include "config/raid_rank_info_raw.h"
#include "protocol/player/great_hall.pb.h"
#include "rules/medals.h"
#include "sandbox/books/books.h"
#include "sandbox/books/level.h"
#include "sandbox/features/raid/raid.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

// Handles a request to raise one track of the hall by one level, paid for with medals that the
// player picks. The wanted upgrade is echoed into the answer, looked up in the config table and
// compared with the player's own track. The offered medals then become both a price list and a
// total worth, and payment is taken only when that worth reaches the price in the row.
void UpgradeHall(Player& player, const protocol::HallUpgradeReqMsg& request, protocol::HallUpgradeAckMsg& answer) {
    const auto& wanted = *answer.mutable_upgrade_info() = request.upgrade_info();
    RefuseUnlessOpen(player, protocol::SysGreatHall);
    const auto* row = hall_upgrade_raw::GetData(wanted.hall_upgrade_id(), wanted.hall_upgrade_lv());
    if (!row) Refuse(protocol::RcHallCfg, "there is no such upgrade");
    auto& tracks = *player.Assets().mutable_hall_upgrade_info()->mutable_hall_upgrade_info();
    auto& track = FindOrAddEntry(tracks, row->upgrade_id, &protocol::HallUpgradeInfo::Info::hall_upgrade_id,
                                 &protocol::HallUpgradeInfo::Info::set_hall_upgrade_id);
    // A track at level 4 accepts only level 5, so no level can be skipped or bought twice.
    if (row->upgrade_level != track.hall_upgrade_lv() + 1) Refuse(protocol::RcHallLv, "it is not the next level");
    track = wanted;

    const auto* topRank = raid_rank_info_raw::GetDataByCupScore(player.Record<RaidStanding>().info.top_cup());
    // The player's top cup score picks a rank row, whose drop_medal helps to set the lowest medal
    // accepted. Without such a row, kGoldMedal is used.
    const int least = LeastMedalFor(row->upgrade_level, topRank ? topRank->drop_medal : kGoldMedal);
    Items price;
    int64_t worth = 0;
    for (const auto& offered : request.consume()) {
        const int medal = static_cast<int>(offered.cfg_id());
        if (!IsMedal(medal) || medal < least)
            Refuse(protocol::RcHallConsume, "item {} does not pay for this level", offered.cfg_id());
        price.push_back({offered.cfg_id(), offered.cnt()});
        // Worth adds up over all offers: 3 medals worth 10 and 2 worth 25 make 80. Nothing is
        // given back for worth above the price.
        worth += price.back().count * WorthOf(medal);
    }
    if (worth < row->upgrade_price) Refuse(protocol::RcHallConsume, "the medals are worth too little");
    Pay(player, price, protocol::IcsHallUpgrade);
    Did(player, UpgradedGreatHall{});
}

GATHERED(Handlers& handlers) { handlers.Add(UpgradeHall); }

}  // namespace
}  // namespace sandbox
