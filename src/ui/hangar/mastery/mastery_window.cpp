/*
 * Draws a ship's whole mastery tree as three branch columns and redraws it when the server
 * confirms an unlock, a reset or a purchase of scrolls. Data enters through SetMasteryData, and
 * RefreshPanel then rebuilds the columns cell by cell. While the cells are drawn, the light
 * effects of their visible lines are collected by row in mTransitions, which PlayTransRow walks in
 * a loop. The tree must be refreshed before a redraw, since the cells show the states stored in
 * it.
 */
#include "ui/hangar/mastery/mastery_window.h"

#include "config/mastery_info_raw.h"
#include "config/system_config.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "services/hangar/mastery_service.h"
#include "services/hangar/ship_power_calculator.h"
#include "services/service_manager.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/mastery/mastery_reset_window.h"
#include "ui/hangar/mastery/mastery_unlock_windows.h"
#include "ui/hangar/ships_main_window.h"
#include "ui/help/help_windows.h"
#include "ui/lobby/UI_Mastery_Branch.h"
#include "ui/lobby/UI_Mastery_Main.h"
#include "ui/lobby/UI_Mastery_Node.h"
#include "ui/lobby/lobby_top_bar_window.h"

namespace {

constexpr int kCellsOfBranch = 24;  // six rows of four cells; the first row only uses the middle two

// SetNode gives a cell this name, and the unlock answer uses it to find the cell again.
std::string NameOfNode(int masteryId) { return fmt::format("Node{}", masteryId); }

// Lines run to the right or downwards; a target to the left in the same row, or in a higher row,
// gets null. From row 2, column 3 to row 3, column 2 the result is m_LineLeftDown.
lobby::UI_Mastery_Line* LineTo(lobby::UI_Mastery_Node& cell, const mastery_info_raw& from, const mastery_info_raw& to) {
    if (to.row == from.row) return to.column > from.column ? cell.m_LineRight : nullptr;
    if (to.row < from.row) return nullptr;
    if (to.column == from.column) return cell.m_LineDown;
    return to.column < from.column ? cell.m_LineLeftDown : cell.m_LineRightDown;
}

}  // namespace

UIShipMasteryWindow::UIShipMasteryWindow() = default;

std::string UIShipMasteryWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UIShipsMainWindow>(); }

LobbyCommonTopBar UIShipMasteryWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_HELP_MASTERY_TITLE", Guard(this, &UIShipMasteryWindow::Back));
}

void UIShipMasteryWindow::Init() {
    UINavigationWindow::Init();
    UILobbyTopBarWindow::RegisterShowShip(Url());
    UILobbyTopBarWindow::RegisterShowInfo(
        Url(), Unguarded([] { UIWindowManager::Instance().ShowWindow<UIHelpShipMasteryWindow>(); }));
}

void UIShipMasteryWindow::OnShow() {
    UINavigationWindow::OnShow();
    mMain->m_Bg->Load();
    Listen(Service<MasteryService>().OnShipNatureUnlockAckMsg, &UIShipMasteryWindow::OnShipNatureUnlockAckMsg);
    Listen(Service<MasteryService>().OnShipNatureResetAckMsg, &UIShipMasteryWindow::OnShipNatureResetAckMsg);
    Listen(Service<MasteryService>().OnBuyAllShipNatureScrollAckMsg,
           &UIShipMasteryWindow::OnBuyAllShipNatureScrollAckMsg);
    // On a first show the tree may not be set yet; SetMasteryData then does the drawing.
    if (!mShipMasteryData) return;
    mShipMasteryData->RefreshData();  // the player may have got scrolls while this window was hidden
    SetMasteryData(mShipMasteryData);
}

void UIShipMasteryWindow::Back() {
    // Set before the base class navigates, so the flag already holds while the next page opens.
    Service<MasteryService>().IsShowShipMasteryPanel = true;
    UINavigationWindow::Back();
}

void UIShipMasteryWindow::OnHide() {
    UINavigationWindow::OnHide();
    ClearTransitions();
}

void UIShipMasteryWindow::SetMasteryData(std::shared_ptr<ShipMasteryData> data) {
    mShipMasteryData = std::move(data);
    // The top bar may not exist, in which case the tree is still drawn.
    if (auto* bar = UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>()) {
        bar->SetShip(mShipMasteryData->ShipData);
        bar->SetResourceItemList(Url());
    }
    RefreshPanel();
}

