/*
 * Acts as an advert network by means of timers and a card window. Starting and loading only wait
 * briefly before they raise their events. Showing opens a card, whose two callbacks become the
 * network's reward and hidden events. The card counts down and pays when it hides, so closing it
 * early gives no reward.
 */
#include "ui/adverts/advert_cards.h"

#include "base/clock.h"
#include "config/loc.h"
#include "framework/assets/asset_paths.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_AdvertCard.h"

namespace {

constexpr int kSecondsToReward = 5;
constexpr int kCards = 3;  // their texts are LOC_ADVERT_CARD_1 to LOC_ADVERT_CARD_3

// Cycles through 1, 2, 3 and back to 1, as 3 % 3 + 1 is 1. The static counter continues from one
// window to the next.
int NextCard() {
    static int last = 0;
    return last = last % kCards + 1;
}

}  // namespace

// --- The advert network

void AdvertCards::Start(const std::string&) {
    Clock::Instance().real.After(1, Guard(this, [this] {
                                     mIsInitialized = true;
                                     OnInitialized.Raise("");
                                 }));
}

void AdvertCards::LoadRewardedAd(const std::string&) {
    Clock::Instance().real.After(0.5, Guard(this, [this] {
                                     mIsReady = true;
                                     OnLoaded.Raise();
                                 }));
}

void AdvertCards::ShowRewardedAd(const std::string&) {
    // Each load allows one showing; the flag rises again only after another LoadRewardedAd.
    mIsReady = false;
    UIWindowManager::Instance().ShowWindow<UIAdvertCardWindow>(Guard(this, [this](UIAdvertCardWindow* card) {
        card->onEarned = Guard(this, [this] { OnRewardReceived.Raise(nullptr); });
        card->onClosed = Guard(this, [this] { OnHidden.Raise(); });
        OnDisplayed.Raise();
    }));
}

// --- A card

UIAdvertCardWindow::UIAdvertCardWindow() { EnableTrackEvent = false; }

void UIAdvertCardWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Button_Close});
    const int card = NextCard();
    mMain->m_Picture->SetUrl(fmt::format("{}Advert_{}", GlobalDefine::UI_LARGE_ICON_PATH, card));
    mMain->m_Headline->SetText(Loc(fmt::format("LOC_ADVERT_CARD_{}", card)));
    mMain->m_Words->SetText(Loc(fmt::format("LOC_ADVERT_CARD_{}_WORDS", card)));
    mMain->m_Bar->SetMax(kSecondsToReward);
}

void UIAdvertCardWindow::OnShow() {
    UIWindow::OnShow();
    // The extra one lets the first tick show the full time: it sets 5 seconds left and the bar to
    // 0. The sixth tick sets 0 and fills the bar to 5.
    mSecondsLeft = kSecondsToReward + 1;
    Every(1000, &UIAdvertCardWindow::OnTimerUpdate);
}

void UIAdvertCardWindow::OnHide() {
    UIWindow::OnHide();
    // The reward is reported before the closing. Each callback is taken out of its member before
    // it runs, so it cannot run twice.
    if (mSecondsLeft == 0) std::exchange(onEarned, {})();
    std::exchange(onClosed, {})();
}

void UIAdvertCardWindow::OnTimerUpdate() {
    --mSecondsLeft;
    mMain->m_Bar->SetValue(kSecondsToReward - mSecondsLeft);
    mMain->m_Status->SetText(mSecondsLeft > 0 ? Loc("LOC_ADVERT_REWARD_IN", mSecondsLeft) : Loc("LOC_ADVERT_EARNED"));
    if (mSecondsLeft > 0) return;
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::earned);
    StopTimer(&UIAdvertCardWindow::OnTimerUpdate);
}

WINDOW(UIAdvertCardWindow, .layer = UILayerOrder::POP)
