#pragma once

#include "protocol/task/task.pb.h"

namespace sandbox {

struct FinishedTask {
    protocol::TaskDailyOwWeekType list;
};

struct FinishedDailyTasks {};  // all daily tasks of one day

struct WasOnline {
    int64_t seconds;  // time online since the last report
};

}  // namespace sandbox
