/*
 * Fills the widgets that sum up a team: its power, and at most two auras of the ship in the first
 * slot. ShowAuras collects the auras and asks IsAuraAvailable whether each one it shows applies in
 * the battle mode. Nothing is remembered, so call these functions again when the slots or the mode
 * change.
 */
#include "ui/formation/team_summary.h"

#include "config/loc.h"
#include "framework/text/number_text.h"
#include "items/ship_item_data.h"
#include "items/ship_skill_data.h"
#include "services/service_manager.h"
#include "services/special_action/special_action_service.h"
#include "ui/lobby/UI_AuraList.h"
#include "ui/lobby/UI_TeamPower.h"

bool IsAuraAvailable(const ShipAuraSkillData& aura, int position, protocol::BattleModeType mode) {
    // The service is asked only in the special action mode; in the other modes the flag is false.
    const bool isLimitTimeAction = mode == protocol::BattleModeSpecialAction &&
                                   Service<SpecialActionService>().SubType() == SpecialActionSubType::LimitTime;
    return aura.IsAuraAvailable(position, mode, isLimitTimeAction);
}

void ShowPower(lobby::UI_TeamPower& label, uint32_t power) {
    label.m_title->SetText(Loc("LOC_RAID_TEAM_POWER", Utils::ToThousand(power)));
}

void ShowAuras(const FormationSlots& slots, protocol::BattleModeType mode, lobby::UI_AuraList& first,
               lobby::UI_AuraList& second) {
    using AuraLook = lobby::UI_AuraList::Page_c1;
    // Borrowed from the ship in slot 0, so the pointers must not outlive this call.
    std::vector<const ShipAuraSkillData*> auras;
    if (!slots.empty() && slots[0].Ship)
        for (const auto& skill : slots[0].Ship->Skills())
            if (const auto* aura = dynamic_cast<const ShipAuraSkillData*>(skill.get());
                aura && aura->IsUnlockedAuraSkill() && aura->AuraType() == 0)
                auras.push_back(aura);
    const auto show = [mode](lobby::UI_AuraList& widget, const ShipAuraSkillData& aura) {
        const bool applies = IsAuraAvailable(aura, 0, mode);
        widget.m_icon->SetUrl(aura.IconPath());
        widget.m_c1->SetSelectedPage(applies ? AuraLook::applies : AuraLook::unavailable);
        widget.m_Desc->SetText(applies ? aura.SkillDesc() : aura.SkillDesc() + " " + Loc("LOC_AURA_UNAVAILABLE"));
    };
    if (auras.empty()) first.m_c1->SetSelectedPage(AuraLook::none);
    else show(first, *auras[0]);
    // With no aura, the first widget shows its `none` page and the second is hidden. With three,
    // the third is not shown.
    second.SetVisible(auras.size() > 1);
    if (auras.size() > 1) show(second, *auras[1]);
}
