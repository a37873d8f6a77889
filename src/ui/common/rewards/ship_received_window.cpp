/*
 * Fills the window over a newly received ship and ties the stage's surroundings to it: showing it
 * switches the shadows to the exhibition scenario, hiding it unloads the current additive scene
 * and switches them to the lobby's. OnShow does not load that scene; the owner does so through
 * LoadScene. For each ship, SetShip resets the page, fills the card and stores the callback for
 * the skip button, and SetSelectedPage then turns to a page and plays its transition.
 */
#include "ui/common/rewards/ship_received_window.h"

#include "config/l_ship_desc_raw.h"
#include "config/loc.h"
#include "config/ship_desc_raw.h"
#include "config/ship_info_raw.h"
#include "framework/quality/quality_setting_interface.h"
#include "items/ship_item_data.h"
#include "scenes/additive_scene_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_ShipDesc_Weapon.h"
#include "ui/lobby/UI_ShipReceived_Main.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

void ShowWeaponOfNewShip(lobby::UI_ShipDesc_Weapon& row, const ShipWeaponDesc& weapon) {
    using Page = lobby::UI_ShipDesc_Weapon::Page_c1;
    row.m_Name->SetText(Loc<l_ship_desc_raw>(weapon.Weapon));
    row.m_Amount->SetText(std::to_string(weapon.WeaponAmount));
    row.m_Num->SetText(std::to_string(weapon.WeaponNum));
    // A weapon with WeaponNum 0 takes the page mounts_only, one with WeaponNum 2 the page barrels.
    row.m_c1->SetSelectedPage(weapon.WeaponNum < 1 ? Page::mounts_only : Page::barrels);
}

}  // namespace

void UIShipReceivedWindow::Init() {
    UIWindow::Init();
    DeviceBackButtonEnabled = false;  // the Back button would close the window, but not end the presentation
    mMain->m_Button_Skip->onClick.Add(this, &UIShipReceivedWindow::OnSkipButtonClick);
}

void UIShipReceivedWindow::OnShow() {
    UIWindow::OnShow();
    // Checked at each show and not once in Init, because the gacha tutorial may run during one
    // show and be over by the next.
    mMain->m_Button_Skip->SetVisible(!TutorialManager::Instance().IsPlayingTutorial(protocol::TutorialGacha));
    QualitySettingInterface::SwitchShadowScenario(ShadowQualityScenario::ShipExhibition);
}

void UIShipReceivedWindow::OnHide() {
    UIWindow::OnHide();
    AdditiveSceneManager::Instance().UnloadCurrentScene(true, true);
    QualitySettingInterface::SwitchShadowScenario(ShadowQualityScenario::Lobby);
}

void UIShipReceivedWindow::LoadScene() { AdditiveSceneManager::Instance().LoadScene("ShowShip", true); }

void UIShipReceivedWindow::SetShip(const ShipItemData& ship, Callback<void()> skipAllAnimation) {
    // Leaves the previous ship's page before the card changes; a later SetSelectedPage chooses the
    // page for this ship.
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::None);
    mShipAllAnimation = std::move(skipAllAnimation);

    lobby::UI_ShipDesc& card = *mMain->m_ShipDesc;
    // A ship must have its ship_info_raw row, while the ship_desc_raw row below is optional.
    const ship_info_raw& row = *ship.ShipInfoRaw();
    card.m_ShipNation->SetUrl(row.ShipNationIconPath());
    card.m_ShipName->SetText(row.LocalizationName());
    card.m_ShipColorIcon->SetUrl(row.ShipColorIconPath());
    card.m_ShipType->SetUrl(row.ShipTypeIconPath());
    card.m_Desc->SetText(row.LocalizationDesc());
    card.m_ShipStars->SetItemCount(ship.Rarity());

    // Without a description, clear the previous ship's texts.
    const ship_desc_raw* desc = ship_desc_raw::GetDataByShipCfgId(row.id);
    card.m_Length_Num->SetText(desc ? fmt::format("{}", desc->length) : "");
    card.m_Displacement_Num->SetText(desc ? fmt::format("{}", desc->displacement) : "");
    // An empty vector leaves no weapon rows of the previous ship in the list.
    card.m_WeaponList->Fill<lobby::UI_ShipDesc_Weapon>(desc ? desc->GetWeaponDescList() : std::vector<ShipWeaponDesc>(),
                                                       ShowWeaponOfNewShip);
}

// The page is read back from the controller, so a transition plays only if its page is really the
// selected one. The names are plain strings that must match the layout's pages letter for letter.
void UIShipReceivedWindow::SetSelectedPage(const std::string& name) {
    ui::Controller& pages = *mMain->m_c1;
    pages.SetSelectedPage(name);
    if (pages.SelectedPage() == "ShowDesc") mMain->m_ShowDescTelescope->Play();
    if (pages.SelectedPage() == "Begain") mMain->m_BegainOpenGate->Play();
}

// Tells whether the layout has a page of this name, not whether that page is selected now.
bool UIShipReceivedWindow::IsExistSelectedPage(const std::string& name) const {
    const ui::Controller& pages = *mMain->m_c1;
    return pages.PageIndex(name) >= 0;
}

void UIShipReceivedWindow::OnSkipButtonClick(ui::EventContext& context) {
    context.StopPropagation();  // otherwise ShipPresentation::OnTap would handle this tap too
    // Hiding starts before the callback, which is called without a check, so SetShip must have
    // supplied one by then.
    TransitionHide();
    mShipAllAnimation();
}

WINDOW(UIShipReceivedWindow, .layer = UILayerOrder::RECEIVED_SHIP_INFO)
