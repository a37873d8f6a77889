/*
 * Shows one mastery and unlocks it, with an extra confirmation when the choice would begin another
 * branch. The node's ItemState drives the page, the tip and the effect of the unlock button, which
 * may show a toast, lead to scrolls, ask for confirmation or send the request. Both windows send
 * the same request, and the first one closes when the service reports success, whichever of them
 * sent it. Each keeps its own copy of the node, so a change in the tree shows only after the node
 * is read again.
 */
#include "ui/hangar/mastery/mastery_unlock_windows.h"

#include "config/l_ship_skills_raw.h"
#include "config/loc.h"
#include "config/mastery_info_raw.h"
#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "services/hangar/mastery_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/mastery/mastery_scroll_windows.h"
#include "ui/lobby/UI_MasteryBranchUnlock_Main_Transition.h"
#include "ui/lobby/UI_MasteryUnlock_Main_Transition.h"

namespace {

constexpr float kRoomOfButtons = 100;

// Not a normal price button, which would look for the scrolls in the player's bag: they belong to the ship.
void ShowScrollPrice(lobby::UI_Button_MasteryUnlock& button, const ShipMasteryItemData& node) {
    const auto price = node.UnlockPriceData();
    // A free mastery gets no icon, but its amount of 0 is still shown.
    button.m_currencyIcon->SetUrl(price->Amount > 0 ? price->IconPath() : "");
    button.m_Text_Amount->SetText(Utils::ToThousand(price->Amount));
    // UnlockDisable is the state in which scrolls are lacking; OnUnlockClick then offers a way to
    // get more.
    button.m_cost_state->SetSelectedIndex(node.ItemState == MasteryItemState::UnlockDisable);
}

const std::vector<int>& UnlockedOf(const ShipMasteryData& tree) {
    // Static, because the function returns a reference that must stay valid for a ship without a
    // record.
    static const std::vector<int> none;
    const ShipMasteryInfoData* record = tree.ShipData->MasteryInfoData();
    return record ? record->UnlockedMasterys() : none;
}

std::string NameOfClosingBranch(const ShipMasteryData& tree, const ShipMasteryItemData& node) {
    const std::vector<int>& unlocked = UnlockedOf(tree);
    const mastery_info_raw* first = unlocked.empty() ? nullptr : mastery_info_raw::GetData(unlocked.front());
    // Branches are numbered 1 to 3 and add up to 6, so subtracting two of them leaves the third:
    // begun 1 and taken 3 give 2. Equal numbers would give no valid third branch, hence the empty
    // name.
    const int begun = first ? first->branch : 1, taken = node.MasteryItemRaw->branch;
    return begun == taken ? "" : Loc(fmt::format("LOC_MASTERY_BRANCH_NAME_{}", 1 + 2 + 3 - begun - taken));
}

}  // namespace

// --- One node

void UIShipMasteryUnlockWindow::Init() {
    UIWindow::Init();
    lobby::UI_MasteryUnlock_Main& box = *mMain->m_Main;
    HideOnClick({mMain->m_Bg, box.m_Bg->m_Button_Close});
    box.m_Button_Unlock->onClick.Add(this, &UIShipMasteryUnlockWindow::OnUnlockClick);
    box.m_Button_BuyAll->onClick.Add(this, &UIShipMasteryUnlockWindow::OnBuyAllClick);
}

void UIShipMasteryUnlockWindow::OnShow() {
    UIWindow::OnShow();
    Listen(Service<MasteryService>().OnShipNatureUnlockAckMsg, [this](const protocol::ShipNatureUnlockAckMsg& answer) {
        // This also closes the window after an unlock confirmed in UIMasteryBranchUnlockWindow.
        if (answer.ret() == protocol::RcOk) Hide();
    });
    // UIShipMasteryWindow handles the same answer by refreshing the tree and then calling
    // UpdateInfo on the unlock window it opened. This one therefore ends up with current data
    // whichever listener runs first.
    Listen(Service<MasteryService>().OnBuyAllShipNatureScrollAckMsg,
           [this](const protocol::BuyAllShipNatureScrollAckMsg& answer) {
               if (answer.ret() == protocol::RcOk) UpdateInfo();
           });
}

void UIShipMasteryUnlockWindow::SetMasteryData(std::shared_ptr<ShipMasteryData> data, const ShipMasteryItemData& node) {
    mShipMasteryData = std::move(data);
    mMasteryItemData = node;
    SetUI();
}

void UIShipMasteryUnlockWindow::UpdateInfo() {
    // The stored node is a copy, so it is looked up again by id; otherwise the window would keep
    // showing the old state.
    SetMasteryData(mShipMasteryData, Need(mShipMasteryData->GetItemData(mMasteryItemData.ItemId), "mastery"));
}

void UIShipMasteryUnlockWindow::SetUI() {
    using Page = lobby::UI_MasteryUnlock_Main::Page_c1;
    lobby::UI_MasteryUnlock_Main& box = *mMain->m_Main;
    const mastery_info_raw& row = *mMasteryItemData.MasteryItemRaw;
    box.m_MasteryItem->m_Icon->SetUrl(mMasteryItemData.IconPath());
    // Branches count from 1, the pages of the control from 0.
    box.m_MasteryItem->m_BranchType->SetSelectedIndex(row.branch - 1);
    box.m_RankNum->SetText(std::to_string(row.row));
    box.m_Bg->m_title->SetText(Loc<l_ship_skills_raw>(row.name));
    ShowScrollPrice(*box.m_Button_Unlock, mMasteryItemData);

    const std::string tips = UnlockTips();
    const bool isUnlocked = mMasteryItemData.ItemState == MasteryItemState::Unlocked;
    // The order matters: an unlocked mastery has no tips either, so testing for tips first would
    // give it the buttons.
    box.m_c1->SetSelectedPage(isUnlocked ? Page::unlocked : tips.empty() ? Page::buttons : Page::requirement);
    box.m_MasteryDesc->SetText(Loc<l_ship_skills_raw>(row.desc) + "\n" + fmt::format("[color=warn]{}[/color]", tips));

    const ShipMasteryInfoData* record = mShipMasteryData->ShipData->MasteryInfoData();
    const bool hasAllScrolls = record && record->IsGetAllScrolls();
    box.m_isAllUnlocked->SetSelectedIndex(hasAllScrolls);
    // Computed from the outer box instead of the background's own height, so repeated calls do not
    // shrink it further. A box of 600 gives a background of 500 when the buttons are not needed,
    // and 600 otherwise.
    box.m_Bg->SetHeight(box.Height() - (hasAllScrolls && isUnlocked ? kRoomOfButtons : 0));
}

