/*
 * Lets the player pick a recipe from a grid, choose how many times to run it and send the order to
 * the server. SetDefaultData starts over for a recipe type, UpdateItemList draws the grid and
 * picks a cell, and Choose makes that recipe current. The plus, minus and maximum buttons and the
 * slider all end in SetMergeProgress, which limits the count and redraws what depends on it.
 * SetMergeProgress and Merge dereference the current recipe, so Choose must have run before them.
 */
#include "ui/bag/item_merge_window.h"

#include <algorithm>

#include "config/item_merge_consume_raw.h"
#include "config/item_merge_info_raw.h"
#include "config/loc.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "protocol/item/item_bag.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/item_button_wrappers.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_ItemMerge_Main_Transition.h"
#include "ui/lobby/UI_NullSlot.h"

namespace {

constexpr int kRecipeColumns = 3;
constexpr float kRepeatTime = 0.1f;  // seconds between two steps while a button is held

std::shared_ptr<CommonItemData> InStock(int itemId) {
    return CommonItemData::CreateCommonItemData(
        itemId, static_cast<int>(Service<UniversalBagService>().Data().GetItemAmount(itemId)));
}

// Returns the recipes row by row, with null for empty cells.
std::vector<const item_merge_consume_raw*> RecipeGrid(MergeInfoType type) {
    std::vector<const item_merge_info_raw*> places;
    for (const item_merge_info_raw* place : item_merge_info_raw::GetDataList())
        if (place->type == static_cast<int>(type)) places.push_back(place);
    std::vector<const item_merge_consume_raw*> cells;
    for (int cell = 0; cell < std::ssize(places); ++cell) {
        // Cells are numbered row by row from 0, so with three columns cell 5 is row 1, column 2.
        // The order of the config entries does not matter.
        const auto here = std::ranges::find_if(places, [cell](const item_merge_info_raw* place) {
            return place->row == cell / kRecipeColumns && place->column == cell % kRecipeColumns;
        });
        cells.push_back(here == places.end() ? nullptr : item_merge_consume_raw::GetData((*here)->merge_consume_id));
    }
    return cells;
}

void ShowMergeItem(lobby::UI_MergeItem& panel, int itemId, int number) {
    const auto item = InStock(itemId);
    if (!item) return;
    panel.m_Button_Item_S->SetCommonItemData(item);
    // The stock has its own label below, so the button itself uses the style NoNum.
    panel.m_Button_Item_S->SetStyleType(ItemStyleType::NoNum);
    panel.m_title->SetText(item->LocalizationName());
    panel.m_Stock->SetText(Loc("LOC_STOCK", Utils::ToThousand(item->Amount)));
    panel.m_ItemNum->SetText(Utils::ToThousand(number));
}

}  // namespace

void UIItemMergeWindow::Init() {
    UIWindow::Init();
    lobby::UI_ItemMerge_Main& panel = *mMain->m_ItemMerge_Main;
    mInfo = panel.m_MergeInfo;
    HideOnClick({mMain->m_background, panel.m_Bg->m_Button_Close});

    // Gives a button the same step for a click and for each repeat while it is held. The caller
    // must keep the returned object: if dropped, it would be destroyed and holding the button
    // would do nothing.
    const auto stepWith = [this](ui::Object& button, int step) {
        // Reads the count anew at each step and leaves the limits to SetMergeProgress, so minus at
        // 1 stays at 1.
        const auto change = [this, step] { SetMergeProgress(mCurrentMergeCount + step); };
        auto press = std::make_unique<ui::LongPress>(button);
        press->trigger = press->interval = kRepeatTime;
        press->onAction.Add(this, change);
        button.onClick.Add(this, change);
        return press;
    };
    mAddLongPress = stepWith(*mInfo->m_Button_Add, 1);
    mMinusPress = stepWith(*mInfo->m_Button_Minus, -1);
    mInfo->m_Button_Max->onClick.Add(this, [this] { SetMergeProgress(PossibleMerges()); });
    mInfo->m_Slider->wholeSteps = true;
    // Rounds instead of cutting off, so a slider value of 2.9999 counts as 3.
    mInfo->m_Slider->onChanged.Add(this, [this] { SetMergeProgress(std::lrint(mInfo->m_Slider->Value())); });

    mInfo->m_Button_Confirm->AddExtraTryShowMsgBox(Guard(this, [this] {
        // Asks the bag again at this moment, so the answer follows the current stock. True means
        // that a message was shown.
        if (PossibleMerges() > 0) return false;
        Toast::ShowLocId("LOC_ITEM_NOT_ENOUGTH");
        return true;
    }));
    mInfo->m_Button_Confirm->AddClickListener(Guard(this, [this](ui::EventContext&) { Merge(); }));
}

