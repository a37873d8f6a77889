/*
 * Lists the possible rank-ups for the rank of the selected tab and sends the ticked ones as one
 * request. ShowPlans first waits for the ships in saved teams, since the search for eatable ships
 * needs them. RefreshTabs then counts the plans for each tab, and OnClickTabItem turns those of
 * the selected tab into mRows. The price and the request both combine mRows with mExcludedShips,
 * so a deselected ship is neither charged nor sent.
 */
#include "ui/hangar/upgrade/immediate_rank_up_window.h"

#include "config/ship_rank_info_raw.h"
#include "engine/ui/scroll_pane.h"
#include "items/item_kinds.h"
#include "protocol/ship/ship_levels.pb.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/ship_develop_main_window.h"
#include "ui/hangar/upgrade/rank_up_filter_window.h"
#include "ui/hangar/upgrade/ship_use_questions.h"
#include "ui/hangar/upgrade/upgrade_price.h"
#include "ui/hangar/upgrade/upgrade_stock.h"
#include "ui/lobby/UI_Immdiate_RankUp_Panel_Transition.h"
#include "ui/lobby/UI_Immediate_RankUp_Item.h"
#include "ui/lobby/UI_Immediate_RankUp_Tab.h"
#include "ui/lobby/UI_RankUp_Ship_Slot.h"

namespace {

void ShowWithoutTips(ICommonItemView& card, const std::shared_ptr<CommonItemData>& item) {
    card.SetCommonItemData(item);
    card.SetCommonItemTipsType(CommonItemTipsType::None);
}

void ShowRankUpFood(lobby::UI_RankUp_Ship_Slot& slot, const std::shared_ptr<CommonItemData>& food) {
    using enum lobby::UI_RankUp_Ship_Slot::Page_c1;
    // A dynamic_cast of a null pointer gives null, so an empty slot arrives here as "not a ship"
    // and no card is filled for it.
    const bool isShip = dynamic_cast<const ShipItemData*>(food.get());
    slot.m_c1->SetSelectedPage(!food ? unused : isShip ? ship : crest);
    if (isShip) ShowWithoutTips(*slot.m_ShipCard_S, food);
    else if (food) ShowWithoutTips(*slot.m_Button_Item_S, food);
}

// Builds a stand-alone ship with id 0 for the result card. It takes over the ascension level and
// blessing, while the development fields not named here keep their defaults.
std::shared_ptr<ShipItemData> ShipAtRank(const ShipItemData& ship, int rank) {
    const ShipDevelopment development{
        .rank = rank, .ascensionLevel = ship.AscensionLevel(), .blessingLvId = ship.BlessingLvId()};
    return std::make_shared<ShipItemData>(0, development, ship.ShipInfoRaw(), ship.ItemBaseData(), true, false);
}

}  // namespace

void UIShipImmediateRankUpWindow::Init() {
    UIWindow::Init();
    lobby::UI_Immdiate_RankUp_Panel& panel = *mMain->m_ImmdiateRankUp_Panel;
    HideOnClick({panel.m_Panel->m_Button_Close});
    panel.m_TabList->onItemClick.Add(this, &UIShipImmediateRankUpWindow::OnClickTabItem);
    panel.m_Button_Filter->onClick.Add(this, &UIShipImmediateRankUpWindow::OnFilterBtnClick);
    panel.m_RankUpButton->onClick.Add(this, [this] { OnClickRankUpBtn(); });
    panel.m_RankUpButton->AddItemChangedListener(Guard(this, &UIShipImmediateRankUpWindow::SetRankUpButton));
    panel.m_List->renderer = Guard(this, &UIShipImmediateRankUpWindow::ShipListRenderer);
}

void UIShipImmediateRankUpWindow::OnShow() {
    UIWindow::OnShow();
    ShowPlans();
}

