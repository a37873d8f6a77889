/*
 * Collects a name, a tag and a language and asks the server to create a fleet from them. Init sets
 * up the input limits and the price once, while OnShow checks again whether the player can pay and
 * refills the languages. Success opens nothing here, because the surrounding window moves on when
 * the service reports that the player has joined a fleet.
 */
#include "ui/fleet/fleet_create_view.h"

#include "config/system_config.h"
#include "items/item_kinds.h"
#include "protocol/fleet/fleet_joining.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/fleet/fleet_language_select_window.h"
#include "ui/lobby/UI_Create_Page.h"

void UIFleetCreateView::Init() {
    UIView::Init();
    mMain->m_InputBox_FleetName->SetInputTipsLocId("LOC_FLEET_INPUT_NAME_TIPS");
    mMain->m_InputBox_FleetName->SetInputLengthLimit(SystemConfig::FleetNameMaxLength);
    mMain->m_InputBox_FleetTag->SetInputTipsLocId("LOC_FLEET_INPUT_TAG_TIPS");
    mMain->m_InputBox_FleetTag->SetInputLengthLimit(SystemConfig::FleetTagMaxLength);
    mMain->m_Button_Create->SetUniversalItem(std::make_shared<UniversalItemData>(
        SystemConfig::FleetCreateCostItemId, SystemConfig::FleetCreateCostItemCount));
    mMain->m_Button_Create->AddClickListener(Guard(this, [this](ui::EventContext&) { OnCreateFleetButtonClick(); }));
}

void UIFleetCreateView::OnShow() {
    UIView::OnShow();
    mMain->m_Button_Create->CheckUniversalItemEnough();
    FillLanguages(*mMain->m_list, -1);
}

// Requests a new fleet. The server sends a notification when the fleet exists.
Task<> UIFleetCreateView::OnCreateFleetButtonClick() {
    // The request is filled before the checks, so they test exactly the text that would be sent. A
    // failed check returns with the inputs untouched.
    protocol::FleetInfo fleet;
    fleet.set_name(mMain->m_InputBox_FleetName->m_InputText->GetText());
    fleet.set_tag(mMain->m_InputBox_FleetTag->m_InputText->GetText());
    fleet.mutable_setting()->set_lang(SelectedLanguage(*mMain->m_list));
    if (!FleetService::CheckFleetNameValid(fleet.name())) co_return Toast::ShowLocId("LOC_FLEET_NAME_TIPS");
    if (!FleetService::CheckFleetTagValid(fleet.tag())) co_return Toast::ShowLocId("LOC_FLEET_TAG_TIPS");

    // PassOn lets a refusal code reach the lines below, where a name that is already taken gets
    // its own toast.
    const auto answer = co_await AskServer(Service<FleetService>().SendCreateFleetReqMsg(fleet), OnRefusal::PassOn);
    if (!answer) co_return;
    if (answer->ret() == protocol::RcFleetNameAlready) co_return Toast::ShowLocId("LOC_FLEET_NAME_ALREADY");
    // Also reached with a success code, since nothing above returns for it.
    CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::CreateFleetAckMsg>(answer->ret(), "LOC_ERROR");
}
