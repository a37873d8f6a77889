/*
 * Edits a draft of the fleet's settings and sends it to the server on Save. SetData fills the
 * draft and the controls. The notice, description, language, name and tag go into the draft as
 * soon as they change, whereas the invitation check box and the power limit are read from their
 * controls only in SaveSetting. Closing the window without saving sends nothing from here.
 */
#include "ui/fleet/fleet_setting_window.h"

#include <charconv>

#include "base/text.h"
#include "base/trimmed.h"
#include "config/language_raw.h"
#include "config/system_config.h"
#include "protocol/fleet/fleet_settings.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/word_filter_backstage_data.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/fleet/change_fleet_name_and_tag_window.h"
#include "ui/fleet/fleet_language_select_window.h"
#include "ui/fleet/fleet_promote_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_FleetSetting_Panel_Transition.h"

lobby::UI_FleetSetting_Panel& UIFleetSettingWindow::Panel() const { return *mMain->m_FleetSetting_Panel; }

void UIFleetSettingWindow::Init() {
    UIWindow::Init();
    HideOnClick({Panel().m_Bg->m_Button_Close});
    Panel().m_Button_Save->onClick.Add(this, [this] { OnSaveButtonClick(); });
    Panel().m_Button_PromoteFleet->onClick.Add(this, [this] { ShowPromoteWindow(false); });
    Panel().m_Button_I->onClick.Add(this, [this] { ShowPromoteWindow(true); });
    Panel().m_Button_SelectLanguage->onClick.Add(this, &UIFleetSettingWindow::OnShowLangSelect);
    Panel().m_InputBox_FleetName->onClick.Add(this, [this] { ChangeNameOrTag(true); });
    Panel().m_InputBox_FleetTag->onClick.Add(this, [this] { ChangeNameOrTag(false); });
    Panel().m_TabList->onItemClick.Add(this, [this] { ShowWordsOfTab(); });
    Panel().m_InputBox_Message->m_InputBOX->maxLength = SystemConfig::FleetDescMaxLength;
    Panel().m_InputBox_Message->m_InputBOX->onChanged.Add(this, &UIFleetSettingWindow::OnMessageInputChanged);
    // The length limit is the number of digits of the highest allowed power. With a maximum of
    // 50000 the box takes 5 characters, so 99999 can still be typed; SaveSetting lowers it to
    // 50000.
    Panel().m_InputBox_NeedPlayerPower->m_InputText->numbersOnly = true;
    Panel().m_InputBox_NeedPlayerPower->SetInputLengthLimit(
        static_cast<int>(std::to_string(SystemConfig::FleetMaxPowerLimit).size()));
}

void UIFleetSettingWindow::SetData(const protocol::FleetInfo& fleet) {
    mFleetInfo = mOriginalFleetInfo = fleet;
    Panel().m_InputBox_FleetName->SetText(fleet.name());
    Panel().m_InputBox_FleetTag->SetText(fleet.tag());
    SetLanguage(fleet.setting().lang());
    Panel().m_Button_Check->SetSelected(fleet.setting().join_type() == protocol::FleetJoinType_Invite);
    Panel().m_InputBox_NeedPlayerPower->m_InputText->SetText(std::to_string(fleet.setting().power_limit()));
    // The words are shown by a separate call, because the tab list's handler is bound to clicks
    // and this selection isn't one.
    Panel().m_TabList->SetSelectedIndex(0);
    ShowWordsOfTab();
}

// --- Notice and description

std::string& UIFleetSettingWindow::WordsOfTab() {
    // Index 1 is the description; every other index, including one for no selection, gives the
    // notice.
    return Panel().m_TabList->SelectedIndex() == 1 ? *mFleetInfo.mutable_desc() : *mFleetInfo.mutable_msg();
}

void UIFleetSettingWindow::ShowWordsOfTab() {
    const bool isNotice = Panel().m_TabList->SelectedIndex() != 1;
    ui::Input& input = *Panel().m_InputBox_Message->m_InputBOX;
    input.SetPrompt(isNotice ? "LOC_FLEET_MESSAGE_INPUT_TIPS" : "LOC_FLEET_DESCRIPTION_INPUT_TIPS");
    input.SetText(WordsOfTab());
    UpdateInputLimit(WordsOfTab());
}

void UIFleetSettingWindow::OnMessageInputChanged() {
    // Only the draft is trimmed, not the text in the box. Otherwise a space typed after a word
    // would vanish before the next word could follow.
    WordsOfTab() = Trimmed(Panel().m_InputBox_Message->m_InputBOX->GetText());
    UpdateInputLimit(WordsOfTab());
}

