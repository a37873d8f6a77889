#include "ui/common/rewards/claim_cards_window.h"

#include <algorithm>

#include "engine/ui/controller.h"
#include "engine/ui/list.h"
#include "engine/ui/loader.h"
#include "engine/ui/stage.h"
#include "engine/ui/texts.h"
#include "engine/ui/transition.h"
#include "framework/time_manager.h"
#include "items/common_item_data.h"
#include "protocol/battle/battle_team.pb.h"
#include "ui/common/items/common_item_view.h"
#include "ui/common/ui_effect.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_ClaimCards.h"
#include "ui/lobby/UI_ClaimCards_Slot.h"

namespace {

constexpr int kInterval = 800;  // milliseconds between two cards
constexpr int kPreciousRarity = 5;
constexpr int kCardsInLine = 6;
constexpr size_t kUsualCards = 10;  // one more is an extra

}  // namespace

void UIClaimCardsWindow::Init() {
    UIWindow::Init();
    mMain = dynamic_cast<lobby::UI_ClaimCards*>(mComponent->GetChild("Cards"));
    ShowUIEffect(*mMain->m_Effect, "FX_UIEffect_GotRewardsScene");
}

// Two lines of about the same length, or one.
void UIClaimCardsWindow::OnFadeInCompleted() {
    const int count = static_cast<int>(mItemDatas.size());
    ui::ListLayout layout = mMain->m_List->Layout();
    layout.columns = std::clamp(count, 1, std::max(kCardsInLine - 1, (count + 1) / 2));
    mMain->m_List->SetLayout(layout);
    mMain->m_List->SetItemCount(count);
    for (ui::Object* slot : mMain->m_List->Children()) slot->SetVisible(false);
    mCurrentShowIndex = 0;
    Reveal(kInterval);
    mMain->onClick.Add(this, &UIClaimCardsWindow::OnClick);
}

void UIClaimCardsWindow::OnHide() {
    UIWindow::OnHide();
    TimeManager::Instance().ClearTimer(mTimer);
    mMain->onClick.Remove(this);
}

void UIClaimCardsWindow::Reveal(int interval) {
    TimeManager::Instance().ClearTimer(mTimer);
    mTimer = TimeManager::Instance().DoLoop(0, interval, Guard(this, &UIClaimCardsWindow::RevealNext));
}

void UIClaimCardsWindow::RevealNext() {
    if (mCurrentShowIndex >= mItemDatas.size()) return TimeManager::Instance().ClearTimer(mTimer);
    const auto& item = mItemDatas[mCurrentShowIndex];
    auto* slot =
        dynamic_cast<lobby::UI_ClaimCards_Slot*>(mMain->m_List->GetChildAt(static_cast<int>(mCurrentShowIndex++)));
    slot->m_Card->SetUrl(item->CommonItemViewUrl());
    if (auto* view = dynamic_cast<ICommonItemView*>(slot->m_Card->Content())) {
        view->SetCommonItemData(item);
        view->SetStyleType(mCurrentShowIndex <= kUsualCards ? ItemStyleType::Normal : ItemStyleType::Extra);
        view->SetCommonItemTipsType(CommonItemTipsType::None);
    }
    slot->m_rarity->SetSelectedIndex(item->Rarity());
    slot->SetVisible(true);
    if (const int effect = std::min(item->Rarity(), mMostPreciousEffect); effect > 0)
        ShowUIEffect(*slot->m_Effect, fmt::format("Card_{}", effect));
    slot->m_AddItem->Play();
    ui::Stage::Instance().PlaySound(item->Rarity() < kPreciousRarity ? "ui://SFX/show_ship_card01"
                                                                     : "ui://SFX/show_ship_card02");
}

bool UIClaimCardsWindow::IsAnyCardMoving() const {
    return std::ranges::any_of(mMain->m_List->Children(), [](ui::Object* slot) {
        return dynamic_cast<lobby::UI_ClaimCards_Slot*>(slot)->m_AddItem->IsPlaying();
    });
}

void UIClaimCardsWindow::OnClick() {
    if (mCurrentShowIndex < mItemDatas.size()) return Reveal(mHurriedInterval);
    if (IsAnyCardMoving()) return;
    const auto onClickHide = std::exchange(mClickHide, {});
    Hide();
    onClickHide();
}

void UIClaimShipsWindow::Show(CommonItemList ships, Callback<void(UIClaimShipsWindow*)> onShown) {
    UIWindowManager::Instance().ShowWindow<UIClaimShipsWindow>(
        {}, Unguarded([ships, onShown](UIClaimShipsWindow* window) {
            const bool areShips = std::ranges::all_of(
                ships, [](const auto& item) { return item->ItemType() == protocol::ITEM_TYPE_Ship; });
            if (!areShips) ui::SetAuthoredText(*window->GetComponent()->GetChild("Cards"), "LOC_CLAIM_RECEIVED");
            window->SetItems(ships);
            onShown(window);
        }));
}

void UIClaimCrewsWindow::Show(CommonItemList crews, Callback<void(UIClaimCrewsWindow*)> onClosed) {
    UIWindowManager::Instance().ShowWindow<UIClaimCrewsWindow>({},
                                                               Unguarded([crews, onClosed](UIClaimCrewsWindow* window) {
                                                                   window->SetItems(crews);
                                                                   window->mOnWindowClose = onClosed;
                                                               }));
}

void UIClaimCrewsWindow::OnHide() {
    std::exchange(mOnWindowClose, {})(this);
    UIClaimCardsWindow::OnHide();
}
