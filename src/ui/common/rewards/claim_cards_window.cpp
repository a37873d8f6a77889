/*
 * Prepares a list of hidden slots and reveals them one by one on a timer. OnFadeInCompleted sizes
 * the list, starts the timer and lets a tap mean Hurry; RevealNext fills the slot at
 * mCurrentShowIndex, advances the index and, after the last card, arranges for taps to mean Close.
 * The items must therefore be set before the fade-in ends. The ship and crew windows share this
 * sequence and differ in speed, highest effect and callbacks.
 */
#include "ui/common/rewards/claim_cards_window.h"

#include <algorithm>

#include "engine/render/particle_system.h"
#include "engine/ui/texts.h"
#include "items/common_item_data.h"
#include "protocol/item/item_types.pb.h"
#include "scenes/lobby_scene_view.h"
#include "services/audio/audio_manager.h"
#include "ui/common/items/common_item_view.h"
#include "ui/common/ui_effect.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_ClaimCards_Slot.h"
#include "ui/lobby/UI_ClaimCrews.h"
#include "ui/lobby/UI_ClaimShips.h"

namespace {

constexpr int kInterval = 800;  // milliseconds between two cards
constexpr int kPreciousRarity = 5;
constexpr int kCardsInLine = 6;
constexpr size_t kUsualCards = 10;  // cards after the tenth are marked as extra rewards

// Called after the last card and again in OnHide, so the scores also resume if the window is
// hidden before the last card appears.
void ResumeTournamentScores() {
    if (auto* lobby = LobbySceneView::Current()) lobby->ResumeAndPopCacheTournamentScore();
}

}  // namespace

void UIClaimCardsWindow::Init() {
    UIWindow::Init();
    mCards = dynamic_cast<lobby::UI_ClaimCards*>(mComponent->GetChild("Cards"));
    ShowUIEffect(*mCards->m_Effect, "FX_UIEffect_GotRewardsScene");
}

void UIClaimCardsWindow::OnFadeInCompleted() {
    const int count = static_cast<int>(mItemDatas.size());
    ui::ListLayout layout = mCards->m_List->Layout();
    // Up to 5 cards form one row. Up to 10 there are 5 columns, so 8 cards make rows of 5 and 3.
    // Beyond that, half the count is used, rounded up: 13 cards give 7 columns and two rows. The
    // lower bound of 1 covers an empty list.
    layout.columns = std::clamp(count, 1, std::max(kCardsInLine - 1, (count + 1) / 2));
    mCards->m_List->SetLayout(layout);
    mCards->m_List->SetItemCount(count);
    // The slots exist from the start but stay hidden until RevealNext fills them, so no blank
    // cards are seen.
    for (ui::Object* slot : mCards->m_List->Children()) slot->SetVisible(false);
    mCurrentShowIndex = 0;
    mEffects.clear();
    Every(kInterval, &UIClaimCardsWindow::RevealNext);
    // Without items RevealNext never gets as far as swapping the listener, so the first tap has to
    // close the window.
    Listen(mCards->onClick, count > 0 ? &UIClaimCardsWindow::Hurry : &UIClaimCardsWindow::Close);
}

void UIClaimCardsWindow::OnHide() {
    UIWindow::OnHide();
    ResumeTournamentScores();
}

