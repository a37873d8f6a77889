/*
 * Two pop-up messages about accessories, each of which receives its item through SetData. The
 * first explains why an accessory can't be put on, and its caller also picks the reason with
 * SetSlotLocked or SetNationWrong. The second shows the slot of a random accessory. A click on the
 * background, the close button or OK hides them.
 */
#include "ui/crews/accessory_tips_windows.h"

#include "config/crew_generation_raw.h"
#include "config/crews_info_raw.h"
#include "config/loc.h"
#include "items/crew_item_data.h"
#include "items/item_kinds.h"
#include "ui/common/UI_AccessoryBoxTips_Main_Transition.h"
#include "ui/crews/crew_texts.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_AccessoryEquipTips_Main_Transition.h"

void UIAccessoryEquipTipsWindow::Init() {
    UIWindow::Init();
    const auto& card = *mMain->m_AccessoryEquipTips_Main;
    HideOnClick({mMain->m_Bg, card.m_Bg->m_Button_Close, card.m_Button_Ok});
}

void UIAccessoryEquipTipsWindow::SetData(std::any data) {
    // The any must hold exactly this type of pointer. For another one, even to a derived class,
    // any_cast throws.
    const auto accessory = std::any_cast<std::shared_ptr<CrewItemData>>(data);
    const auto& card = *mMain->m_AccessoryEquipTips_Main;
    const std::string nation = CrewNationName(accessory->CrewsInfoRaw()->nation);
    card.m_Rarity->SetRarity(accessory->Rarity());
    // The slot number is the page index, so the pages have to follow the order of the slots.
    card.m_c2->SetSelectedIndex(accessory->CrewsInfoRaw()->slot);
    card.m_NationName->SetText(nation);
    card.m_SlotName->SetText(accessory->LocalizationName());
    card.m_CrewItem->SetCommonItemData(accessory);
    card.m_CrewItem->SetCommonItemTipsType(CommonItemTipsType::None);
    // Filled in whatever the reason is, because SetNationWrong only switches the page.
    card.m_NationTips->SetText(Loc("LOC_ACCESSORY_NATION_WRONG_TIPS", nation, accessory->LocalizationName()));
}

// SetData doesn't touch this page, so the two can be called in either order.
void UIAccessoryEquipTipsWindow::SetSlotLocked() {
    mMain->m_AccessoryEquipTips_Main->m_c1->SetSelectedPage(lobby::UI_AccessoryEquipTips_Main::Page_c1::locked);
}

void UIAccessoryEquipTipsWindow::SetNationWrong() {
    mMain->m_AccessoryEquipTips_Main->m_c1->SetSelectedPage(lobby::UI_AccessoryEquipTips_Main::Page_c1::wrong_nation);
}

void UIAccessoryBoxTipsWindow::Init() {
    UIWindow::Init();
    const auto& card = *mMain->m_AccessoryBoxTips_Main;
    HideOnClick({mMain->m_Bg, card.m_Bg->m_Button_Close, card.m_Button_Ok});
}

void UIAccessoryBoxTipsWindow::SetData(std::any data) {
    const auto box = std::any_cast<std::shared_ptr<GenerationCrewItemData>>(data);
    const auto& slots = Need(box->CrewGenerationRaw(), "the rule of a random accessory").slot;
    // Only the first slot counts: {3, 5} shows page 3. A rule without slots shows page 0.
    mMain->m_AccessoryBoxTips_Main->m_c1->SetSelectedIndex(slots.empty() ? 0 : slots.front());
}

WINDOW(UIAccessoryEquipTipsWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UIAccessoryBoxTipsWindow, .layer = UILayerOrder::POP, .blurred = true)
