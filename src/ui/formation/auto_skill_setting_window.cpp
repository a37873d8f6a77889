/*
 * Shows one preset team, lets the player rename it, and edits the target and instruction stored
 * for a skill of a ship in one wave. SetOnShow supplies the presets and the index that Preset()
 * needs, so it must run before the handlers that use them. The selected ship, the selected wave
 * and a skill's id together pick an entry through EntryOf; RenderSkill displays that entry and
 * Choose writes to it. Edits go straight into the presets passed in, and the Use button also hands
 * them to SaveTeamPresets. At most one list of options is open, and mOpenOptions records which.
 */
#include "ui/formation/auto_skill_setting_window.h"

#include "base/trimmed.h"
#include "battle/skills/skill_target_selector.h"
#include "config/attribute_text.h"
#include "config/ship_info_raw.h"
#include "engine/ui/button.h"
#include "engine/ui/touches.h"
#include "framework/text/number_text.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_hints.h"
#include "services/service_manager.h"
#include "ui/common/skill_tips/common_ship_skill_tips_window.h"
#include "ui/formation/slot_card.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_AutoBattleSetting_Skill_Panel.h"
#include "ui/lobby/UI_Component_AutoSkill_Attribute.h"
#include "ui/lobby/UI_Component_AutoSkill_ShipItem.h"
#include "ui/lobby/UI_Component_AutoSkill_SkillItem.h"

using AutoSkillWindow = UIBattleTeamAutoSkillSettingWindow;

namespace {

void RenderPresetShip(lobby::UI_Component_AutoSkill_ShipItem& row, const std::shared_ptr<ShipItemData>& ship) {
    ShowSlotCard(*row.m_ship_slot, ship);
    row.m_ship_name->SetText(ship->ShipInfoRaw()->LocalizationName());
    row.m_ship_type->SetText(ship->ShipInfoRaw()->LocalizationTag());
}

}  // namespace

void AutoSkillWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_n1->m_Button_Close});
    mMain->m_ship_list->onItemClick.Add(this, [this] { SelectShip(mMain->m_ship_list->SelectedIndex()); });
    mMain->m_wave_btn_list->onItemClick.Add(this, &AutoSkillWindow::OnWaveClick);
    mMain->m_Button_Edit->onClick.Add(this, &AutoSkillWindow::OnEditClick);
    mMain->m_Inputbox->SetInputLengthLimit(24);
    mMain->m_Inputbox->m_InputText->onFocusLost.Add(this, &AutoSkillWindow::EndEditing);
    mMain->m_Inputbox->m_InputText->onSubmit.Add(this, &AutoSkillWindow::EndEditing);
    ui::Touches::Instance().onBegin.Add(this, [this](ui::EventContext& touch) {
        const bool isInOptions =
            mMain->m_TargetLoader->Contains(touch.position) || mMain->m_InstructionLoader->Contains(touch.position);
        // Touches on a button are left to its own click handler. If the touch closed the list
        // first, OnOptionClick would find nothing open and open the same list again instead of
        // closing it.
        if (mOpenOptions && !isInOptions && !ui::Button::Around(touch.initiator)) CloseOptions();
    });
    mMain->m_ButtonUse->onClick.Add(this, [this] {
        SaveTeamPresets(mCurrentTeamSettingSerialization);
        Hide();
    });
}

void AutoSkillWindow::SetOnShow(TeamPresets presets, int index) {
    mCurrentTeamSettingSerialization = std::move(presets);
    mTeamIndex = index;
    // Positions in mTeamShips match the rows of the ship list, not the ships of the preset. If the
    // second of three ships is no longer owned, row 1 is the preset's third ship.
    mTeamShips.clear();
    for (const protocol::ShipInfo& listed : Preset().ships())
        if (auto ship = Service<ShipBagService>().GetShip(listed.id())) mTeamShips.push_back(ship);
    mMain->m_Inputbox->m_InputText->SetText(NameOfPreset(Preset(), index));
    mMain->m_team_name->SetText(NameOfPreset(Preset(), index));
    mMain->m_power_text->SetText(PowerTextOfPreset(Preset()));
    mMain->m_ship_list->Fill<lobby::UI_Component_AutoSkill_ShipItem>(mTeamShips, RenderPresetShip);
    mMain->m_HasShips->SetSelectedIndex(!mTeamShips.empty());
    // SelectShip reads mTeamShips with at(), which throws for a missing index, so an empty team
    // must not reach it.
    if (!mTeamShips.empty()) SelectShip(0);
}

