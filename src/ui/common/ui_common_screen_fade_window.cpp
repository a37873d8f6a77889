/*
 * Turns the screen black and back with one window that is kept between uses. The static functions
 * pass their work to WhenLoaded, which runs it once the window is ready, and mFadeState tells
 * whether a transition is needed at all. If none is needed, the caller's callback runs straight
 * away, so callers can chain their next step in either case.
 */
#include "ui/common/ui_common_screen_fade_window.h"

#include "ui/common/UI_Component_ScreenFade.h"
#include "ui/framework/ui_window_manager.h"

UICommonScreenFadeWindow::UICommonScreenFadeWindow() {
    mShouldDestroyOnHide = false;
    DeviceBackButtonEnabled = false;  // the back button would reveal the scene that is loading
}

void UICommonScreenFadeWindow::Init() {
    UIWindow::Init();
    // A transition that the component lacks is skipped.
    for (const char* name : {FADE_IN, FADE_OUT})
        if (ui::Transition* fade = mComponent->GetTransition(name)) fade->followsGameTime = true;
}

// Calls `act` with the window, after loading it if necessary.
void UICommonScreenFadeWindow::WhenLoaded(Callback<void(UICommonScreenFadeWindow*)> act) {
    UIWindowManager& manager = UIWindowManager::Instance();
    auto* window = manager.GetWindow<UICommonScreenFadeWindow>();
    // A window that exists but is still loading gets the work appended to onLoaded. In the other
    // two cases, no window yet or one already loaded, LoadWindow receives it.
    if (window && !window->IsLoaded()) window->onLoaded.Append(window, [window, act] { act(window); });
    else
        manager.LoadWindow(manager.GetUrl<UICommonScreenFadeWindow>(),
                           Unguarded([act](UIWindow* loaded) { act(static_cast<UICommonScreenFadeWindow*>(loaded)); }));
}

// Lets the fade-out functions return early, so they don't load a window only to hide it.
bool UICommonScreenFadeWindow::WasUsed() { return UIWindowManager::Instance().GetWindow<UICommonScreenFadeWindow>(); }

void UICommonScreenFadeWindow::FadeIn(Callback<void()> callback, UILayerOrder layer) {
    WhenLoaded(Unguarded([callback, layer](UICommonScreenFadeWindow* window) {
        // Set before the state is checked, so a screen that is already black also moves to the
        // requested layer.
        window->SetLayerOrder(layer);
        if (window->IsFadedIn()) return callback();
        window->mFadeState = EState::FadingIn;
        window->TransitionShow(Guard(window, [window, callback] {
            // A FadeOut that began during this transition has set FadingOut, which the end of the
            // fade-in must not overwrite.
            if (window->mFadeState == EState::FadingIn) window->mFadeState = EState::FadedIn;
            callback();
        }));
    }));
}

void UICommonScreenFadeWindow::FadeOut(Callback<void()> callback) {
    if (!WasUsed()) return callback();
    WhenLoaded(Unguarded([callback](UICommonScreenFadeWindow* window) {
        if (!window->IsFadedIn()) return callback();
        window->mFadeState = EState::FadingOut;
        window->TransitionHide(Guard(window, [window, callback] {
            window->mFadeState = EState::FadedOut;
            callback();
        }));
    }));
}

void UICommonScreenFadeWindow::FadeInImmediately(Callback<void()> callback, UILayerOrder layer) {
    WhenLoaded(Unguarded([callback, layer](UICommonScreenFadeWindow* window) {
        window->SetLayerOrder(layer);
        if (!window->IsFadedIn()) window->SetBlack(true);
        callback();
    }));
}

void UICommonScreenFadeWindow::FadeOutImmediately() {
    if (!WasUsed()) return;
    WhenLoaded(Unguarded([](UICommonScreenFadeWindow* window) {
        if (window->IsFadedIn()) window->SetBlack(false);
    }));
}

// Skips the transitions and changes visibility, opacity and state together, so that the next
// IsFadedIn agrees with the screen.
void UICommonScreenFadeWindow::SetBlack(bool black) {
    SetVisible(black);
    // The bool converts to an alpha of 1 or 0.
    mMain->m_BlackScreen->SetAlpha(black);
    mFadeState = black ? EState::FadedIn : EState::FadedOut;
}

WINDOW(UICommonScreenFadeWindow, .layer = UILayerOrder::MESSAGE_BOX)