// --- Drawing

void UIShipMasteryWindow::RefreshPanel() {
    SetTopBarInfo();
    // Must come before the columns are filled, because SetSonsLine appends to mTransitions.
    // Otherwise lights of the previous drawing would stay in the loop.
    ClearTransitions();
    using enum ShipMasteryType;
    mMain->m_list->Fill<lobby::UI_Mastery_Branch>(std::array{Attack, Defense, Assist},
                                                  Guard(this, &UIShipMasteryWindow::SetBranch));
    PlayTransRow(0);
}

void UIShipMasteryWindow::SetTopBarInfo() {
    auto* bar = UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>();
    if (!bar) return;
    const auto scrolls = mShipMasteryData->GetMasteryScrollInfos();
    for (int kind = 2; kind >= 0; --kind)
        bar->AddResourceItem(kFirstMasteryScroll + kind, scrolls[kind].LeftCount,
                             SystemConfig::ScrollMaxCountArray[kind], false, true);
}

void UIShipMasteryWindow::SetBranch(lobby::UI_Mastery_Branch& column, ShipMasteryType type) {
    using State = lobby::UI_Mastery_Branch::Page_c2;
    column.m_c1->SetSelectedIndex(static_cast<int>(type) - 1);
    // A closed branch takes precedence, so it is not shown as resettable.
    if (mShipMasteryData->IsBranchDisable(type)) column.m_c2->SetSelectedPage(State::closed);
    else column.m_c2->SetSelectedPage(mShipMasteryData->IsCanResetBranch(type) ? State::resettable : State::normal);
    column.m_Button_MasteryRefresh->onClick.Add(this, &UIShipMasteryWindow::OnResetClick);

    const ShipMasteryData::Nodes& nodes = mShipMasteryData->NodesOf(type);
    auto next = nodes.begin();
    column.m_list->SetItemCount(kCellsOfBranch);
    for (int index = 0; index < kCellsOfBranch; ++index) {
        auto& cell = dynamic_cast<lobby::UI_Mastery_Node&>(*column.m_list->GetChildAt(index));
        // Cells 0 and 3 are the unused corners of the first row. Nodes fill the others in order,
        // whatever their own column says: the first three go to cells 1, 2 and 4. So NodesOf must
        // be sorted to match the layout, and at most 22 nodes fit; cells left over are hidden.
        cell.SetVisible(index != 0 && index != 3 && next != nodes.end());
        if (cell.Visible()) SetNode(cell, *next++);
    }
}

void UIShipMasteryWindow::SetNode(lobby::UI_Mastery_Node& cell, const ShipMasteryItemData& node) {
    using enum MasteryItemState;
    using Look = lobby::UI_Mastery_Node::Page_c1;
    const MasteryItemState state = node.ItemState;
    cell.SetName(NameOfNode(node.ItemId));
    cell.m_Icon->SetUrl(node.IconPath());
    // Captures the id instead of the node, so that a tap reads the state the tree has at that
    // moment.
    cell.onClick.Add(this, [this, id = node.ItemId] { OnNodeClick(id); });
    cell.m_BranchType->SetSelectedIndex(static_cast<int>(node.MasteryType) - 1);
    // Locked, UnlockEnable and UnlockDisable share one look. The next two controls tell them
    // apart: the first marks a mastery that is waiting to be unlocked, the second one whose
    // scrolls suffice.
    cell.m_c1->SetSelectedPage(state == Unlocked ? Look::unlocked : state == Disable ? Look::disabled : Look::locked);
    cell.m_WaitingUnlock->SetSelectedIndex(state == UnlockEnable || state == UnlockDisable);
    cell.m_IsItemEnough->SetSelectedIndex(state == UnlockEnable);
    SetSonsLine(cell, node);
}

void UIShipMasteryWindow::SetSonsLine(lobby::UI_Mastery_Node& cell, const ShipMasteryItemData& node) {
    // Starts with no lines, so that a son that is no longer unlocked, for example after a reset,
    // does not keep its line.
    for (auto* line : {cell.m_LineRight, cell.m_LineLeftDown, cell.m_LineDown, cell.m_LineRightDown})
        line->SetVisible(false);
    for (const mastery_info_raw* son : node.UnlockedSons) {
        lobby::UI_Mastery_Line* line = LineTo(cell, *node.MasteryItemRaw, *son);
        if (!line) continue;
        line->SetVisible(true);
        line->m_c1->SetSelectedIndex(static_cast<int>(node.MasteryType) - 1);
        // Rows count from 1 and mTransitions from 0: a line that starts in row 2 is stored at
        // index 1, even if it leads to row 3.
        const size_t row = node.MasteryItemRaw->row - 1;
        if (row < mTransitions.size()) mTransitions[row].emplace_back(line->m_LineLight);
    }
}