void AutoSkillWindow::Hide() {
    // The callback and the name are copied before the base class hides the window, so the final
    // call doesn't depend on the window's state after that. Without presets the name is empty.
    const auto tell = OnNameChanged;
    const std::string name = mCurrentTeamSettingSerialization ? Preset().name() : "";
    UIWindow::Hide();
    tell(name);
}

void AutoSkillWindow::OnClickDeviceBackButton() {
    if (mOpenOptions) CloseOptions();
    else UIWindow::OnClickDeviceBackButton();
}

// --- Name

void AutoSkillWindow::OnEditClick() {
    // The edit button works as a toggle: on any page but 0 a click ends the editing and keeps what
    // was typed.
    if (mMain->m_c3->SelectedIndex() != 0) return EndEditing();
    mMain->m_c3->SetSelectedPage(Layout::Page_c3::editing);
}

void AutoSkillWindow::EndEditing() {
    const std::string typed = mMain->m_Inputbox->m_InputText->GetText();
    // Blank input, such as three spaces, leaves the old name in both the label and the preset.
    if (!Trimmed(typed).empty()) {
        mMain->m_team_name->SetText(Trimmed(typed));
        Preset().set_name(typed);
    }
    mMain->m_c3->SetSelectedPage(Layout::Page_c3::named);
}

// --- Ship

void AutoSkillWindow::SelectShip(int index) {
    // The ship and the wave must be set before the skill list is filled, because RenderSkill finds
    // its entry through both.
    mSelectedShipItemData = mTeamShips.at(index);
    mMain->m_ship_list->SetSelectedIndex(index);
    ShowAttributes();
    mMain->m_wave_btn_list->SetSelectedIndex(0);
    CloseOptions();
    const auto& skills = mSelectedShipItemData->Skills();
    // Takes the skills up to the first one that isn't active, so the order matters: active,
    // active, passive, active gives two rows.
    const auto end = std::ranges::find_if(skills, [](const auto& skill) { return !IsActiveSkill(*skill); });
    mMain->m_skill_list->Fill<lobby::UI_Component_AutoSkill_SkillItem>(std::vector(skills.begin(), end),
                                                                       Guard(this, &AutoSkillWindow::RenderSkill));
}

void AutoSkillWindow::ShowAttributes() {
    using enum EnumShipInfoAttr;
    mMain->m_List_Attributes->RemoveChildrenToPool();
    for (const EnumShipInfoAttr attribute : {HP, ATTACK, DEFENSE, SPEED, CRIT, CRIT_DMG, ACC_DEBUFF, EVA_DEBUFF}) {
        const float total = GetPlayerShipTotalAttributeValue(*mSelectedShipItemData, attribute);
        auto& row =
            dynamic_cast<lobby::UI_Component_AutoSkill_Attribute&>(*mMain->m_List_Attributes->AddItemFromPool());
        row.m_Name->SetText(HotfixUtils::GetAttrLocName(attribute));
        // The comparison relies on the order of the enum: attributes up to SPEED are cut to whole
        // numbers, so 1234.9 is formatted from 1234, and later ones go through GetAttrValueText.
        row.m_Value->SetText(attribute <= SPEED ? Utils::ToThousand(static_cast<int>(total))
                                                : HotfixUtils::GetAttrValueText(total, 1, true));
    }
}

// --- Skills of the ship

void AutoSkillWindow::OnWaveClick() {
    // An open list belongs to an entry of the previous wave, so it is closed before the rows look
    // up their entries again.
    CloseOptions();
    mMain->m_skill_list->Refresh();
}

// The result points into the preset itself, so writing through it changes the preset. The selected
// wave must exist in the preset, as its index isn't checked here.
protocol::AutoBattleSkillInfo* AutoSkillWindow::EntryOf(int skillId) const {
    for (auto& entry : *Preset().mutable_wave_infos(mMain->m_wave_btn_list->SelectedIndex())->mutable_skills())
        if (entry.ship_id() == mSelectedShipItemData->Id() && static_cast<int>(entry.skill_id()) == skillId)
            return &entry;
    return nullptr;
}

