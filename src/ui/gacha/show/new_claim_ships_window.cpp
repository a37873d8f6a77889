/*
 * Lays out a summon's ships face down and turns them from a repeating timer that a tap starts. A
 * tick reveals the card at mCurrentShowIndex after advancing the index; a card with a reveal
 * action stops the timer, and the end of its presentation restarts it. Skipping replaces the ticks
 * with a queue of presentations. These paths and errors all lead to the completed state, in which
 * a tap calls Back, which resets the window for the next summon.
 */
#include "ui/gacha/show/new_claim_ships_window.h"

#include "config/loc.h"
#include "framework/time_manager.h"
#include "items/ship_item_data.h"
#include "scenes/gacha/gacha_scene_manager.h"
#include "services/analytics/track_analysis_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_NewClaimShips.h"

namespace {

// A ship of rarity 4 gets no presentation after a skip, one of rarity 5 does. The second number
// caps the layout page, so 10 cards select page 10 and 12 cards select page 11.
constexpr int kRarestThatSkipPasses = 4, kMostCards = 11;

void ResetTheShow() {
    if (const auto* scene = GachaSceneManager::Instance()) scene->ResetGachaAnim();
}

}  // namespace

UINewClaimShipsWindow::UINewClaimShipsWindow() = default;

void UINewClaimShipsWindow::Show(NewClaimShipsModel model, Callback<void(UINewClaimShipsWindow*)> callback) {
    UIWindowManager::Instance().NavToShowWindow<UINewClaimShipsWindow>(
        Unguarded([model, callback](UINewClaimShipsWindow* window) {
            window->mModel = model;
            callback(window);
        }));
}

void UINewClaimShipsWindow::Init() {
    UINavigationWindow::Init();
    mMain->m_ClickMask->onClick.Set(this, &UINewClaimShipsWindow::OnTap);
    mMain->m_Button_Skip->onClick.Set(this, &UINewClaimShipsWindow::OnSkip);
}

void UINewClaimShipsWindow::OnShow() {
    UINavigationWindow::OnShow();
    // The index can exceed the number of cards: if the fourth of ten cards fails in AddCard,
    // OnError sets the index to 10 while mCards holds three.
    for (int i = 0; i < std::min<int>(mCurrentShowIndex, mCards.size()); ++i)
        mCards[i]->ShowCardsWhenBackToWindow(mCurrentShowIndex);
    // An index above 0 means that the window returns in the middle of a show, so the layout must
    // stay as it is. Back resets the index, which makes the next opening a fresh one.
    if (mCurrentShowIndex > 0) return;
    // Hide the cards, which still show the previous summon.
    mMain->m_Cards->SetVisible(false);
    mMain->m_CloseTips->SetVisible(false);
    mMain->m_Button_Skip->SetVisible(false);
    DeviceBackButtonEnabled = false;
}

void UINewClaimShipsWindow::OnFadeInCompleted() {
    UINavigationWindow::OnFadeInCompleted();
    if (mCurrentShowIndex == 0 && !mIsShowing) LayOutCards();
}

void UINewClaimShipsWindow::LayOutCards() {
    mMain->m_Background->Load();
    mMain->m_Cards->m_count->SetSelectedIndex(std::min(CardCount(), kMostCards));
    ShowCloseTip("LOC_GACHA_SHOW_TIPS");
    mMain->m_ClickMask->SetTouchable(false);
    mMain->m_Button_Skip->SetEnabled(true);
    mIsShowing = mIsSkipping = false;
    SetComplete(false);
    mCards.clear();
    // A failed AddCard has already led to OnError, so the layout just stops. The cards stay
    // hidden, but the window counts as complete and a tap closes it.
    for (int i = 0; i < CardCount(); ++i)
        if (!AddCard(i)) return;
    mMain->m_Cards->SetVisible(true);
    mMain->m_Cards->m_t0->Play(Guard(this, [this] {
        mMain->m_Button_Skip->SetVisible(true);
        mMain->m_ClickMask->SetTouchable(true);
    }));
}

