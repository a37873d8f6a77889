// Items as pairs of id and amount, for comparisons in tests.
#pragma once

#include <cstdint>
#include <vector>

template <class Items>
std::vector<std::pair<int, int64_t>> Amounts(const Items& items) {
    std::vector<std::pair<int, int64_t>> amounts;
    for (const auto& item : items) amounts.emplace_back(item ? item->CfgId() : 0, item ? item->Amount : 0);
    return amounts;
}
using AmountList = std::vector<std::pair<int, int64_t>>;
