#include "sandbox/features/activities/event_points.h"

#include "config/activity_points_crew_upgrade_raw.h"
#include "config/activity_points_gacha_raw.h"
#include "config/activity_points_ship_train_raw.h"
#include "config/activity_points_speical_action_divers_raw.h"
#include "config/crews_info_raw.h"
#include "config/ship_info_raw.h"
#include "config/ship_road_point_build_ship_raw.h"
#include "config/ship_road_point_equipment_levelup_raw.h"
#include "config/ship_road_point_gain_equipment_raw.h"
#include "config/ship_road_point_ship_levelup_raw.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/deeds.h"
#include "sandbox/features/crews/deeds.h"
#include "sandbox/features/hangar/deeds.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

template <class Row>
int PointsWhere(const std::function<bool(const Row&)>& applies) {
    const Row* row = Row::GetFirstDataIf(applies);
    return row ? row->point : 0;
}

void HearCrew(Player& player, const GotCrew& deed) {
    const crews_info_raw& kind = KindOf(deed.crew);
    const auto applies = [&](const auto& row) { return row.rarity == kind.rarity && row.star == kind.star; };
    Did(player,
        EarnedEventPoints{protocol::AsraptGainCrew, PointsWhere<activity_points_speical_action_divers_raw>(applies),
                          PointsWhere<ship_road_point_gain_equipment_raw>(applies)});
}

void HearCrewLevel(Player& player, const RaisedCrewLevel& deed) {
    const int star = KindOf(deed.crew).star, level = static_cast<int>(deed.crew.lv());
    const auto applies = [&](const auto& row) { return row.star == star && row.level == level; };
    Did(player, EarnedEventPoints{protocol::AsraptCrewLvup, PointsWhere<activity_points_crew_upgrade_raw>(applies),
                                  PointsWhere<ship_road_point_equipment_levelup_raw>(applies)});
}

void HearSummons(Player& player, const Spent& deed) {
    if (deed.source != protocol::IcsGacha) return;
    const auto* inEvents = activity_points_gacha_raw::GetData(deed.itemId);
    const auto* onTheRoad = ship_road_point_build_ship_raw::GetData(deed.itemId);
    Did(player, EarnedEventPoints{protocol::AsraptGacha, inEvents ? inEvents->point * deed.count : 0,
                                  onTheRoad ? onTheRoad->point * deed.count : 0});
}

void CountShip(Player& player, const protocol::ShipInfo& ship, int levels, int ranks) {
    const int rarity = RowOrRefuse<ship_info_raw>(ship.cfg_id()).rarity;
    EarnedEventPoints earned{protocol::AsraptShipTrain, 0, 0};
    if (const auto* row = activity_points_ship_train_raw::GetData(rarity))
        earned.inEvents = row->point_level_upgrade * levels + row->point_rank_upgrade * ranks;
    if (const auto* row = ship_road_point_ship_levelup_raw::GetData(rarity))
        earned.onTheRoad = row->level_up_point * levels + row->rankup_point * ranks;
    Did(player, earned);
}

void HearShipLevels(Player& player, const RaisedShipLevel& deed) { CountShip(player, deed.ship, deed.levels, 0); }
void HearShipRank(Player& player, const RaisedShipRank& deed) { CountShip(player, deed.ship, 0, 1); }

GATHERED(Handlers& handlers) {
    handlers.AddListener(HearCrew);
    handlers.AddListener(HearCrewLevel);
    handlers.AddListener(HearSummons);
    handlers.AddListener(HearShipLevels);
    handlers.AddListener(HearShipRank);
}

}  // namespace
}  // namespace sandbox
