#pragma once

#include "config/task_monthly_columns.h"
#include "config/task_target_raw.h"

struct task_monthly_raw : TaskRecord<task_monthly_raw, task_monthly_columns> {};
