/*
 * Builds periods from the start date and length in a table row.
 */
#include "rules/periods.h"

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <stdexcept>

Periods Periods::From(std::string begin, int64_t duration) {
    std::ranges::replace(begin, '_', '-');
    std::tm date{};
    const int fields = std::sscanf(begin.c_str(), "%d-%d-%d %d:%d:%d", &date.tm_year, &date.tm_mon, &date.tm_mday,
                                   &date.tm_hour, &date.tm_min, &date.tm_sec);
    // Three fields are enough: without a time of day, the zeros in date mean midnight.
    if (fields < 3 || duration <= 0) throw std::runtime_error("periods without a beginning or a length");
    // tm counts years from 1900 and months from 0.
    date.tm_year -= 1900;
    date.tm_mon -= 1;
    return {timegm(&date), duration};
}
