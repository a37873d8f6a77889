// Shows in a list which bonuses a raid rank gives to all ships.
#pragma once

struct raid_rank_info_raw;

namespace ui {
class List;
}

void ShowRankBonuses(const raid_rank_info_raw& rank, ui::List& rows);