void AutoSkillWindow::RenderSkill(lobby::UI_Component_AutoSkill_SkillItem& row,
                                  const std::shared_ptr<ShipSkillData>& skill) {
    const int id = skill->SkillRawData()->id;
    const protocol::AutoBattleSkillInfo* entry = EntryOf(id);
    row.m_skill_name->SetText(skill->SkillName());
    row.m_ShipSkill_Icon->SetUrl(skill->IconPath());
    row.m_ShipSkill_Icon->onClick.Add(this, [skill] {
        UIWindowManager::Instance().ShowWindow<UICommonShipSkillTipsWindow>(
            Unguarded([skill](UICommonShipSkillTipsWindow* tips) {
                tips->SetLayerOrder(UILayerOrder::POP);  // in front of this window
                tips->SetSkill(*skill, false, false);
            }));
    });
    const skill_info_raw& skillRow = *skill->SkillRawData();
    row.m_Btn_Target->SetVisible(SkillTargetSelector::IsChosen(TargetType(skillRow.skill_target)));
    // A skill without an entry shows option 0 on both buttons, and a click on them opens nothing
    // because OnOptionClick needs an entry.
    row.m_Btn_Target->m_Target->SetSelectedIndex(entry ? static_cast<int>(entry->target_type()) : 0);
    row.m_Btn_Instruction->m_instruction->SetSelectedIndex(entry ? static_cast<int>(entry->instruction_type()) : 0);
    row.m_Btn_Target->onClick.Add(this, [this, id, &row] { OnOptionClick(Option::Target, id, *row.m_Btn_Target); });
    row.m_Btn_Instruction->onClick.Add(
        this, [this, id, &row] { OnOptionClick(Option::Instruction, id, *row.m_Btn_Instruction); });
}

void AutoSkillWindow::OnOptionClick(Option option, int skillId, const ui::Object& button) {
    // Must be read before CloseOptions clears mOpenOptions. A second click on the same button thus
    // only closes the list, while a click on the other button of that skill closes one list and
    // opens the other.
    const bool wasOpen = mOpenOptions == std::pair(option, skillId);
    CloseOptions();
    const protocol::AutoBattleSkillInfo* entry = EntryOf(skillId);
    if (wasOpen || !entry) return;
    mOpenOptions = {option, skillId};
    const auto choose = Guard(this, [this, option, skillId](int choice) { Choose(option, skillId, choice); });
    ui::Object* panel = mMain->m_TargetLoader;
    if (option == Option::Target) {
        mMain->m_TargetLoader->InitData(*entry, choose);
        mMain->m_c1->SetSelectedPage(Layout::Page_c1::open);
    } else {
        panel = mMain->m_InstructionLoader;
        mMain->m_InstructionLoader->InitData(*entry, choose);
        mMain->m_c2->SetSelectedPage(Layout::Page_c2::open);
    }
    // The point below the button's top left corner, at its full height, is converted through stage
    // coordinates, because the button sits inside a row and the panel is placed in the window's
    // own coordinates.
    panel->SetPosition(mComponent->StageToLocal(button.LocalToStage(Vector2{0, button.Height()})));
}

// EntryOf is used without a null check because OnOptionClick opens a list only for an existing
// entry, and changing the ship or the wave closes it.
void AutoSkillWindow::Choose(Option option, int skillId, int choice) {
    if (option == Option::Target) EntryOf(skillId)->set_target_type(choice);
    else EntryOf(skillId)->set_instruction_type(choice);
    CloseOptions();
    // Draws the rows again, since the buttons take their option from the entry only in
    // RenderSkill.
    mMain->m_skill_list->Refresh();
}

// Resets both pages without asking which list is open, so it can also be called when none is.
void AutoSkillWindow::CloseOptions() {
    mOpenOptions.reset();
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::closed);
    mMain->m_c2->SetSelectedPage(Layout::Page_c2::closed);
}

WINDOW(UIBattleTeamAutoSkillSettingWindow, .layer = UILayerOrder::POP)
