/*
 * Offers the enabled languages and passes the chosen one to whoever opened the window. Init builds
 * the rows once, OnShow selects the chat's current language, and OnConfirmClick reports the choice
 * through OnChangeLang and closes the window.
 */
#include "ui/chat/chat_lang_main_window.h"

#include <algorithm>

#include "config/language_raw.h"
#include "services/chat/chat_manager.h"
#include "ui/common/UI_Language_Channel_Main_Transition.h"
#include "ui/framework/ui_window_manager.h"

void UIChatLangMainWindow::Init() {
    UIWindow::Init();
    auto& box = *mMain->m_Language_Channel_Main;
    HideOnClick({box.m_Bg_Panel->m_Button_Close});
    box.m_ButtonConfirm->onClick.Add(this, &UIChatLangMainWindow::OnConfirmClick);
    for (const language_raw* row : language_raw::GetSortedDataList()) {
        // Disabled languages get no row, so row numbers differ from table positions. If the second
        // of three is disabled, row 1 is the third language, and mLanguageOfRow[1] holds its id.
        if (!row->Enabled()) continue;
        box.m_n29->AddItemFromPool()->SetText(row->language);
        mLanguageOfRow.push_back(row->language_id);
    }
}

void UIChatLangMainWindow::OnShow() {
    UIWindow::OnShow();
    const auto current = std::ranges::find(mLanguageOfRow, ChatManager::Instance().Server().LangType());
    if (current != mLanguageOfRow.end())
        mMain->m_Language_Channel_Main->m_n29->SetSelectedIndex(static_cast<int>(current - mLanguageOfRow.begin()));
}

void UIChatLangMainWindow::OnConfirmClick() {
    const int row = mMain->m_Language_Channel_Main->m_n29->SelectedIndex();
    if (row < 0) return;
    // Empties the callback before calling it, so each assignment serves one confirmation and has
    // to be renewed for the next opening.
    std::exchange(OnChangeLang, {})(mLanguageOfRow[row]);
    Hide();
}

WINDOW(UIChatLangMainWindow, .layer = UILayerOrder::POP, .blurred = true)