Task<> UIShipImmediateRankUpWindow::ShowPlans() {
    const auto inTeams = co_await ShipsInTeams();
    // Without the teams, a ship in use could be planned as food, so the window closes with a
    // message instead of showing plans.
    if (!inTeams) {
        Toast::ShowLocId("LOC_EAT_SHIP_TEAMS_UNKNOWN");
        co_return Hide();
    }
    mShipsInTeams = *inTeams;
    mCanRankUpShips = FindCanRankUpShips();
    RefreshTabs();
    mMain->m_ImmdiateRankUp_Panel->m_TabList->SetSelectedIndex(0);
    // The handler is bound to clicks on a tab, and this selection is made in code, so the rows are
    // filled by a direct call.
    OnClickTabItem();
}

// mFilterOptions is kept, so the filter still applies at the next show, while the deselected ships
// are forgotten. mRows also keeps its old plans until OnClickTabItem rebuilds it.
void UIShipImmediateRankUpWindow::OnHide() {
    UIWindow::OnHide();
    mCanRankUpShips.clear();
    mEatableShips.clear();
    mExcludedShips.clear();
}

// --- Tabs and rows

void UIShipImmediateRankUpWindow::RefreshTabs() {
    mEatableShips = FindEatableShips(mFilterOptions, mShipsInTeams);
    // The position of a tab decides its rank: the first child is rank 1, the second rank 2.
    // SelectedRank relies on the same order.
    for (int rank = 1; ui::Object * item : mMain->m_ImmdiateRankUp_Panel->m_TabList->Children()) {
        auto& tab = dynamic_cast<lobby::UI_Immediate_RankUp_Tab&>(*item);
        const size_t possible = PlanRankUps(rank++, mCanRankUpShips, mEatableShips).size();
        tab.m_c1->SetSelectedIndex(possible > 0);
        tab.m_Num->SetText(std::to_string(possible));
    }
}

int UIShipImmediateRankUpWindow::SelectedRank() const {
    return mMain->m_ImmdiateRankUp_Panel->m_TabList->SelectedIndex() + 1;
}

void UIShipImmediateRankUpWindow::OnClickTabItem() {
    lobby::UI_Immdiate_RankUp_Panel& panel = *mMain->m_ImmdiateRankUp_Panel;
    mRows.clear();
    // The renderer runs again after a successful rank-up, so each row keeps a clone from which the
    // left card can still show the earlier state.
    for (PlannedRankUp& plan : PlanRankUps(SelectedRank(), mCanRankUpShips, mEatableShips))
        mRows.push_back({plan, plan.Ship->Clone()});
    panel.m_c1->SetSelectedIndex(mRows.empty());
    panel.m_List->SetItemCount(static_cast<int>(mRows.size()));
    panel.m_List->GetScrollPane()->SetShareY(0);
    SetRankUpButton();
}

void UIShipImmediateRankUpWindow::ShipListRenderer(int index, ui::Object& item) {
    auto& row = dynamic_cast<lobby::UI_Immediate_RankUp_Item&>(item);
    const auto& [ship, food] = mRows.at(index).plan;
    // The number of foods is taken as the rank before the rank-up. With three foods, the result
    // card shows rank 4, the first three slots are filled and the others are shown as unused. A
    // ship whose Star() is already above three puts the row on page 1.
    const int rank = static_cast<int>(food.size());
    row.SetName(std::to_string(index));
    row.m_c1->SetSelectedIndex(ship->Star() > rank);
    row.m_Button_Check->SetSelected(!mExcludedShips.contains(ship->Id()));
    row.m_Button_Check->onClick.Add(this, [this, &row, id = ship->Id()] {
        if (row.m_Button_Check->Selected()) mExcludedShips.erase(id);
        else mExcludedShips.insert(id);
        SetRankUpButton();
    });
    ShowWithoutTips(*row.m_Main_Ship, mRows[index].before);
    ShowWithoutTips(*row.m_Result_Ship, ShipAtRank(*ship, rank + 1));
    for (int i = 0; i < row.m_list->ChildCount(); ++i)
        ShowRankUpFood(dynamic_cast<lobby::UI_RankUp_Ship_Slot&>(*row.m_list->GetChildAt(i)),
                       i < rank ? food[i] : nullptr);
}

// --- The request

