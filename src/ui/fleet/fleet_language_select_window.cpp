/*
 * Offers the enabled languages in a list and hands the confirmed one to OnConfirm as a
 * language_raw index. FillLanguages and SelectedLanguage both take their rows from
 * OfferedLanguages, so a position in the list means the same language when it is filled and when
 * it is read.
 */
#include "ui/fleet/fleet_language_select_window.h"

#include <algorithm>

#include "config/language_raw.h"
#include "engine/ui/list.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Fleet_Choice.h"
#include "ui/lobby/UI_SelectFleetLanguage_Panel_Transition.h"

namespace {

std::vector<const language_raw*> OfferedLanguages() {
    std::vector<const language_raw*> offered;
    for (const language_raw* row : language_raw::GetSortedDataList())
        if (row->Enabled()) offered.push_back(row);
    return offered;
}

}  // namespace

void FillLanguages(ui::List& list, int selectedIndex) {
    const auto languages = OfferedLanguages();
    list.Fill<lobby::UI_Fleet_Choice>(languages, [](lobby::UI_Fleet_Choice& row, const language_raw* const& language) {
        row.SetText(language->primary_language);
    });
    const auto selected = std::ranges::find(languages, selectedIndex, &language_raw::Index);
    // An index that is not offered selects the first row. If the offered indices are 7, 3 and 5,
    // index 5 gives position 2 and index 4 gives position 0.
    list.SetSelectedIndex(selected == languages.end() ? 0 : static_cast<int>(selected - languages.begin()));
}

int SelectedLanguage(const ui::List& list) {
    const auto languages = OfferedLanguages();
    const int selected = list.SelectedIndex();
    return selected >= 0 && selected < std::ssize(languages) ? languages[selected]->Index() : 0;
}

void UIFleetLanguageSelectWindow::Init() {
    UIWindow::Init();
    lobby::UI_SelectFleetLanguage_Panel& panel = *mMain->m_SelectFleetLanguage_Panel;
    HideOnClick({panel.m_Bg->m_Button_Close, panel.m_Button_Cancel});
    SetSelectLang(0);
    panel.m_Button_Send->onClick.Add(this, [this] {
        const int chosen = SelectedLanguage(*mMain->m_SelectFleetLanguage_Panel->m_list);
        // OnConfirm runs after Hide, so anything the callback shows comes after this window was
        // told to close.
        Hide();
        OnConfirm(chosen);
    });
}

void UIFleetLanguageSelectWindow::SetSelectLang(int index) {
    FillLanguages(*mMain->m_SelectFleetLanguage_Panel->m_list, index);
}

WINDOW(UIFleetLanguageSelectWindow, .layer = UILayerOrder::POP, .blurred = true)
