#include "config/crews_level_raw.h"

#include <array>

#include "items/common_item_data.h"

namespace {

std::shared_ptr<CommonItemData> Price(const crews_level_raw& row, const std::array<int, 6>& priceByStar, int star) {
    return CommonItemData::CreateCommonItemData(row.price_item, star >= 1 && star <= 6 ? priceByStar[star - 1] : 0);
}

}  // namespace

std::shared_ptr<CommonItemData> crews_level_raw::GetPrice(int toLv, int star) {
    const crews_level_raw* row = GetData(toLv);
    if (!row) return nullptr;
    return Price(
        *row,
        {row->star1_price, row->star2_price, row->star3_price, row->star4_price, row->star5_price, row->star6_price},
        star);
}

std::shared_ptr<CommonItemData> crews_level_raw::GetAccessoryPrice(int toLv, int star) {
    const crews_level_raw* row = GetData(toLv);
    if (!row) return nullptr;
    return Price(*row,
                 {row->accessory_star1_price, row->accessory_star2_price, row->accessory_star3_price,
                  row->accessory_star4_price, row->accessory_star5_price, row->accessory_star6_price},
                 star);
}
