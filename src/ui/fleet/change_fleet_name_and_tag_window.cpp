/*
 * Runs one dialog for two edits, the fleet's name or its tag. SetFleetInfo chooses the mode,
 * stores the current text and puts the matching price on the button, so it must run before the
 * player confirms. Confirming trims and checks the text, sends a request if it differs from the
 * current one, then hands it to OnConfirm and closes the window.
 */
#include "ui/fleet/change_fleet_name_and_tag_window.h"

#include "base/trimmed.h"
#include "config/system_config.h"
#include "items/item_kinds.h"
#include "protocol/fleet/fleet_settings.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/word_filter_backstage_data.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Change_FleetName_Transition.h"

void UIChangeFleetNameAndTagWindow::Init() {
    UIWindow::Init();
    lobby::UI_Change_FleetName& panel = *mMain->m_Change_FleetName;
    HideOnClick({panel.m_Bg_Panel->m_Button_Close});
    panel.m_ButtonConfirm->AddClickListener(Guard(this, [this](ui::EventContext&) { OnConfirmButtonClick(); }));
}

void UIChangeFleetNameAndTagWindow::SetFleetInfo(const protocol::FleetInfo& fleet, bool changeName) {
    using Panel = lobby::UI_Change_FleetName;
    Panel& panel = *mMain->m_Change_FleetName;
    mIsChangeName = changeName;
    mCurrent = changeName ? fleet.name() : fleet.tag();
    panel.m_c1->SetSelectedPage(changeName ? Panel::Page_c1::name : Panel::Page_c1::tag);
    panel.m_Inputbox->m_InputText->SetText(mCurrent);
    panel.m_Inputbox->SetInputLengthLimit(changeName ? SystemConfig::FleetNameMaxLength
                                                     : SystemConfig::FleetTagMaxLength);
    // Name and tag each have their own cost item and count, so the button is set up again whenever
    // the mode is chosen.
    panel.m_ButtonConfirm->SetUniversalItem(std::make_shared<UniversalItemData>(
        changeName ? SystemConfig::FleetChangeNameCostItemId : SystemConfig::FleetChangeTagCostItemId,
        changeName ? SystemConfig::FleetChangeNameCostItemCount : SystemConfig::FleetChangeTagCostItemCount));
    panel.m_ButtonConfirm->CheckUniversalItemEnough();
}

// A failed check shows a toast and leaves the window open, so the player can correct the text. The
// bad-word check covers both modes and comes before the length and format tips.
Task<> UIChangeFleetNameAndTagWindow::OnConfirmButtonClick() {
    const std::string text = Trimmed(mMain->m_Change_FleetName->m_Inputbox->m_InputText->GetText());
    if (BackstageDataManager::Instance().GetData<WordFilterBackstageData>().IsNameHasBadWords(text))
        co_return Toast::ShowLocId("LOC_NAME_HAS_BAD_WORDS");
    if (mIsChangeName && !FleetService::CheckFleetNameValid(text)) co_return Toast::ShowLocId("LOC_FLEET_NAME_TIPS");
    if (!mIsChangeName && !FleetService::CheckFleetTagValid(text)) co_return Toast::ShowLocId("LOC_FLEET_TAG_TIPS");
    // Unchanged text skips the request but still reaches OnConfirm and closes the window. If a
    // changed text gets no answer, the window stays open and OnConfirm is not called.
    if (text != mCurrent && !co_await Change(text)) co_return;
    OnConfirm(text);
    Hide();
}

// Takes the text by value, so the coroutine owns it while it waits.
Task<bool> UIChangeFleetNameAndTagWindow::Change(std::string text) {
    auto& fleets = Service<FleetService>();
    if (mIsChangeName) co_return (co_await AskServer(fleets.SendChangeFleetNameReqMsg(text))).has_value();
    co_return (co_await AskServer(fleets.SendChangeFleetTagReqMsg(text))).has_value();
}

WINDOW(UIChangeFleetNameAndTagWindow, .layer = UILayerOrder::POP, .blurred = true)
