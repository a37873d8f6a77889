/*
 * Fills a pop-up list with the unlocked auras of a team that pass IsAuraAvailable, one row per
 * aura, and switches to another page if there are none. InitAuraList builds the rows; a click
 * outside them closes the window.
 */
#include "ui/formation/aura_list_window.h"

#include "config/l_ship_skills_raw.h"
#include "config/loc.h"
#include "items/ship_item_data.h"
#include "ui/formation/team_summary.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_AuraInfo_Panel.h"
#include "ui/lobby/UI_Aura_Info.h"

void UIAuraListToastWindow::InitAuraList(const FormationSlots& slots, protocol::BattleModeType mode) {
    ui::List& list = *mMain->m_list;
    // Rows come from a pool, so the old ones go back first; otherwise a second call would add to
    // them.
    list.RemoveChildrenToPool();
    for (int position = 0; position < std::ssize(slots); ++position) {
        if (!slots[position].Ship) continue;
        for (const auto& skill : slots[position].Ship->Skills()) {
            const auto* aura = dynamic_cast<const ShipAuraSkillData*>(skill.get());
            // The cast gives null for other kinds of skill, so that test must come first.
            if (!aura || !aura->IsUnlockedAuraSkill() || !IsAuraAvailable(*aura, position, mode)) continue;
            auto& row = dynamic_cast<lobby::UI_Aura_Info&>(*list.AddItemFromPool());
            row.m_icon->SetUrl(aura->IconPath());
            row.m_AuraTypeName->SetText(Loc<l_ship_skills_raw>(fmt::format("LOC_AURA_TYPE_{}", aura->AuraType())));
            row.m_ShipName->SetText(slots[position].Ship->LocalizationName());
            row.m_AuraDesc->SetText(aura->SkillDesc());
        }
    }
    mMain->m_c1->SetSelectedPage(list.ItemCount() > 0 ? Layout::Page_c1::some : Layout::Page_c1::none);
}

void UIAuraListToastWindow::OnBlankClicked(ui::EventContext& context) {
    // An empty list closes on a click anywhere.
    if (mMain->m_list->ItemCount() == 0 || !mMain->m_list->Contains(context.position)) Hide();
}

WINDOW(UIAuraListToastWindow, .layer = UILayerOrder::POP)
