// Lists of items that rows give: prices, costs, rewards, drops.
#pragma once

#include <memory>
#include <vector>

class CommonItemData;
class UniversalItemData;

// Shared, since prepared lists (the contents of a pool, a level's rewards) are shown by many windows.
using CommonItemList = std::vector<std::shared_ptr<CommonItemData>>;
using UniversalItemList = std::vector<std::shared_ptr<UniversalItemData>>;