void UIFleetSettingWindow::UpdateInputLimit(const std::string& text) {
    // Counts UTF-16 units instead of the string's bytes: an accented letter that takes two bytes
    // in UTF-8 can count as 1, while an emoji beyond the 16-bit range counts as 2.
    Panel().m_InputLimit->SetText(fmt::format("{}/{}", Utf16Length(text), SystemConfig::FleetDescMaxLength));
}

// --- Settings changed by other windows

void UIFleetSettingWindow::SetLanguage(int index) {
    mFleetInfo.mutable_setting()->set_lang(index);
    // An unknown index stays in the draft and only leaves the button without a caption.
    const language_raw* row = language_raw::FindWithIndex(index);
    Panel().m_Button_SelectLanguage->SetText(row ? row->language : "");
}

void UIFleetSettingWindow::OnShowLangSelect() {
    UIWindowManager::Instance().ShowWindow<UIFleetLanguageSelectWindow>(
        Guard(this, [this](UIFleetLanguageSelectWindow* window) {
            window->SetSelectLang(mFleetInfo.setting().lang());
            // The choice comes back through SetLanguage, so it changes the draft and the caption
            // but isn't sent until Save.
            window->OnConfirm = Guard(this, &UIFleetSettingWindow::SetLanguage);
        }));
}

void UIFleetSettingWindow::ChangeNameOrTag(bool changesName) {
    UIWindowManager::Instance().ShowWindow<UIChangeFleetNameAndTagWindow>(
        Guard(this, [this, changesName](UIChangeFleetNameAndTagWindow* window) {
            window->SetFleetInfo(mFleetInfo, changesName);
            // `changesName` is captured by value, since the confirmation comes long after this
            // method has returned.
            window->OnConfirm = Guard(this, [this, changesName](const std::string& text) {
                if (changesName) mFleetInfo.set_name(text);
                else mFleetInfo.set_tag(text);
                (changesName ? Panel().m_InputBox_FleetName : Panel().m_InputBox_FleetTag)->SetText(text);
            });
        }));
}

void UIFleetSettingWindow::ShowPromoteWindow(bool isTips) {
    UIWindowManager::Instance().ShowWindow<UIFleetPromoteWindow>(
        Unguarded([isTips](UIFleetPromoteWindow* window) { window->SetTips(isTips); }));
}

// --- Saving

void UIFleetSettingWindow::SaveSetting() {
    protocol::FleetSettingInfo& setting = *mFleetInfo.mutable_setting();
    setting.set_join_type(Panel().m_Button_Check->Selected() ? protocol::FleetJoinType_Invite
                                                             : protocol::FleetJoinType_Free);
    const std::string text = Trimmed(Panel().m_InputBox_NeedPlayerPower->m_InputText->GetText());
    uint64_t power = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), power);
    // The whole text must be a number that fits. Empty text, "12a" or an overflow keeps the
    // previous limit without a message. The cap is applied while the value is still 64 bits wide,
    // before the cast to int.
    if (error == std::errc() && end == text.data() + text.size())
        setting.set_power_limit(static_cast<int>(std::min<uint64_t>(power, SystemConfig::FleetMaxPowerLimit)));
}

Task<> UIFleetSettingWindow::OnSaveButtonClick() {
    const auto& words = BackstageDataManager::Instance().GetData<WordFilterBackstageData>();
    if (words.IsNameHasBadWords(mFleetInfo.desc()) || words.IsNameHasBadWords(mFleetInfo.msg()))
        co_return Toast::ShowLocId("LOC_NAME_HAS_BAD_WORDS");
    if (!FleetService::CheckFleetDescValid(mFleetInfo.msg())) co_return Toast::ShowLocId("LOC_FLEET_MSG_ERROR");
    if (!FleetService::CheckFleetDescValid(mFleetInfo.desc())) co_return Toast::ShowLocId("LOC_FLEET_DESC_ERROR");
    // Has to run before the comparison, or a change of only the check box or the power limit would
    // be missed.
    SaveSetting();
    // If nothing has changed, the request is skipped and the window just closes. If the request
    // fails, the window stays open with the draft.
    const bool isSaved = FleetService::IsFleetEqual(mOriginalFleetInfo, mFleetInfo) ||
                         co_await AskServer(Service<FleetService>().SendChangeFleetSettingReqMsg(mFleetInfo));
    if (isSaved) Hide();
}

WINDOW(UIFleetSettingWindow, .layer = UILayerOrder::POP, .blurred = true)
