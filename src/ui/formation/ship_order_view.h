// The drop-down list of sort orders for ships.
#pragma once

#include "services/hangar/ship_order.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_OrderPanel_Main;
}

class UIShipOrderView : public ViewOf<lobby::UI_OrderPanel_Main> {
public:
    // Only membership counts here: the rows follow the values of the enum, not the sequence of
    // this array.
    static constexpr std::array ShowOrders{ShipsOrderType::RANK,
                                           ShipsOrderType::LEVEL,
                                           ShipsOrderType::RARITY,
                                           ShipsOrderType::COLOR,
                                           ShipsOrderType::LAST_BATTLE_TIME,
                                           ShipsOrderType::FAVORITE,
                                           ShipsOrderType::INDEX};

    // `onChosen` also runs when the player dismisses the list, and then receives `order`
    // unchanged.
    void SetData(ShipsOrderType order, Callback<void(ShipsOrderType)> onChosen);
    void SetUIPos(ui::Component& parent);

private:
    void Init() override;
    void OnShow() override;
    void Choose(ShipsOrderType order);

    // The order from the last SetData. A choice does not update it, so call SetData again before
    // the list is shown again.
    ShipsOrderType mSelectType = ShipsOrderType::RANK;
    Callback<void(ShipsOrderType)> mOnClickItem;
};

std::vector<std::string> NamesOfShipOrders();  // indexed by ShipsOrderType
