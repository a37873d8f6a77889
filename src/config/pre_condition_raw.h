// Conditions that open features, chapters, tasks and offers.
#pragma once

#include <string>

#include "config/pre_condition_columns.h"

struct pre_condition_raw : Record<pre_condition_raw, pre_condition_columns> {
    // What the player has to do; empty for most kinds.
    std::string GetDescription() const;
};