void UIShipImmediateRankUpWindow::SetRankUpButton() {
    const auto& rank = Need(ship_rank_info_raw::GetData(SelectedRank()), "row of a rank");
    // Only ticked rows are charged: with five rows, two of them deselected, and 100 units for each
    // rank-up, the price is 300. The last argument is false when no row is ticked.
    const int64_t count =
        std::ranges::count_if(mRows, [this](const Row& row) { return !mExcludedShips.contains(row.plan.Ship->Id()); });
    ShowUpgradePrice(*mMain->m_ImmdiateRankUp_Panel->m_RankUpButton,
                     std::make_shared<UniversalItemData>(rank.rankup_item_consume, count * rank.rankup_item_number),
                     count > 0);
}

Task<> UIShipImmediateRankUpWindow::OnClickRankUpBtn() {
    std::vector<uint32_t> ships;
    std::vector<std::vector<uint32_t>> shipFoods, itemFoods;
    ShipItemList usedUp;
    for (const auto& [plan, before] : mRows) {
        if (mExcludedShips.contains(plan.Ship->Id())) continue;
        ships.push_back(static_cast<uint32_t>(plan.Ship->Id()));
        // The three lists run in parallel: entry i of shipFoods and of itemFoods belongs to
        // ships[i]. Both therefore get a new list for each ship, even if one of them stays empty.
        // Ships are sent by their own id, other items by their configuration id.
        shipFoods.emplace_back();
        itemFoods.emplace_back();
        for (const auto& food : plan.Food) {
            if (const auto ship = std::dynamic_pointer_cast<ShipItemData>(food)) {
                shipFoods.back().push_back(static_cast<uint32_t>(ship->Id()));
                usedUp.push_back(ship);
            } else {
                itemFoods.back().push_back(food->CfgId());
            }
        }
    }
    common::UI_Button_CommonWithValue& button = *mMain->m_ImmdiateRankUp_Panel->m_RankUpButton;
    if (ships.empty() || button.TryShowResNotEnoughTips()) co_return;
    const auto given = co_await PlayerSettlesCrews(usedUp);
    // The first check covered the rank-ups alone. Saving crews has its own price, so the sum of
    // both is checked before the ships are made ready for use.
    if (!given || button.TryShowResNotEnoughTips(button.CostItem() + PriceOfSavedCrews(*given))) co_return;
    if (!co_await PlayerGivesUpPreciousShips(*given, PickedBy::Game)) co_return;
    const auto locks = co_await MakeReadyForUse(*given, button.CostItem());
    if (!locks) co_return;
    const auto answer =
        co_await AskServer(Service<ShipBagService>().SendRankUpShipsImmediatelyReq(ships, shipFoods, itemFoods));
    // This comes before the answer is examined, so the locks are restored after a failed request
    // too.
    LockAgain(*locks);
    if (answer) OnShipImmediateRankUpSuccess();
}

void UIShipImmediateRankUpWindow::OnShipImmediateRankUpSuccess() {
    // Excluding the finished ships brings the price to zero and keeps a second click from sending
    // the same rows. The rows themselves stay visible with their results until a tab click, a
    // filter change or a new show rebuilds them; only the numbers on the tabs are planned anew.
    for (const Row& row : mRows) mExcludedShips.insert(row.plan.Ship->Id());
    mMain->m_ImmdiateRankUp_Panel->m_List->Refresh();
    mCanRankUpShips = FindCanRankUpShips();
    RefreshTabs();
    SetRankUpButton();
    if (auto* window = UIShipDevelopMainWindow::Current()) window->SetShipNull();
}

void UIShipImmediateRankUpWindow::OnFilterBtnClick() {
    UIWindowManager::Instance().ShowWindow<UIShipImmediateRankUpFilterWindow>(
        Guard(this, [this](UIShipImmediateRankUpFilterWindow* filter) {
            filter->SetFilterOptions(mFilterOptions);
            filter->OnFilterOptionsChanged = Guard(this, [this](const RankUpFilterOptions& options) {
                mFilterOptions = options;
                // RefreshTabs has to run first: it searches mEatableShips again with the new
                // options, and OnClickTabItem plans its rows from that list.
                RefreshTabs();
                OnClickTabItem();
            });
        }));
}

WINDOW(UIShipImmediateRankUpWindow, .layer = UILayerOrder::POP, .blurred = true)
