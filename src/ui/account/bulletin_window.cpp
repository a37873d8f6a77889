/*
 * Shows an announcement and tells LoginPopUps when it opens and when it closes. Show and OnOkBtn
 * form a pair, so each opening needs its confirmation.
 */
#include "ui/account/bulletin_window.h"

#include "framework/web/redirect_util.h"
#include "ui/account/login_pop_ups.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/login/UI_Bulletin_Main.h"

// Without the back key the player leaves through OnOkBtn, which also reports the closing.
UIBulletinWindow::UIBulletinWindow() { DeviceBackButtonEnabled = false; }

void UIBulletinWindow::Show(const Bulletin& bulletin) {
    LoginPopUps::Instance().Opened(LoginPopUp::Announcement);
    UIWindowManager::Instance().ShowWindow<UIBulletinWindow>(bulletin);
}

void UIBulletinWindow::Init() {
    UIWindow::Init();
    mMain->m_Button_Confirm->onClick.Add(this, &UIBulletinWindow::OnOkBtn);
    mMain->m_Content->m_Desc->onLinkClick.Add(this, [](ui::EventContext& context) {
        // The pointer form of any_cast gives null for data of another type, so such a link is
        // ignored.
        if (const auto* address = std::any_cast<std::string>(&context.data); address && !address->empty())
            RedirectUtil::OpenURL(*address);
    });
}

void UIBulletinWindow::SetData(std::any data) {
    // The reference form throws if the data is not a Bulletin.
    const auto& bulletin = std::any_cast<const Bulletin&>(data);
    mMain->m_title->SetText(bulletin.Title);
    mMain->m_Content->m_Desc->SetText(bulletin.Content);
}

void UIBulletinWindow::OnOkBtn() {
    Hide();
    LoginPopUps::Instance().Closed(LoginPopUp::Announcement);
}

WINDOW(UIBulletinWindow, .layer = UILayerOrder::POP)