std::string UIShipMasteryUnlockWindow::UnlockTips() const {
    const int row = mMasteryItemData.MasteryItemRaw->row;
    switch (mMasteryItemData.ItemState) {
        case MasteryItemState::Locked:
            // Rank is checked before the preceding masteries. For row 4, rank 3 gives the tip that
            // names row 4, while rank 4 gives the tip about the masteries that come first.
            if (mShipMasteryData->ShipData->LevelRankAttribute().Rank() < row)
                return Loc("LOC_MASTERY_SLOT_UNLOCK_TIPS", row);
            return Loc("LOC_MASTERY_UNLOCK_PRE_TIPS");
        case MasteryItemState::Disable:
            // A disabled mastery has one of two causes: its whole branch is closed, or another
            // choice was made in its row.
            return Loc(mShipMasteryData->IsBranchDisable(mMasteryItemData.MasteryType)
                           ? "LOC_MASTERY_BRANCH_DISABLE_TIPS"
                           : "LOC_MASTERY_SAME_ROW_DISABLE_TIPS");
        // UnlockDisable ends up here as well: a lack of scrolls is no tip, so the buttons stay
        // visible and can lead to more scrolls.
        default: return "";
    }
}

void UIShipMasteryUnlockWindow::OnUnlockClick() {
    UIWindowManager& windows = UIWindowManager::Instance();
    switch (mMasteryItemData.ItemState) {
        case MasteryItemState::Locked:
        case MasteryItemState::Disable: return Toast().Set(UnlockTips()).Show();
        case MasteryItemState::Unlocked: return;
        case MasteryItemState::UnlockDisable:
            return windows.ShowWindow<UIShipMasteryResLackWindow>(
                Guard(this, [this](UIShipMasteryResLackWindow* window) {
                    // Passes this window's Hide as the callback, so that it closes too when the
                    // player leaves to win scrolls.
                    window->SetMasteryData(mMasteryItemData, Guard(this, &UIShipMasteryUnlockWindow::Hide));
                }));
        case MasteryItemState::UnlockEnable:
            // A branch starts in row 1. If something is already unlocked, taking a node there
            // needs confirmation; with nothing unlocked yet, or in a later row, the request goes
            // out directly.
            if (mMasteryItemData.MasteryItemRaw->row == 1 && !UnlockedOf(*mShipMasteryData).empty())
                return windows.ShowWindow<UIMasteryBranchUnlockWindow>(
                    Guard(this, [this](UIMasteryBranchUnlockWindow* window) {
                        window->SetMasteryData(mShipMasteryData, mMasteryItemData);
                    }));
            Unlock();
    }
}

Task<> UIShipMasteryUnlockWindow::Unlock() {
    const auto shipId = static_cast<uint32_t>(mShipMasteryData->ShipData->Id());
    // The result is not used here, because the listener set in OnShow hides the window on success.
    co_await AskServer(Service<MasteryService>().SendShipMasteryUnlockReqMsg(shipId, mMasteryItemData.ItemId));
}

void UIShipMasteryUnlockWindow::OnBuyAllClick() {
    UIWindowManager::Instance().ShowWindow<UIShipMasteryBuyAllResWindow>(
        Guard(this, [this](UIShipMasteryBuyAllResWindow* window) { window->SetMasteryData(mShipMasteryData); }));
}

// --- The second branch

void UIMasteryBranchUnlockWindow::Init() {
    UIWindow::Init();
    lobby::UI_MasteryBranchUnlock_Main& box = *mMain->m_Main;
    HideOnClick({mMain->m_Bg, box.m_Bg->m_Button_Close, box.m_Button_Cancel});
    box.m_Button_Unlock->onClick.Add(this, [this] { Unlock(); });
}

void UIMasteryBranchUnlockWindow::SetMasteryData(std::shared_ptr<ShipMasteryData> data,
                                                 const ShipMasteryItemData& node) {
    mShipMasteryData = std::move(data);
    mShipMasteryItemData = node;
    // Uses the same price display as the first window, so the two buttons agree.
    ShowScrollPrice(*mMain->m_Main->m_Button_Unlock, node);
    mMain->m_Main->m_Tips->SetText(Loc("LOC_MASTERY_UNLOCK_BRANCH_DESC", NameOfClosingBranch(*mShipMasteryData, node)));
}

Task<> UIMasteryBranchUnlockWindow::Unlock() {
    const auto shipId = static_cast<uint32_t>(mShipMasteryData->ShipData->Id());
    // Stays open if the server refuses.
    if (co_await AskServer(Service<MasteryService>().SendShipMasteryUnlockReqMsg(shipId, mShipMasteryItemData.ItemId)))
        Hide();
}

WINDOW(UIShipMasteryUnlockWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIMasteryBranchUnlockWindow, .layer = UILayerOrder::POP, .blurred = true)
