// Lists of items that rows give: prices, costs, rewards, drops.
#pragma once

#include <memory>
#include <string_view>
#include <vector>

class CommonItemData;
class UniversalItemData;

// Shared, since prepared lists (the contents of a pool, a level's rewards) are shown by many windows.
using CommonItemList = std::vector<std::shared_ptr<CommonItemData>>;
using UniversalItemList = std::vector<std::shared_ptr<UniversalItemData>>;

// From a text such as "1001,5|1002,1": item and number. An item that does not exist leaves a null. Throws for other
// texts.
CommonItemList ParseItemList(std::string_view text);
