// A level of a training slot: its costs and the experience gained.
#pragma once

#include <optional>

#include "config/ship_train_columns.h"

struct ship_train_raw : Record<ship_train_raw, ship_train_columns> {
    std::optional<int> ExpPerHour(int rank) const {
        const int rates[] = {rank1_exp, rank2_exp, rank3_exp, rank4_exp, rank5_exp, rank6_exp};
        if (rank < 1 || rank > std::ssize(rates)) return std::nullopt;
        return rates[rank - 1];
    }
};
