/*
 * Shows the options of an automatic skill, with the current one marked. Positions in the list are
 * the numbers of the protocol's enum, so the order of the items has to follow that enum.
 */
#include "ui/common/widgets/auto_skill_lists.h"

#include "engine/ui/controller.h"
#include "engine/ui/list.h"
#include "protocol/battle/battle_settings.pb.h"

namespace lobby {

namespace {

// Sets the first controller of the chosen item to 1 and of the others to 0, so the items must be
// components with a controller. A number outside the list marks none.
void Mark(const ui::List& options, int chosen) {
    for (int i = 0; i < options.ChildCount(); ++i)
        dynamic_cast<ui::Component*>(options.GetChildAt(i))->GetControllerAt(0)->SetSelectedIndex(i == chosen);
}

void ShowOptions(ui::List& options, int chosen, const Callback<void(int)>& onChosen) {
    Mark(options, chosen);
    for (int i = 0; i < options.ChildCount(); ++i)
        options.GetChildAt(i)->onClick.Set(&options, [&options, i, onChosen] {
            // The mark moves before the owner is told.
            Mark(options, i);
            onChosen(i);
        });
}

}  // namespace

void UI_Component_SkillInstructionList::InitData(const protocol::AutoBattleSkillInfo& skill,
                                                 Callback<void(int)> onChosen) {
    ShowOptions(*m_List, static_cast<int>(skill.instruction_type()), onChosen);
}

void UI_Component_SkillTargetList::InitData(const protocol::AutoBattleSkillInfo& skill, Callback<void(int)> onChosen) {
    ShowOptions(*m_List, static_cast<int>(skill.target_type()), onChosen);
}

}  // namespace lobby
