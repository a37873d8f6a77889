/*
 * Draws one row of a pool at random. The weights are in the order of the rows, so the drawn index
 * selects the row.
 */
#include "sandbox/books/pools.h"

#include "config/item_pool_raw.h"

namespace sandbox {

Item DrawFromPool(Dice& dice, int poolId) {
    const auto& rows = item_pool_raw::GetItemPoolItems(poolId);
    std::vector<int> weights;
    for (const item_pool_raw* row : rows) weights.push_back(row->weightiness);
    const item_pool_raw& drawn = *rows[dice.Weighted(weights)];
    return {drawn.item_id, drawn.item_num};
}

}  // namespace sandbox
