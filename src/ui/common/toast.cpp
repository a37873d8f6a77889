#include "ui/common/toast.h"

#include "engine/ui/stage.h"
#include "engine/ui/text.h"
#include "framework/time_manager.h"
#include "ui/common/UI_Component_MessageTips.h"
#include "ui/common/UI_Component_MessageTips_Transition.h"
#include "ui/framework/ui_window_manager.h"

void Toast::Show() const {
    UIWindowManager::Instance().ShowWindow<UIToast>(
        {}, Unguarded([toast = *this](UIToast* window) { window->SetToast(toast); }));
}

UIToast::UIToast(std::string url) : UIWindow(std::move(url)) {
    mShouldDestroyOnHide = false;
    EnableTouchableOnPlayTransition = true;
}

void UIToast::OnShow() {
    UIWindow::OnShow();
    ui::Stage::Instance().PlaySound("ui://SFX/open_menu03");
}

void UIToast::SetToast(const Toast& toast) {
    GetComponent<common::UI_Component_MessageTips_Transition>()->m_MessageTips->m_title->SetText(toast.Message);
    TimeManager::Instance().ClearTimer(mTimeId);
    mTimeId =
        TimeManager::Instance().DoOnce(static_cast<int64_t>(toast.Duration * 1000), Guard(this, [this] { Hide(); }));
}
