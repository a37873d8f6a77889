// Draws the lists of the crew bag. They create only visible rows, because the player may have thousands of crews.
#include "config/crews_info_raw.h"
#include "config/crews_set_info_raw.h"
#include "config/loc.h"
#include "framework/assets/asset_paths.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "ui/common/items/crew_button_wrappers.h"
#include "ui/common/items/item_button_wrappers.h"
#include "ui/crews/crew_bag_window.h"
#include "ui/crews/crew_bag_window_proxy.h"
#include "ui/crews/crew_texts.h"
#include "ui/lobby/UI_CrewBag_AccessoryItem.h"
#include "ui/lobby/UI_CrewBag_ExpertiseItem.h"
#include "ui/lobby/UI_CrewBag_Line.h"
#include "ui/lobby/UI_CrewBag_Pos.h"
#include "ui/lobby/UI_CrewBag_SetItem.h"
#include "ui/lobby/UI_NullSlot.h"

namespace {

// This is both the step that cuts a group's cells into rows and the number of places a row shows
// at least. A group of 8 cells gives two rows, the second with 2 buttons and 4 empty slots.
constexpr int kCellsPerLine = 6;

// Appends in the order of the calls, so a caller decides which groups stand first in the list. The
// pointers lead into the given vector and stay good only while it keeps its elements in place.
template <class Group>
void AddGroups(std::vector<Group*>& all, std::vector<Group>& groups) {
    for (Group& group : groups) all.push_back(&group);
}

template <class Group>
int LeastLines(const Group&) {
    return 0;
}
// DrawGroups takes the larger of this and the number of cells. With no accessories the 1 still
// lets its loop run once, for first = 0, and that row consists of six empty slots.
int LeastLines(const AccessoryBagNationItemModel& group) { return group.IsOtherFirst ? 1 : 0; }

// Works for any heading type that has these three members. The group's own fold state and that of
// the whole list are shown separately, so one group can be open while the other button stays
// selected.
template <class Heading>
void ShowFolds(Heading& heading, bool isFold, bool areAllFolded) {
    heading.m_c1->SetSelectedIndex(isFold);
    heading.m_Button_Switch_Single->SetSelected(isFold);
    heading.m_Button_Switch_All->SetSelected(areAllFolded);
}

// The first flag that holds decides, so the order of the tests matters: a group with IsCurrent set
// gets a page for hers whatever its other flags say. A group with none of the three flags shares
// the others_empty page when it has no accessories.
auto CaptionOf(const AccessoryBagNationItemModel& group) {
    using Page = lobby::UI_CrewBag_AccessoryItem::Page_c2;
    const bool isEmpty = group.AccessoryList.empty();
    if (group.IsCurrent) return isEmpty ? Page::hers_empty : Page::hers;
    if (group.IsOtherFirst) return isEmpty ? Page::others_empty : Page::others;
    if (group.IsFirstUniversal) return isEmpty ? Page::universal_empty : Page::universal;
    return isEmpty ? Page::others_empty : Page::further;
}

}  // namespace

// Call this again when the model's groups are rebuilt, because the list keeps pointers to them.
template <class Heading, class Button, class Group, class Cell>
void UICrewBagWindow::DrawGroups(ui::List& list, const std::vector<Group*>& groups, std::vector<Cell> Group::*cells) {
    struct Row {
        Group* group;
        int firstCell;  // -1 for the group's heading
    };
    // The list asks for rows as they come into view, after this function has returned, so both
    // callbacks share ownership of the plan instead of referring to a local.
    const auto rows = std::make_shared<std::vector<Row>>();
    for (Group* group : groups) {
        rows->push_back({group, -1});
        // A folded group keeps its heading but gets no rows of cells. An open group of 14 cells
        // gets rows that start at cells 0, 6 and 12.
        const int count = group->IsFold ? 0 : std::max<int>((group->*cells).size(), LeastLines(*group));
        for (int first = 0; first < count; first += kCellsPerLine) rows->push_back({group, first});
    }
    // This test must match the one in the callback that fills the row. If they differed, the
    // dynamic_cast to a reference would meet the wrong kind of row and throw.
    const auto urlOf = [rows](int index) -> std::string {
        return (*rows)[index].firstCell < 0 ? Heading::kUrl : lobby::UI_CrewBag_Line::kUrl;
    };
    // urlOf reads just the shared rows and needs no guard, while the second callback uses the
    // window.
    list.FillRows(rows->size(), Unguarded(urlOf), Guard(this, [this, rows, cells](int index, ui::Object& object) {
                      const Row& row = (*rows)[index];
                      if (row.firstCell < 0) return ShowHeading(object, *row.group);
                      // The span runs to the end of the group, so the row takes at most its first
                      // six cells: of 14 cells, the row starting at 12 has 2 left. It views the
                      // model's vector and does not copy the cells.
                      const auto rest = std::span(row.group->*cells).subspan(row.firstCell);
                      dynamic_cast<lobby::UI_CrewBag_Line&>(object).m_list->FillRows(
                          std::min<int>(rest.size(), kCellsPerLine), [](int) -> std::string { return Button::kUrl; },
                          Guard(this, [this, rest](int cell, ui::Object& button) { ShowCell(button, rest[cell]); }),
                          {.url = lobby::UI_NullSlot::kUrl, .atLeast = kCellsPerLine});
                  }));
}