bool UINewClaimShipsWindow::AddCard(int index) {
    const auto ship = std::dynamic_pointer_cast<ShipItemData>(mModel.ItemDatas[index]);
    auto* slot = dynamic_cast<lobby::UI_NewShipCard*>(mMain->m_Cards->GetChild(fmt::format("Card{}", index + 1)));
    if (!ship || !slot) {
        TrackAnalysisManager::Instance().TrackError(
            fmt::format("{} is null :{}", ship ? "shipButton" : "ShipItemData", index));
        OnError();
        return false;
    }
    auto card = std::make_unique<UIShipCardItem>();
    card->OnError = Guard(this, &UINewClaimShipsWindow::OnError);
    // Without stopping the timer, further cards would turn while this card's ship is presented.
    // OnRevealEnded starts it again.
    card->OnShowAnimationStart = Guard(this, [this] {
        mMain->m_Button_Skip->SetEnabled(false);
        StopTimers();
    });
    card->OnShowAnimationLoaded = Guard(this, [this] { ShowTable(false); });
    card->OnShowAnimationEnd = Guard(this, &UINewClaimShipsWindow::OnRevealEnded);
    // ShowNextCard has already advanced mCurrentShowIndex when this runs, so it names the next
    // card, not this one.
    card->OnShowWithoutAnimationEnd = Guard(this, [this] { OnCardDone(mCurrentShowIndex); });
    // A card without an entry gets a null action, which makes it turn over without a presentation.
    const auto reveal = mModel.GachaActionDict.find(index);
    if (!card->TryInitShipCard({index, slot, ship, reveal == mModel.GachaActionDict.end() ? nullptr : reveal->second,
                                mModel.HideRareShipIndexs.contains(index), mModel.NewShipIndexs.contains(index)}))
        return false;
    card->SetHideState();
    mCards.push_back(std::move(card));
    return true;
}

// --- Revealing the cards one after another

void UINewClaimShipsWindow::OnTap() {
    if (mIsShowing) return;
    if (mIsComplete) return Back();
    // Reached while the last card's ship is still presented: mIsShowing is already false then, but
    // the window isn't complete yet.
    if (mCurrentShowIndex >= std::ssize(mCards)) return;
    mMain->m_CloseTips->SetVisible(false);
    mMain->m_ClickMask->SetTouchable(false);
    mIsShowing = true;
    // No card has been turned here; the call sets the skip button for the card that comes first.
    OnCardDone(mCurrentShowIndex);
    StartShowTimer(0);
}

void UINewClaimShipsWindow::StartShowTimer(float delay) {
    const auto* scene = GachaSceneManager::Instance();
    const float interval = scene ? scene->DefaultIntervalTime : 1;
    StopTimers();
    // The scene's times are in seconds and the timer takes milliseconds, so 0.5 becomes 500.
    mShowTimer = TimeManager::Instance().DoLoop(static_cast<int64_t>(delay * 1000), static_cast<int>(interval * 1000),
                                                Guard(this, &UINewClaimShipsWindow::ShowNextCard));
}

void UINewClaimShipsWindow::ShowNextCard() {
    if (mCurrentShowIndex >= CardCount()) {  // the last card's ship was presented
        StopTimers();
        return Complete();
    }
    // With ten cards, revealing index 9 raises the index to 10 and falls through to the lines
    // below. If that card has no presentation, OnCardDone has completed the window by now.
    // Otherwise the timer restarted after the presentation ticks once more and completes it above.
    if (!mCards[mCurrentShowIndex++]->TryShowCard() || mCurrentShowIndex < CardCount()) return;
    mIsShowing = false;
    StopTimers();
    ResetTheShow();
    mMain->m_Button_Skip->SetVisible(false);
}

void UINewClaimShipsWindow::GoOnAfterReveal() {
    const auto* scene = GachaSceneManager::Instance();
    StartShowTimer(scene ? scene->InternalTimeAfterShowUp : 0);
}

void UINewClaimShipsWindow::OnRevealEnded(int index) {
    ShowTable(true);
    if (mIsSkipping) ResetTheShow();
    else GoOnAfterReveal();
    mMain->m_Button_Skip->SetEnabled(!mModel.GachaActionDict.contains(index + 1));
}

void UINewClaimShipsWindow::OnCardDone(int nextIndex) {
    mMain->m_Button_Skip->SetEnabled(!mModel.GachaActionDict.contains(nextIndex));
    if (mCurrentShowIndex >= CardCount()) SetComplete(true);
}

