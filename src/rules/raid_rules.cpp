/*
 * Computes the cups for a win and reads the raid seasons from their table.
 */
#include "rules/raid_rules.h"

#include <algorithm>

#include "base/log.h"
#include "config/raid_season_time_raw.h"
#include "config/system_config.h"

int CupsForWin(int ownCups, int opponentCups) {
    const double lead = std::clamp(ownCups - opponentCups, SystemConfig::PvpOpponentRecordDiffMin,
                                   SystemConfig::PvpOpponentRecordDiffMax);
    // The cast cuts the fraction: unclamped leads of 0, 20 and -20 give 10 (from 10.5), 9 and 11.
    return static_cast<int>(10 - (lead >= 1 ? lead + 20 : lead - 20) / 40);
}

RaidSeasons RaidSeasons::OfTable() {
    const auto& row = Need(raid_season_time_raw::GetData(1), "the seasons of raids");
    return {Periods::From(row.start_time, row.during)};
}
