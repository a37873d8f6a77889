#pragma once

#include "config/task_target_raw.h"
#include "config/task_weekly_columns.h"

struct task_weekly_raw : TaskRecord<task_weekly_raw, task_weekly_columns> {};
