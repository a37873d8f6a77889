/*
 * Shows short messages in one window that stays in memory between uses. The static Show hands a
 * set-up callback to the window manager; the callback fills in the text, starts the timer that
 * hides the window and moves it in front of its neighbours.
 */
#include "ui/common/toast.h"

#include "services/audio/audio_manager.h"
#include "ui/common/UI_Component_MessageTips_Transition.h"
#include "ui/framework/ui_window_manager.h"

void Toast::Show() const { UIToast::Show(*this); }

void UIToast::Show(const std::string& title, const std::string& message, ToastMessageBoxType type, float duration) {
    // Copies the strings, so the callback doesn't depend on the caller's arguments still existing
    // when it runs.
    const auto setUp = [=](UIToast* window) {
        window->SetTitle(title);
        window->SetMessage(message);
        window->SetType(type);
        window->SetDuration(duration);
        window->SetSortingOrderAtLast();
    };
    UIWindowManager::Instance().ShowWindow<UIToast>(Unguarded(setUp));
}

UIToast::UIToast() {
    mShouldDestroyOnHide = false;
    EnableTouchableOnPlayTransition = true;
    IsOverlay = true;  // the back button closes the window below instead
}

void UIToast::OnShow() {
    UIWindow::OnShow();
    AudioManager::Instance().PlayUIOneShotSound("open_menu03");
}

void UIToast::SetMessage(const std::string& text) { mMain->m_MessageTips->m_title->SetText(text); }

// After takes milliseconds: 1.5 seconds become 1500.
void UIToast::SetDuration(float duration) { After(static_cast<int64_t>(duration * 1000), &UIToast::Hide); }

WINDOW(UIToast, .layer = UILayerOrder::POP)
