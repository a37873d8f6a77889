/*
 * Takes a new player name, checks it on the client and sends it to the server. The price on the
 * confirm button is chosen each time the window is shown. A click trims the text, runs the bad
 * word filter, then the name rules, and only then sends the request. The window closes on success;
 * otherwise a message box gives the reason and the typed text stays for correction.
 */
#include "ui/profile/change_name_window.h"

#include "base/trimmed.h"
#include "config/system_config.h"
#include "framework/text/name_rules.h"
#include "items/item_kinds.h"
#include "protocol/player/role.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/word_filter_backstage_data.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Change_Name_Main.h"

namespace {

// A single rename card is preferred. The money price is returned without checking that the player
// can afford it, because the button does its own check in OnShow.
std::shared_ptr<UniversalItemData> PriceOfName() {
    const auto card = std::make_shared<UniversalItemData>(SystemConfig::ChangeNameCardItemId, 1);
    if (Service<UniversalBagService>().Data().IsItemCostEnough(*card)) return card;
    return std::make_shared<UniversalItemData>(SystemConfig::ChangeNameMoneyItemId, SystemConfig::ChangeNameMoneyNum);
}

void RefuseName(const std::string& titleKey, const std::string& whyKey) {
    CommonMessageBoxData().SetLocId(titleKey, whyKey, CommonMessageBoxType::ConfirmOkAndClose).Show();
}

}  // namespace

void UIChangeNameWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg_Panel->m_Button_Close});
    mMain->m_ButtonConfirm->AddClickListener(Guard(this, [this](ui::EventContext&) { OnChangeNameButtonClick(); }));
    mMain->m_Inputbox->SetInputTipsLocId("LOC_INPUT_NAME");
}

void UIChangeNameWindow::OnShow() {
    UIWindow::OnShow();
    mMain->m_ButtonConfirm->SetUniversalItem(PriceOfName(), true);
    // Has to follow SetUniversalItem, so that the check applies to the price just set.
    mMain->m_ButtonConfirm->CheckUniversalItemEnough();
}

void UIChangeNameWindow::Hide() {
    // Clearing here rather than in OnShow covers each way of closing that goes through Hide,
    // including a successful rename.
    mMain->m_Inputbox->m_InputText->SetText("");
    UIWindow::Hide();
}

bool UIChangeNameWindow::CheckNameValid(const std::string& name) { return Utils::IsValidPlayerName(name); }

Task<> UIChangeNameWindow::OnChangeNameButtonClick() {
    // Trimmed once, so both checks and the request see the same text.
    const std::string name = Trimmed(mMain->m_Inputbox->m_InputText->GetText());
    if (BackstageDataManager::Instance().GetData<WordFilterBackstageData>().IsNameHasBadWords(name))
        co_return RefuseName("LOC_USERINFO_MODIFY_NAME", "LOC_NAME_HAS_BAD_WORDS");
    if (!CheckNameValid(name)) co_return RefuseName("LOC_USERINFO_MODIFY_NAME", "LOC_USER_NAME_ERROR_TIPS");
    // The refusal is ignored in AskServer because the else branch shows its own message.
    if (co_await AskServer(Service<UserService>().SendRoleRenameReqMsg(name), OnRefusal::Ignore)) Hide();
    else RefuseName("LOC_TIPS_TITLE", "LOC_USER_NAME_ERROR_TIPS");
}

WINDOW(UIChangeNameWindow, .blurred = true)