void UIClaimCardsWindow::RevealNext() {
    // The timer outlives the last card and is stopped by the tick after it. This also ends a timer
    // that Hurry started again in the meantime.
    if (mCurrentShowIndex >= mItemDatas.size()) return StopTimer(&UIClaimCardsWindow::RevealNext);
    const auto& item = mItemDatas[mCurrentShowIndex];
    // The index is advanced here, so below it is the card's number counted from 1: the tenth card
    // still gets the normal style, the eleventh is marked as extra.
    auto* slot =
        dynamic_cast<lobby::UI_ClaimCards_Slot*>(mCards->m_List->GetChildAt(static_cast<int>(mCurrentShowIndex++)));
    slot->m_Card->SetUrl(item->CommonItemViewUrl());
    if (auto* view = dynamic_cast<ICommonItemView*>(slot->m_Card->Content())) {
        view->SetCommonItemData(item);
        view->SetStyleType(mCurrentShowIndex <= kUsualCards ? ItemStyleType::Normal : ItemStyleType::Extra);
        view->SetCommonItemTipsType(CommonItemTipsType::None);
    }
    slot->m_rarity->SetSelectedIndex(item->Rarity());
    slot->SetVisible(true);
    // Rarity 0 gets no effect. Higher values are capped, so a rarity of 6 shows Card_6 for ships
    // but Card_5 for crews. The effect is stored once it is reported as shown, for Close to check
    // later.
    if (const int effect = std::min(item->Rarity(), mMostPreciousEffect); effect > 0)
        ShowUIEffect(*slot->m_Effect, fmt::format("Card_{}", effect),
                     Guard(this, [this](SceneObject& shown) { mEffects.push_back(&shown); }));
    slot->m_AddItem->Play();
    AudioManager::Instance().PlayUIOneShotSound(item->Rarity() < kPreciousRarity ? "show_ship_card01"
                                                                                 : "show_ship_card02");
    if (mCurrentShowIndex < mItemDatas.size()) return;
    // Taps close the window only after this delay. Until then, they speed up the cards.
    After(kInterval, [this] { Listen(mCards->onClick, &UIClaimCardsWindow::Close); });
    ResumeTournamentScores();
}

// Looping effects never finish, so ignore them.
bool UIClaimCardsWindow::IsAnyEffectPlaying() const {
    // A system that has stopped emitting still counts while particles are left, so Close does not
    // cut off the end of an effect.
    for (const SceneObject* effect : mEffects)
        if (effect)
            for (const ParticleSystem* sparks : effect->GetComponentsInChildren<ParticleSystem>(Inactive::Skip))
                if (!sparks->looping && (sparks->IsPlaying() || sparks->Count() > 0)) return true;
    return false;
}

// Reschedules the same method with the shorter interval, 150 instead of 800 milliseconds for ships
// and 50 for crews. No card is skipped, so sounds and effects still play for the rest.
void UIClaimCardsWindow::Hurry() { Every(mHurriedInterval, &UIClaimCardsWindow::RevealNext); }

void UIClaimCardsWindow::Close() {
    if (IsAnyEffectPlaying()) return;
    // The member is emptied first, so the callback runs once and may set a new one for the next
    // use.
    const auto onClickHide = std::exchange(mClickHide, {});
    Hide();
    onClickHide();
}

void UIClaimCardsWindow::OnClickDeviceBackButton() {
    // Fires a click instead of calling Close, so the button follows the listener that is set at
    // the moment: Hurry at first, Close later.
    if (CanUseDeviceBackButton()) mCards->FireClick();
}

UIClaimShipsWindow::UIClaimShipsWindow() {
    mHurriedInterval = 150;
    mMostPreciousEffect = 6;
}

void UIClaimShipsWindow::Show(CommonItemList ships, Callback<void(UIClaimShipsWindow*)> onShown) {
    UIWindowManager::Instance().ShowWindow<UIClaimShipsWindow>(Unguarded([ships, onShown](UIClaimShipsWindow* window) {
        // A single item of another type is enough to replace the text. An empty list counts as all
        // ships.
        const bool areShips =
            std::ranges::all_of(ships, [](const auto& item) { return item->ItemType() == protocol::ITEM_TYPE_Ship; });
        if (!areShips) ui::SetAuthoredText(*window->mMain->m_Cards, "LOC_CLAIM_RECEIVED");
        window->SetItems(ships);
        onShown(window);
    }));
}

UIClaimCrewsWindow::UIClaimCrewsWindow() {
    mHurriedInterval = 50;
    mMostPreciousEffect = 5;
}

void UIClaimCrewsWindow::Show(CommonItemList crews, Callback<void(UIClaimCrewsWindow*)> onClosed) {
    const auto setUp = [crews, onClosed](UIClaimCrewsWindow* window) {
        window->SetItems(crews);
        window->mOnWindowClose = onClosed;
    };
    UIWindowManager::Instance().ShowWindow<UIClaimCrewsWindow>(Unguarded(setUp));
}

void UIClaimCrewsWindow::OnHide() {
    // The callback gets the window before the base class handles the hiding. It is taken out of
    // the member, so another hide does not call it again.
    std::exchange(mOnWindowClose, {})(this);
    UIClaimCardsWindow::OnHide();
}

WINDOW(UIClaimCrewsWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIClaimShipsWindow, .layer = UILayerOrder::POP, .blurred = true)
