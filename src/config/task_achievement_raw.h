// Achievements: permanent tasks.
#pragma once

#include "config/task_achievement_columns.h"
#include "config/task_target_raw.h"

struct task_achievement_raw : TaskRecord<task_achievement_raw, task_achievement_columns> {};
