// Lists of items, such as prices and rewards.
#pragma once

#include <memory>
#include <string_view>
#include <vector>

class CommonItemData;
class UniversalItemData;

// Items are shared, because many windows show the same prepared lists.
using CommonItemList = std::vector<std::shared_ptr<CommonItemData>>;
using UniversalItemList = std::vector<std::shared_ptr<UniversalItemData>>;

// Parses a text such as "1001,5|1002,1" (item and number). Unknown items become null; an invalid format throws.
CommonItemList ParseItemList(std::string_view text);
