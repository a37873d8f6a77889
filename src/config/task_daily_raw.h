#pragma once

#include "config/task_daily_columns.h"
#include "config/task_target_raw.h"

struct task_daily_raw : TaskRecord<task_daily_raw, task_daily_columns> {};