// Redraws one of the two lists from the current model and does not change the model, so a caller
// updates the marks, folds or groups first.
void UICrewBagWindow::DrawList(bool isAccessory) {
    using Button = common::UI_Button_CrewItem_S_Multiply;
    if (isAccessory) {
        std::vector<AccessoryBagNationItemModel*> groups;
        // Universal groups are added first and therefore stand above the nations.
        AddGroups(groups, Model().AccessoryBagUniversalItemModelList);
        AddGroups(groups, Model().AccessoryBagNationItemModelList);
        DrawGroups<lobby::UI_CrewBag_AccessoryItem, Button>(*mBag->m_AccessoryList, groups,
                                                            &AccessoryBagNationItemModel::AccessoryList);
    } else {
        std::vector<CrewBagSetItemModel*> groups;
        AddGroups(groups, Model().CrewBagSetItemModelList);
        DrawGroups<lobby::UI_CrewBag_SetItem, Button>(*mBag->m_list, groups, &CrewBagSetItemModel::CrewList);
    }
}

void UICrewBagWindow::DrawEnchantList() {
    std::vector<CrewEnchantSetItemModel*> groups;
    AddGroups(groups, Model().CrewEnchantSetItemModelList);
    DrawGroups<lobby::UI_CrewBag_ExpertiseItem, common::UI_Button_Item_S_Multiply>(*mBag->m_listExpertise, groups,
                                                                                   &CrewEnchantSetItemModel::ItemList);
}

// --- Headings

void UICrewBagWindow::ShowHeading(ui::Object& row, CrewBagSetItemModel& group) {
    auto& heading = dynamic_cast<lobby::UI_CrewBag_SetItem&>(row);
    heading.m_SetIconLoader->SetUrl(CrewSetIconUrl(group.SetType));
    heading.m_SetName->SetText(group.SetName);
    // A group may lack set info. The text is then hidden, and the pointer is not followed.
    heading.m_SetInfo->SetVisible(group.CrewsSetInfoRaw != nullptr);
    if (group.CrewsSetInfoRaw) heading.m_SetInfo->SetData(*group.CrewsSetInfoRaw);
    ShowFolds(heading, group.IsFold, Model().Crews.IsFold);
    // The handler refers to the group inside the model, so the fold state it flips is the one
    // DrawGroups reads when the list is drawn again.
    heading.m_Button_Switch_Single->onClick.Add(this, [this, &group] {
        group.IsFold = !group.IsFold;
        DrawList(false);
    });
    heading.m_Button_Switch_All->onClick.Add(this, [this] {
        mProxy->CrewFoldButtonClick();
        DrawList(false);
    });
}

void UICrewBagWindow::ShowHeading(ui::Object& row, AccessoryBagNationItemModel& group) {
    auto& heading = dynamic_cast<lobby::UI_CrewBag_AccessoryItem&>(row);
    heading.m_c2->SetSelectedPage(CaptionOf(group));
    // A universal group takes its title and icon from the set of its first accessory. The check
    // for an empty list must come before front(), and an empty universal group falls back to the
    // nation's name.
    if (group.Nation == crews_set_info_raw::UNIVERSAL_ACCESSORY_NATION && !group.AccessoryList.empty()) {
        const int setType = group.AccessoryList.front().Crew->CrewsInfoRaw()->set_type;
        heading.m_NationName->SetText(CrewSetTitle(setType));
        heading.m_NationIconLoader->SetUrl(CrewSetIconUrl(setType));
    } else {
        heading.m_NationName->SetText(group.NationName());
        // Numbers below 1 have no nation icon, so the loader is given an empty address. Nation 3
        // gives a path that ends in Nation_3.
        heading.m_NationIconLoader->SetUrl(
            group.Nation < 1 ? "" : fmt::format("{}Nation_{}", GlobalDefine::UI_CREW_SET_ICON_PATH, group.Nation));
    }
    ShowFolds(heading, group.IsFold, Model().Accessories.IsFold);
    heading.m_Button_Switch_Single->onClick.Add(this, [this, &group] {
        group.IsFold = !group.IsFold;
        DrawList(true);
    });
    heading.m_Button_Switch_All->onClick.Add(this, [this] {
        mProxy->AccessoryFoldButtonClick();
        DrawList(true);
    });
}

