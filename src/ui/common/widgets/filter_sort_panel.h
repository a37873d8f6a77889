// Sets the priority of a rarity or colour when ships are selected automatically.
#pragma once

#include "base/names.h"
#include "ui/common/UI_Filter_SortPanel_Layout.h"
#include "ui/common/UI_Filter_SortPanel_Small_Layout.h"

enum class RankUpFilterRarityType { WorkShip, Common, Uncommon, Rare, Epic, Legendary };
enum class RankUpFilterColorType { Assault = 1, Recon, Firepower, Special };

namespace common {

class UI_Filter_SortPanel : public UI_Filter_SortPanel_Layout {
public:
    // Receives the type, the priority that was passed to InitData, and the new one.
    using PriorityChanged = Callback<void(RankUpFilterRarityType, int, int)>;
    void InitData(RankUpFilterRarityType type, int priority, PriorityChanged changed);
};

class UI_Filter_SortPanel_Small : public UI_Filter_SortPanel_Small_Layout {
public:
    using PriorityChanged = Callback<void(RankUpFilterColorType, int, int)>;
    void InitData(RankUpFilterColorType type, int priority, PriorityChanged changed);
};

}  // namespace common
