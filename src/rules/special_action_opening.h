// Calculates when a special action is open.
#pragma once

#include <chrono>
#include <cstdint>

struct special_action_info_raw;

namespace protocol {
class TempSpecialActionInfo;
}

struct SpecialActionOpening {
    bool isOpen = false;
    int64_t endTime = 0;       // UTC seconds; 0 if there is no end
    int64_t shownEndTime = 0;  // end that the player sees, which may be earlier
    explicit operator bool() const { return isOpen; }
};

int WeekdayOf(std::chrono::sys_seconds localTime);  // from 1 (Monday) to 7 (Sunday)

struct SpecialActionCustomer {
    int64_t createTime = 0;                                   // when the player joined, in UTC seconds
    const protocol::TempSpecialActionInfo* bought = nullptr;  // extra time that the player has bought, or null
};
SpecialActionOpening OpeningOf(const special_action_info_raw& action, const SpecialActionCustomer& customer,
                               int64_t now, int timeZone);