// Plays a light effect along the lines between the masteries, row by row, in a loop.
void UIShipMasteryWindow::PlayTransRow(size_t index) {
    // Wraps at the end or at the first row without lights. With lights in rows 0 and 1 but none in
    // row 2, the order is 0, 1, 0, 1. The size is tested first, so that the index is valid. If row
    // 0 is empty as well, nothing plays and the loop ends.
    if (index == mTransitions.size() || mTransitions[index].empty()) index = 0;
    Callback<void()> playNext = Guard(this, [this, index] { PlayTransRow(index + 1); });
    // The first light takes the callback and the others get null, so the next row is started once
    // instead of once per light.
    for (const Ref<ui::Transition>& light : mTransitions[index]) light->Play(std::exchange(playNext, nullptr));
}

void UIShipMasteryWindow::ClearTransitions() {
    // Each row is emptied before its lights are stopped, so PlayTransRow can no longer find them
    // there.
    for (auto& row : mTransitions)
        for (const Ref<ui::Transition>& light : std::exchange(row, {}))
            if (light) light->Stop();
}

// --- Taps and answers

void UIShipMasteryWindow::OnNodeClick(int masteryId) {
    // A copy, because the window's callback below may run after the tree has changed.
    const ShipMasteryItemData node = Need(mShipMasteryData->GetItemData(masteryId), "mastery");
    if (node.MasteryItemRaw->is_closed) return Toast::ShowLocId("LOC_HIDDEN_TIPS");
    UIWindowManager::Instance().ShowWindow<UIShipMasteryUnlockWindow>(
        Guard(this, [this, node](UIShipMasteryUnlockWindow* window) {
            // Remembered so that a purchase of scrolls can update the window.
            mUIShipMasteryUnlockWindow = window;
            window->SetMasteryData(mShipMasteryData, node);
        }));
}

void UIShipMasteryWindow::OnResetClick() {
    // The reset window gets the tree as std::any and casts it back, so the type passed here must
    // match the one in its SetData.
    UIWindowManager::Instance().ShowWindow<UIShipMasteryResetWindow>(mShipMasteryData);
}

void UIShipMasteryWindow::OnTreeChanged() {
    // Comes first, because both the panel and the open unlock window read node states from the
    // tree.
    mShipMasteryData->RefreshData();
    RefreshPanel();
    UpdatePowerImmediatelyAndSaveToLocalCache(*mShipMasteryData->ShipData);
}

void UIShipMasteryWindow::OnShipNatureUnlockAckMsg(const protocol::ShipNatureUnlockAckMsg& answer) {
    if (answer.ret() != protocol::RcOk) return;
    // Redraws before the effect is played, so that the effect runs on a cell that already looks
    // unlocked.
    OnTreeChanged();
    for (int i = 0; i < mMain->m_list->ChildCount(); ++i) {
        auto& column = dynamic_cast<lobby::UI_Mastery_Branch&>(*mMain->m_list->GetChildAt(i));
        // The answer holds just the mastery's id, not its branch, so the columns are searched in
        // turn; one without the cell yields null.
        if (ui::Object* cell = column.m_list->GetChild(NameOfNode(static_cast<int>(answer.nature_id()))))
            dynamic_cast<lobby::UI_Mastery_Node&>(*cell).m_Active->Play();
    }
}

void UIShipMasteryWindow::OnShipNatureResetAckMsg(const protocol::ShipNatureResetAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) OnTreeChanged();
}

void UIShipMasteryWindow::OnBuyAllShipNatureScrollAckMsg(const protocol::BuyAllShipNatureScrollAckMsg& answer) {
    if (answer.ret() != protocol::RcOk) return;
    OnTreeChanged();
    // Follows OnTreeChanged, because UpdateInfo reads its node from the refreshed tree. A mastery
    // that lacked scrolls before may now be ready to unlock.
    if (mUIShipMasteryUnlockWindow) mUIShipMasteryUnlockWindow->UpdateInfo();
}

WINDOW(UIShipMasteryWindow, .fullScreen = true)
