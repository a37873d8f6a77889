/*
 * Lists the enabled languages and, once the player confirms, changes to the one clicked and starts
 * a logout. If the player cancels or the change is refused, the selection goes back to the current
 * language.
 */
#include "ui/settings/user_language_view.h"

#include <algorithm>

#include "config/language_raw.h"
#include "services/account/login_service.h"
#include "services/service_manager.h"
#include "ui/common/common_message_box.h"
#include "ui/lobby/UI_Language_Main.h"

namespace {

int CurrentLanguageId() { return static_cast<int>(LocalizationManager::Instance().CurrentLanguage); }

}  // namespace

void UIUserLanguageView::Init() {
    mMain->m_list->onItemClick.Add(this, &UIUserLanguageView::OnItemClick);
    for (const language_raw* row : language_raw::GetSortedDataList()) {
        if (!row->Enabled()) continue;
        mMain->m_list->AddItemFromPool()->SetText(row->language);
        // Added together with the list's row, so that both have the same index. If the second of
        // three languages is disabled, row 1 stands for the third.
        mLanguageOfRow.push_back(row->id);
    }
}

void UIUserLanguageView::SelectCurrentLanguage() {
    const auto current = std::ranges::find(mLanguageOfRow, CurrentLanguageId());
    if (current != mLanguageOfRow.end())
        mMain->m_list->SetSelectedIndex(static_cast<int>(current - mLanguageOfRow.begin()));
}

void UIUserLanguageView::OnItemClick() {
    const int chosen = mLanguageOfRow[mMain->m_list->SelectedIndex()];
    if (chosen == CurrentLanguageId()) return;
    // The click has already moved the list's selection, so cancelling has to move it back.
    CommonMessageBoxData()
        .SetLocId("LOC_LANGUAGE", "LOC_LANGUAGE_TIPS", CommonMessageBoxType::ConfirmOkAndCancel,
                  Guard(this, [this, chosen] { ChangeLanguage(chosen); }),
                  Guard(this, &UIUserLanguageView::SelectCurrentLanguage))
        .Show();
}

void UIUserLanguageView::ChangeLanguage(int languageId) {
    if (!LocalizationManager::Instance().SetCurrentLanguage(static_cast<E_LANGUAGE>(languageId)))
        return SelectCurrentLanguage();
    // Set before the logout starts, so that the login that follows can go ahead by itself.
    Service<LoginService>().AllowAutoLogin = true;
    NetworkManager::Instance().StartLogout(true);
}