void UIItemMergeWindow::SetData(MergeInfoType mergeInfoType, const CommonItemData* defaultItem) {
    mMergeInfoType = mergeInfoType;
    // The id 0 stands for no choice, and UpdateItemList then takes the first recipe.
    mCurrentSelected = defaultItem ? defaultItem->CfgId() : 0;
    // A hidden window is filled by OnShow, so SetData works both before and after showing.
    if (VisibleInHierarchy()) SetDefaultData();
}

void UIItemMergeWindow::OnShow() {
    UIWindow::OnShow();
    SetDefaultData();
}

void UIItemMergeWindow::Hide() {
    // Resets the choice, so that the next opening does not inherit the item and type of this one.
    mCurrentSelected = 0;
    mMergeInfoType = MergeInfoType::Rank;
    UIWindow::Hide();
}

void UIItemMergeWindow::SetDefaultData() {
    lobby::UI_ItemMerge_Main& panel = *mMain->m_ItemMerge_Main;
    // The old pointer may belong to the other recipe type; UpdateItemList chooses a new one if the
    // grid has a recipe.
    mCurrentMergeConsumeRaw = nullptr;
    panel.m_c1->SetSelectedIndex(mMergeInfoType == MergeInfoType::Item);
    panel.m_Bg->m_title->SetText(Loc(fmt::format("LOC_ITEM_MERGE_TITLE_{}", static_cast<int>(mMergeInfoType))));
    UpdateItemList();
}

void UIItemMergeWindow::UpdateItemList() {
    ui::List& list = *mMain->m_ItemMerge_Main->m_List;
    const auto recipes = RecipeGrid(mMergeInfoType);
    // Both callbacks hold their own copy of the grid, so it is still there if the list calls them
    // after this function has returned. Empty cells use a different class, which is why the null
    // check comes before the cast.
    list.FillRows(static_cast<int>(recipes.size()), Unguarded([recipes](int cell) -> std::string {
                      return recipes[cell] ? common::UI_Button_Item_S_Multiply::kUrl : lobby::UI_NullSlot::kUrl;
                  }),
                  Guard(this, [this, recipes](int cell, ui::Object& shown) {
                      const item_merge_consume_raw* recipe = recipes[cell];
                      shown.SetTouchable(recipe);
                      if (!recipe) return;
                      auto& button = dynamic_cast<common::UI_Button_Item_S_Multiply&>(shown);
                      button.SetCommonItemData(InStock(recipe->item_id));
                      button.SetCommonItemTipsType(CommonItemTipsType::None);
                      button.onClick.Add(this, [this, recipe] { Choose(*recipe); });
                  }));

    // The first recipe is taken as a fallback and replaced when the selected item is found. With
    // the items 10, 20, 30 and 20 selected, cell 0 is taken first, then cell 1, and cell 2 changes
    // nothing. Without recipes it stays -1.
    int chosen = -1;
    for (int cell = 0; cell < std::ssize(recipes); ++cell)
        if (recipes[cell] && (chosen < 0 || recipes[cell]->item_id == mCurrentSelected)) chosen = cell;
    // Hiding the panel also keeps its buttons out of reach while there is no current recipe.
    mInfo->SetVisible(chosen >= 0);
    list.SetSelectedIndex(chosen);
    if (chosen >= 0) Choose(*recipes[chosen]);
}

