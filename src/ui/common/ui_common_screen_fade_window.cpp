#include "ui/common/ui_common_screen_fade_window.h"

#include "engine/ui/graph.h"
#include "engine/ui/transition.h"
#include "ui/common/UI_Component_ScreenFade.h"
#include "ui/framework/ui_window_manager.h"

void UICommonScreenFadeWindow::Init() {
    UIWindow::Init();
    for (const char* name : {FADE_IN, FADE_OUT})
        if (ui::Transition* fade = mComponent->GetTransition(name)) fade->followsGameTime = true;
}

void UICommonScreenFadeWindow::FadeIn(Callback<void()> callback) {
    const std::string url = UIWindowManager::Instance().GetUrl<UICommonScreenFadeWindow>();
    UIWindowManager::Instance().LoadWindow(url, Unguarded([callback](UIWindow* loaded) {
        auto* window = static_cast<UICommonScreenFadeWindow*>(loaded);
        if (window->IsFadedIn()) return callback();
        window->mFadeState = EState::FadingIn;
        window->TransitionShow(Guard(window, [window, callback] {
            window->mFadeState = EState::FadedIn;
            callback();
        }));
    }));
}

void UICommonScreenFadeWindow::FadeOut(Callback<void()> callback) {
    auto* window = UIWindowManager::Instance().GetWindow<UICommonScreenFadeWindow>();
    if (!window || !window->IsFadedIn()) return callback();
    window->mFadeState = EState::FadingOut;
    window->TransitionHide(Guard(window, [window, callback] {
        window->mFadeState = EState::FadedOut;
        callback();
    }));
}

void UICommonScreenFadeWindow::FadeInImmediately() {
    const std::string url = UIWindowManager::Instance().GetUrl<UICommonScreenFadeWindow>();
    UIWindowManager::Instance().LoadWindow(url, Unguarded([](UIWindow* loaded) {
        auto* window = static_cast<UICommonScreenFadeWindow*>(loaded);
        if (!window->IsFadedIn()) window->SetBlack(true);
    }));
}

void UICommonScreenFadeWindow::FadeOutImmediately() {
    auto* window = UIWindowManager::Instance().GetWindow<UICommonScreenFadeWindow>();
    if (window && window->IsFadedIn()) window->SetBlack(false);
}

void UICommonScreenFadeWindow::SetBlack(bool black) {
    SetVisible(black);
    GetComponent<common::UI_Component_ScreenFade>()->m_BlackScreen->SetAlpha(black);
    mFadeState = black ? EState::FadedIn : EState::FadedOut;
}
