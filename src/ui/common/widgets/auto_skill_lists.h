// List entries for automatic skills in battle: when to use a skill, and on which target.
#pragma once

#include "ui/lobby/UI_Component_SkillInstructionList_Layout.h"
#include "ui/lobby/UI_Component_SkillTargetList_Layout.h"

namespace protocol {
class AutoBattleSkillInfo;
}

namespace lobby {

class UI_Component_SkillInstructionList : public UI_Component_SkillInstructionList_Layout {
public:
    void InitData(const protocol::AutoBattleSkillInfo& skill, Callback<void(int)> onChosen);
};

class UI_Component_SkillTargetList : public UI_Component_SkillTargetList_Layout {
public:
    void InitData(const protocol::AutoBattleSkillInfo& skill, Callback<void(int)> onChosen);
};

}  // namespace lobby
