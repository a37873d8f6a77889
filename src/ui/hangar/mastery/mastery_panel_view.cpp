/*
 * Draws a ship's scroll counts and its six rows of mastery slots, and leads from there to the
 * mastery tree. SetMasteryData stores the shared tree and redraws both parts; a successful
 * purchase of scrolls redraws just the counts. SetSlot records a slot's state as its selected
 * page, and OnSlotClick later reads that page to decide what a tap does.
 */
#include "ui/hangar/mastery/mastery_panel_view.h"

#include "config/loc.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "services/hangar/mastery_service.h"
#include "services/service_manager.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/mastery/mastery_window.h"
#include "ui/hangar/mastery/unlocked_mastery_window.h"
#include "ui/hangar/ship_pages.h"
#include "ui/lobby/UI_ShipMasteries_Panel.h"
#include "ui/lobby/UI_ShipMasteries_Row.h"
#include "ui/lobby/UI_ShipMasteries_Slot.h"

namespace {
using SlotPage = lobby::UI_ShipMasteries_Slot::Page_c1;
// Indexed by row - 1. If kMasteryRows grew without new numbers here, the added rows would silently
// get 0 slots.
constexpr size_t kSlotsOfRow[kMasteryRows] = {2, 3, 3, 3, 3, 1};
}  // namespace

UIShipMasteryPanelView::UIShipMasteryPanelView() = default;

void UIShipMasteryPanelView::Init() {
    mMain->m_Button_Mastery->onClick.Add(this, &UIShipMasteryPanelView::ShowTree);
    mMain->m_showMasteryScroll->SetSelectedIndex(1);
}

void UIShipMasteryPanelView::OnShow() {
    Listen(Service<MasteryService>().OnBuyAllShipNatureScrollAckMsg,
           [this](const protocol::BuyAllShipNatureScrollAckMsg& answer) {
               // The answer can arrive before SetMasteryData has supplied a tree, and
               // RefreshScrollInfo would then dereference null.
               if (answer.ret() == protocol::RcOk && mShipMasteryData) RefreshScrollInfo();
           });
}

// The data and its ShipData must not be null, because both refreshes use them unchecked.
void UIShipMasteryPanelView::SetMasteryData(std::shared_ptr<ShipMasteryData> data) {
    mShipMasteryData = std::move(data);
    RefreshScrollInfo();
    RefreshMasteryItems();
}

void UIShipMasteryPanelView::RefreshScrollInfo() {
    mMain->m_StorkList->RemoveChildrenToPool();
    // Item ids are counted up alongside the scroll infos, so the infos must be in the order of the
    // item ids.
    int itemId = kFirstMasteryScroll;
    for (const ShipMasteryScrollInfo& scrolls : mShipMasteryData->GetMasteryScrollInfos()) {
        ui::Object& counter = *mMain->m_StorkList->AddItemFromPool();
        counter.SetText(Utils::ToThousand(scrolls.LeftCount));
        counter.SetIcon(UniversalItemData(itemId++, 1).IconPath());
    }
}

void UIShipMasteryPanelView::RefreshMasteryItems() {
    mMain->m_SlotList->RemoveChildrenToPool();
    for (int row = 1; row <= kMasteryRows; ++row) {
        auto& line = dynamic_cast<lobby::UI_ShipMasteries_Row&>(*mMain->m_SlotList->AddItemFromPool());
        line.m_Rank->SetText(std::to_string(row));
        line.m_SlotList->RemoveChildrenToPool();
        const auto nodes = mShipMasteryData->GetMasteryItemsByRow(row);
        // The table, not the tree, decides how many slots a row has. If row 2 has one node, its
        // first slot gets that node and the other two get null. The pointer is valid just for the
        // call, as nodes is local to this pass.
        for (size_t k = 0; k < kSlotsOfRow[row - 1]; ++k)
            SetSlot(dynamic_cast<lobby::UI_ShipMasteries_Slot&>(*line.m_SlotList->AddItemFromPool()), row,
                    k < nodes.size() ? &nodes[k] : nullptr);
    }
}

void UIShipMasteryPanelView::SetSlot(lobby::UI_ShipMasteries_Slot& slot, int row, const ShipMasteryItemData* node) {
    slot.onClick.Add(this, [this, &slot, row] { OnSlotClick(slot, row); });
    // The rank test comes before the node's state, and row 1 is exempt. At rank 3, rows 1 to 3 are
    // open, while rows 4 to 6 are locked and show their number.
    if (row > 1 && mShipMasteryData->ShipData->LevelRankAttribute().Rank() < row) {
        slot.m_c1->SetSelectedPage(SlotPage::Locked);
        slot.m_RankNum->SetText(std::to_string(row));
    } else if (node && node->ItemState == MasteryItemState::Unlocked) {
        slot.m_c1->SetSelectedPage(SlotPage::Unlocked);
        slot.m_MasteryIcon->SetUrl(node->IconPath());
    } else {
        slot.m_c1->SetSelectedPage(node ? SlotPage::CanUnlock : SlotPage::SlotUnlock);
    }
}

void UIShipMasteryPanelView::OnSlotClick(const lobby::UI_ShipMasteries_Slot& slot, int row) {
    switch (slot.m_c1->SelectedPage()) {
        case SlotPage::SlotUnlock:
        case SlotPage::CanUnlock: return ShowTree();
        case SlotPage::Locked: return Toast().Set(Loc("LOC_MASTERY_SLOT_UNLOCK_TIPS_OUT", row)).Show();
        case SlotPage::Unlocked:
            return UIWindowManager::Instance().ShowWindow<UIUnlockedMasteryWindow>(
                Guard(this, [this](UIUnlockedMasteryWindow* window) { window->SetMasteryData(mShipMasteryData); }));
    }
}

void UIShipMasteryPanelView::ShowTree() {
    UIWindowManager::Instance().NavToShowWindow<UIShipMasteryWindow>(
        Unguarded([data = mShipMasteryData](UIShipMasteryWindow* window) {
            if (window) window->SetMasteryData(data);
        }));
}

SHIP_PAGE(UIShipMasteryPanelView, Mastery)
