// Shows a raid rank's bonuses for all ships, as rows of Common/RankBonus.
#pragma once

struct raid_rank_info_raw;

namespace ui {
class List;
}

void ShowRankBonuses(const raid_rank_info_raw& rank, ui::List& rows);
