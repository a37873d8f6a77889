// When a special action is open. The client shows it, and the servers go by it.
#pragma once

#include <chrono>
#include <cstdint>

struct special_action_info_raw;

namespace protocol {
class TempSpecialActionInfo;
}

struct SpecialActionOpening {
    bool isOpen = false;
    int64_t endTime = 0;       // UTC seconds; 0 for no end
    int64_t shownEndTime = 0;  // of the day that the player has bought, which may lie before the end
    explicit operator bool() const { return isOpen; }
};

int WeekdayOf(std::chrono::sys_seconds localTime);  // from Monday, 1, to Sunday, 7

struct SpecialActionCustomer {
    int64_t createTime = 0;                                   // UTC seconds
    const protocol::TempSpecialActionInfo* bought = nullptr;  // the days that he has bought of this action, if any
};
SpecialActionOpening OpeningOf(const special_action_info_raw& action, const SpecialActionCustomer& customer,
                               int64_t now, int timeZone);
