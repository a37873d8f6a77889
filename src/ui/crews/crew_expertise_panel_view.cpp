/*
 * Lists the expertise books in the bag for one crew and lets the player select a usable one.
 * SetGlyphStorage sorts the books into groups, each with the reason why it can't be used, and
 * ItemRenderer draws them. A click either selects the book or shows that reason. Each change of
 * selection passes through SetEnchantItemSelected, which redraws the list and then tells
 * listeners.
 */
#include "ui/crews/crew_expertise_panel_view.h"

#include <algorithm>

#include "config/crew_enchant_info_raw.h"
#include "config/loc.h"
#include "engine/ui/scroll_pane.h"
#include "items/crew_item_data.h"
#include "items/item_kinds.h"
#include "services/crews/expertise_bag.h"
#include "ui/common/items/item_button_wrappers.h"
#include "ui/common/toast.h"
#include "ui/lobby/UI_CrewExpertise_Item.h"
#include "ui/lobby/UI_CrewExpertise_Panel.h"

UICrewExpertisePanelView::UICrewExpertisePanelView() = default;

// The crew must not be null, because grouping reads its attributes. Listeners hear of the cleared
// selection before the new groups are built.
void UICrewExpertisePanelView::SetCrew(const std::shared_ptr<CrewItemData>& crew) {
    mCrewItemData = crew;
    mMain->m_list->GetScrollPane()->SetShareY(0);
    SetEnchantItemSelected(nullptr);
    SetGlyphStorage();
}

void UICrewExpertisePanelView::RefreshGlyphStorage() {
    if (!mCrewItemData) return;
    SetGlyphStorage();
    if (!mLastSelectCrewEnchantItem) return;
    // Books are compared by pointer. If the selected one is still listed and usable, the method
    // returns without raising the event; otherwise the selection is cleared.
    for (const CrewExpertiseItem& group : mCrewExpertiseItemList)
        for (const CrewEnchantItem& entry : group.EnchantItemDataList)
            if (entry.ItemData == mLastSelectCrewEnchantItem && entry.NoAva == NoAvaEnchantType::NONE) return;
    SetEnchantItemSelected(nullptr);
}

void UICrewExpertisePanelView::SetGlyphStorage() {
    std::vector<Book> books = ExpertiseInBag();
    // Must be chosen before the grouping, which takes books out of the vector.
    mMain->m_c1->SetSelectedPage(books.empty() ? Layout::Page_c1::empty : Layout::Page_c1::list);
    mCrewExpertiseItemList.clear();
    AddGroupsOfCrew(books);
    AddOtherGroups(books);
    mMain->m_list->Fill<lobby::UI_CrewExpertise_Item>(mCrewExpertiseItemList,
                                                      Guard(this, &UICrewExpertisePanelView::ItemRenderer));
}

void UICrewExpertisePanelView::AddGroupsOfCrew(std::vector<Book>& books) {
    for (const CrewAttribute& minor : mCrewItemData->MinorAttrList()) {
        const CrewAttribute* learnt = mCrewItemData->GetMinorEnchantAttr(minor);
        const auto isForIt = [&](const Book& book) {
            return book->CrewEnchantInfoRaw->attr_type == minor.CrewAttrType;
        };
        CrewExpertiseItem group{CrewAttribute::GetAttrTitle(minor.CrewAttrType), {}};
        for (const Book& book : books) {
            if (!isForIt(book)) continue;
            const bool knowsAll = learnt && !CanImprove(*book, *learnt);
            // The star check comes first and hides the other reason: a 4-star book for a 3-star
            // crew gives STAR even if the crew has nothing to gain from it. If nothing was learnt
            // for this attribute, only the stars count.
            group.EnchantItemDataList.push_back({book, mCrewItemData->Star() < book->Star() ? NoAvaEnchantType::STAR
                                                       : knowsAll ? NoAvaEnchantType::ATTR_VALUE
                                                                  : NoAvaEnchantType::NONE});
        }
        // Removing the matched books leaves only the rest for AddOtherGroups. It also means that
        // an attribute without books gets no group.
        if (std::erase_if(books, isForIt) > 0) mCrewExpertiseItemList.push_back(std::move(group));
    }
}

void UICrewExpertisePanelView::AddOtherGroups(std::vector<Book>& books) {
    std::optional<int> type;
    for (const Book& book : books) {
        const crew_enchant_info_raw& row = *book->CrewEnchantInfoRaw;
        // A new group starts whenever the type differs from the previous book's. Types 5, 5, 7
        // give two groups, but 5, 7, 5 would give three, so books of one type must be adjacent.
        // The empty optional differs from any type, so the first book opens a group and back() is
        // valid below.
        if (std::exchange(type, row.type) != row.type)
            mCrewExpertiseItemList.push_back({CrewAttribute::GetAttrTitle(row.attr_type), {}});
        mCrewExpertiseItemList.back().EnchantItemDataList.push_back({book, NoAvaEnchantType::ATTR_TYPE});
    }
}

void UICrewExpertisePanelView::ItemRenderer(lobby::UI_CrewExpertise_Item& row, const CrewExpertiseItem& group) {
    using Cell = common::UI_Button_Item_S_Multiply;
    row.m_title->SetText(group.AttrName);
    row.SetWidth(mMain->m_list->Width() - 2 * mMain->m_list->Layout().pad);  // the width determines the line breaks
    row.m_list->Fill<Cell>(
        group.EnchantItemDataList, Guard(this, [this](Cell& cell, const CrewEnchantItem& entry) {
            cell.SetCommonItemData(entry.ItemData);
            cell.SetCommonItemTipsType(CommonItemTipsType::None);
            cell.SetStyleType(entry.ItemData->Amount < 2 ? ItemStyleType::NoNum : ItemStyleType::Normal);
            cell.m_c1->SetSelectedPage(entry.NoAva == NoAvaEnchantType::NONE ? Cell::Page_c1::plain
                                                                             : Cell::Page_c1::unusable);
            cell.kind = ui::ButtonKind::Common;
            cell.SetSelected(entry.ItemData == mLastSelectCrewEnchantItem);
            // The handler owns its entry, since SetGlyphStorage clears the vector behind the
            // reference. The callback gets a further copy, because selecting a book redraws these
            // cells while the click is still being handled.
            cell.onClick.Add(this, [this, entry] { CrewEnchantItemClickCallback(CrewEnchantItem(entry)); });
        }));
    row.m_list->ResizeToFit();
    row.SetHeight(row.m_list->Y() + row.m_list->Height());
}

void UICrewExpertisePanelView::CrewEnchantItemClickCallback(const CrewEnchantItem& entry) {
    if (entry.NoAva == NoAvaEnchantType::NONE) return SetEnchantItemSelected(entry.ItemData);
    // The number of the enum value is part of the text key, so reordering NoAvaEnchantType changes
    // the messages. STAR is 1 and leads to LOC_CREW_EXPERTISE_NA_TEXT_1, with the book's stars as
    // argument.
    UIToast::ShowMessage(
        Loc(fmt::format("LOC_CREW_EXPERTISE_NA_TEXT_{}", static_cast<int>(entry.NoAva)), entry.ItemData->Star()));
}

void UICrewExpertisePanelView::SetEnchantItemSelected(Book book) {
    mLastSelectCrewEnchantItem = std::move(book);
    mMain->m_list->Refresh();
    OnCrewEnchantItemSelected.Raise(mLastSelectCrewEnchantItem);
}