void UICrewBagWindow::ShowHeading(ui::Object& row, CrewEnchantSetItemModel& group) {
    auto& heading = dynamic_cast<lobby::UI_CrewBag_ExpertiseItem&>(row);
    heading.m_ExpertiseName->SetText(group.Title);
    ShowFolds(heading, group.IsFold, Model().IsCrewEnchantFold);
    heading.m_Button_Switch_Single->onClick.Add(this, [this, &group] {
        group.IsFold = !group.IsFold;
        // The proxy is told after the flip, so it records the new state and not the one before the
        // click.
        mProxy->RecordCrewEnchantSetItemFold(group);
        DrawEnchantList();
    });
    heading.m_Button_Switch_All->onClick.Add(this, [this] {
        mProxy->CrewEnchantFoldButtonClick();
        DrawEnchantList();
    });
}

// --- Cells

void UICrewBagWindow::ShowCell(ui::Object& object, const CrewItemModel& cell) {
    auto& button = dynamic_cast<common::UI_Button_CrewItem_S_Multiply&>(object);
    button.SetCommonItemData(cell.Crew);
    button.SetCommonItemTipsType(CommonItemTipsType::None);
    button.m_Button_CrewItem->SetShowEquipShipEnable(cell.Crew->IsInstalled());
    // The sale mark comes before the mark of a new crew, and it counts only while selling. A new
    // crew that is marked shows SellSelect during the sale and Redpoint once the sale mode has
    // ended.
    const ItemStateType state = mIsSellCrewState && cell.IsSellSelected ? ItemStateType::SellSelect
                                : cell.IsNew                            ? ItemStateType::Redpoint
                                                                        : ItemStateType::Normal;
    // SetStateType starts an animation, so call it only for a changed state.
    if (button.m_c1->SelectedIndex() != static_cast<int>(state)) button.SetStateType(state);
    button.SetSelected(cell.StateType == CrewItemStateType::Selected);
    // The handler keeps its own pointer to the crew and not a reference to the cell, because the
    // click looks the cell up again through FindCell.
    button.onClick.Add(this, [this, crew = cell.Crew] { OnCrewClick(crew); });
    // Ignore a quick second tap on the selected crew, which would close its card.
    button.needsRest = cell.StateType == CrewItemStateType::Selected && !mIsSellCrewState;
}

void UICrewBagWindow::ShowCell(ui::Object& object, const CrewEnchantItemModel& cell) {
    using Page = common::UI_Button_Item_S_Multiply::Page_c1;
    auto& button = dynamic_cast<common::UI_Button_Item_S_Multiply&>(object);
    button.SetCommonItemData(cell.ItemData);
    button.SetCommonItemTipsType(CommonItemTipsType::None);
    button.SetSelected(cell.IsSelected);
    // As with crews, a second tap is held back only outside the sale mode, where quick taps on one
    // item are a normal way to mark and unmark it.
    button.needsRest = cell.IsSelected && !mIsSellCrewState;
    // A book chosen for sale shows the sale page even if it is new, since that test comes first.
    button.m_c1->SetSelectedPage(cell.IsSellSelected() ? Page::sell : cell.IsNew ? Page::fresh : Page::plain);
    button.m_SellPrice->SetText(Utils::ToThousand(cell.SellPrice()));
    // Shows how many copies are chosen beside how many the player owns, for example 2 and 5.
    button.m_Selected_Num->SetText(Loc("LOC_SELL_EXPERTISE_SELECT_NUM", cell.SellNum, cell.ItemData->Amount));
    button.onClick.Add(this, [this, book = cell.ItemData] { OnEnchantClick(book); });
}
