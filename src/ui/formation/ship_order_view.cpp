/*
 * Shows the sort orders as a list and reports one order through a callback. Init fills the rows
 * once the texts are ready, SetData supplies the current order and the callback, and each way out
 * ends in Choose, which hides the view first.
 */
#include "ui/formation/ship_order_view.h"

#include "config/loc.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"
#include "ui/lobby/UI_OrderPanel_Item.h"
#include "ui/lobby/UI_OrderPanel_Main.h"

std::vector<std::string> NamesOfShipOrders() {
    std::vector<std::string> names;
    // Relies on the orders being numbered from 0 with INDEX as the last; order 2 reads
    // LOC_SHIP_ORDER_2.
    for (int order = 0; order <= static_cast<int>(ShipsOrderType::INDEX); ++order)
        names.push_back(Loc(fmt::format("LOC_SHIP_ORDER_{}", order)));
    return names;
}

void UIShipOrderView::Init() {
    mMain->m_list->onItemClick.Add(this,
                                   [this] { Choose(static_cast<ShipsOrderType>(mMain->m_list->SelectedIndex())); });
    FillTexts(Guard(this, [this] {
        ui::List& list = *mMain->m_list;
        list.Fill<lobby::UI_OrderPanel_Item>(
            NamesOfShipOrders(), [](lobby::UI_OrderPanel_Item& row, const std::string& name) { row.SetText(name); });
        // Unwanted rows are hidden, not left out, so that a row's index stays equal to its order's
        // value. Init and SetData both cast between the two.
        for (int order = 0; order < list.ItemCount(); ++order)
            list.ItemAt(order)->SetVisible(std::ranges::count(ShowOrders, static_cast<ShipsOrderType>(order)) > 0);
    }));
}

void UIShipOrderView::OnShow() {
    Listen(ui::Touches::Instance().onBegin, [this](ui::EventContext& context) {
        if (mMain->m_list->Contains(context.position)) return;
        ui::Touches::Instance().CancelClick(context.touchId);  // the touch must not also remove a ship from the team
        Choose(mSelectType);
    });
    Listen(ui::Stage::Instance().onBack, [this](bool& isTaken) {
        // Marks the back event as handled, so it closes just this list.
        isTaken = true;
        Choose(mSelectType);
    });
}

void UIShipOrderView::SetData(ShipsOrderType order, Callback<void(ShipsOrderType)> onChosen) {
    mSelectType = order;
    mOnClickItem = std::move(onChosen);
    mMain->m_list->SetSelectedIndex(static_cast<int>(order));
}

void UIShipOrderView::SetUIPos(ui::Component& parent) { parent.AddChild(mComponent); }

void UIShipOrderView::Choose(ShipsOrderType order) {
    SetVisible(false);
    mOnClickItem(order);
}