void UIItemMergeWindow::Choose(const item_merge_consume_raw& recipe) {
    mCurrentMergeConsumeRaw = &recipe;
    mCurrentSelected = recipe.item_id;
    ShowMergeItem(*mInfo->m_TargetItem, recipe.item_id, 1);
    mInfo->m_c1->SetSelectedIndex(recipe.consume_item1_id == 0 && recipe.consume_item2_id == 0);
    if (recipe.consume_item1_id <= 0) return;
    ShowMergeItem(*mInfo->m_ConsumeItem, recipe.consume_item1_id, recipe.consume_item1_num);
    // Restarts the count at one, also when UpdateItemList chooses the same recipe again after a
    // merge.
    SetMergeProgress(1);
}

int64_t UIItemMergeWindow::PossibleMerges() const {
    const item_merge_consume_raw* recipe = mCurrentMergeConsumeRaw;
    // The check for 0 avoids a division by zero. The division rounds down: 7 items at 3 per merge
    // allow 2 merges.
    if (!recipe || recipe->consume_item1_num == 0) return 0;
    return Service<UniversalBagService>().Data().GetItemAmount(recipe->consume_item1_id) / recipe->consume_item1_num;
}

void UIItemMergeWindow::SetMergeProgress(int64_t count) {
    const item_merge_consume_raw& recipe = *mCurrentMergeConsumeRaw;
    // At least one merge is always displayed, even if the stock allows none. With 2 possible, a
    // count of 5 becomes 2 and 0 becomes 1. With 0 possible the count is 1, and only then is it
    // above `possible`, which marks the item as lacking.
    const int64_t possible = PossibleMerges(), most = std::max<int64_t>(possible, 1);
    count = std::clamp<int64_t>(count, 1, most);
    mCurrentMergeCount = static_cast<int>(count);
    mInfo->m_MergeNum->m_MergeNum->SetText(fmt::format("{}/{}", count, most));
    mInfo->m_MergeNum->m_c1->SetSelectedIndex(count > possible);
    mInfo->m_ConsumeItem->m_Lack->SetSelectedIndex(count > possible);
    mInfo->m_TargetItem->m_ItemNum->SetText(Utils::ToThousand(count));
    mInfo->m_ConsumeItem->m_ItemNum->SetText(Utils::ToThousand(count * recipe.consume_item1_num));

    ui::Slider& slider = *mInfo->m_Slider;
    // With fewer than two possible merges the maximum is 1, so the minimum drops to 0 to leave the
    // slider a range; it is then locked.
    slider.SetMin(possible < 2 ? 0 : 1);
    slider.SetMax(static_cast<float>(most));
    slider.SetValue(static_cast<float>(count));
    slider.SetTouchable(possible > 1);

    common::UI_Button_CommonWithValue& confirm = *mInfo->m_Button_Confirm;
    confirm.SetUniversalItem(std::make_shared<UniversalItemData>(recipe.price_item_id, recipe.price_item_num * count),
                             true);
    // The price alone does not decide whether the player can confirm; the consumed item must
    // suffice for one merge too.
    confirm.SetExtraEnough(possible > 0);
    confirm.CheckUniversalItemEnough();
}

Task<> UIItemMergeWindow::Merge() {
    // Built before the wait, because the player may change the recipe or the count until the
    // server answers, and the claim window must show what was ordered.
    const auto ordered = std::make_shared<UniversalItemData>(mCurrentMergeConsumeRaw->item_id, mCurrentMergeCount);
    if (!co_await AskServer(
            Service<UniversalBagService>().SendMergeItemReqMsg(mCurrentMergeConsumeRaw->id, mCurrentMergeCount)))
        co_return;
    UIClaimItemsWindow::Show(ordered);
    // Draws the amounts from the bag again; mCurrentSelected keeps the player's choice selected.
    UpdateItemList();
}

WINDOW(UIItemMergeWindow, .layer = UILayerOrder::POP)
