// What a player gets done of his tasks.
#pragma once

#include "protocol/task/task.pb.h"

namespace sandbox {

struct FinishedTask {
    protocol::TaskDailyOwWeekType list;
};

struct FinishedDailyTasks {};  // all of a day

struct WasOnline {
    int64_t seconds;  // since this was told last
};

}  // namespace sandbox
