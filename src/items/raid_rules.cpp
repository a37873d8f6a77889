/*
 * Calculates the cups for a raid win, and reads the start and length of the raid seasons from
 * their table.
 */
#include "items/raid_rules.h"

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <stdexcept>

#include "config/raid_season_time_raw.h"
#include "config/system_config.h"

int CupsForWin(int ownCups, int opponentCups) {
    const double lead = std::clamp(ownCups - opponentCups, SystemConfig::PvpOpponentRecordDiffMin,
                                   SystemConfig::PvpOpponentRecordDiffMax);
    // Equal cups give 10 + 20 / 40 = 10.5, cut to 10. Within the limits, a lead of 100 gives 7 and
    // a deficit of 100 gives 13.
    return static_cast<int>(10 - (lead >= 1 ? lead + 20 : lead - 20) / 40);
}

RaidSeasons RaidSeasons::OfTable() {
    const auto& row = Need(raid_season_time_raw::GetData(1), "the seasons of raids");
    std::string text = row.start_time;
    std::ranges::replace(text, '_', '-');
    std::tm date{};
    const int fields = std::sscanf(text.c_str(), "%d-%d-%d %d:%d:%d", &date.tm_year, &date.tm_mon, &date.tm_mday,
                                   &date.tm_hour, &date.tm_min, &date.tm_sec);
    // The date is required; a missing time stays 0, thus midnight UTC.
    if (fields < 3 || row.during <= 0) throw std::runtime_error("the seasons of raids have no beginning or no length");
    date.tm_year -= 1900;
    date.tm_mon -= 1;
    return {timegm(&date), row.during};
}
