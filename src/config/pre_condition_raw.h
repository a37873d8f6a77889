// Conditions that unlock features, chapters, tasks and offers.
#pragma once

#include <string>

#include "config/pre_condition_columns.h"

struct pre_condition_raw : Record<pre_condition_raw, pre_condition_columns> {
    // Describes what the player must do; empty for most types.
    std::string GetDescription() const;
};