// --- Skipping

void UINewClaimShipsWindow::OnSkip() {
    StopTimers();
    // A skip before the first tap covers all cards; a skip during the show keeps the index, so
    // cards already turned are left out.
    if (!mIsShowing) mCurrentShowIndex = 0;
    mMain->m_ClickMask->SetTouchable(false);
    mMain->m_CloseTips->SetVisible(false);
    mMain->m_Button_Skip->SetVisible(false);
    mIsShowing = mIsSkipping = true;
    mSkipReveals.clear();
    // The map is ordered by index, so the ships are presented in card order. With the index at 3
    // and actions for cards 1, 4 and 7 of rarities 5, 4 and 5, just card 7 is queued.
    for (const auto& [index, reveal] : mModel.GachaActionDict)
        if (index >= mCurrentShowIndex && mModel.ItemDatas[index]->Rarity() > kRarestThatSkipPasses)
            mSkipReveals.push_back(index);
    if (!mSkipReveals.empty()) return PlaySkipRevealSoon();
    for (int i = mCurrentShowIndex; i < CardCount(); ++i) mCards[i]->SkipWithoutShowingShip();
    ResetTheShow();
    Complete();
}

void UINewClaimShipsWindow::PlaySkipRevealSoon() {
    // Going through mSkipTimer lets StopTimers cancel a queued presentation.
    mSkipTimer = TimeManager::Instance().DoOnce(0, Guard(this, &UINewClaimShipsWindow::PlaySkipReveal));
}

// Presents the next rare ship after a skip.
void UINewClaimShipsWindow::PlaySkipReveal() {
    const int index = mSkipReveals.front();
    mSkipReveals.erase(mSkipReveals.begin());
    mCurrentShowIndex = index + 1;
    const auto onEnd = Guard(this, [this] {
        if (!mSkipReveals.empty()) return PlaySkipRevealSoon();
        ShowTable(true);
        ResetTheShow();
        // With the index at the card count, the next tick goes straight to Complete instead of
        // turning a card.
        mCurrentShowIndex = CardCount();
        GoOnAfterReveal();
    });
    mModel.GachaActionDict.at(index)(onEnd, Guard(this, [this] { ShowTable(false); }));
}

// --- Completion

void UINewClaimShipsWindow::Complete() {
    mCurrentShowIndex = CardCount();
    mIsShowing = false;
    SetComplete(true);
    mMain->m_Button_Skip->SetVisible(false);
}

void UINewClaimShipsWindow::SetComplete(bool isComplete) {
    const bool wasComplete = std::exchange(mIsComplete, isComplete);
    if (!IsLoaded()) return;
    // Both OnCardDone and Complete may report the end of one show; only the change from incomplete
    // to complete updates the tip and the click mask.
    if (!isComplete || wasComplete) return;
    ShowCloseTip("LOC_CLOSE_WINDOW_TIPS");
    mMain->m_ClickMask->SetTouchable(true);
}

void UINewClaimShipsWindow::OnError() {
    StopTimers();
    Complete();
}

void UINewClaimShipsWindow::Back() {
    UINavigationWindow::Back();
    mCurrentShowIndex = 0;
    StopTimers();
    DeviceBackButtonEnabled = true;
    SetComplete(false);
    for (const auto& card : mCards) card->ClearEffect();
    mCards.clear();  // also cancels delayed reveals of these cards
    // The field is emptied before the call, so the callback can't run twice and may itself set a
    // new one.
    std::exchange(mClickHide, nullptr)();
}

void UINewClaimShipsWindow::ShowCloseTip(const char* key) const {
    mMain->m_CloseTips->SetText(Loc(key));
    mMain->m_CloseTips->SetVisible(true);
}

void UINewClaimShipsWindow::ShowTable(bool isShown) const { mMain->m_Table->SetVisible(isShown); }

void UINewClaimShipsWindow::StopTimers() {
    TimeManager::Instance().ClearTimer(std::exchange(mShowTimer, -1));
    TimeManager::Instance().ClearTimer(std::exchange(mSkipTimer, -1));
}

WINDOW(UINewClaimShipsWindow)
