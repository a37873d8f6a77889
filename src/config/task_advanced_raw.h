#pragma once

#include "config/task_advanced_columns.h"
#include "config/task_target_raw.h"

struct task_advanced_raw : TaskRecord<task_advanced_raw, task_advanced_columns> {};
