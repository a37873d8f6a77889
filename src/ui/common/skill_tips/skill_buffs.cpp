/*
 * Follows skill component ids to their actions and from there to the buffs those actions add, and
 * returns each buff row once, in the order first met. An id without a row is skipped at any of the
 * three lookups.
 */
#include "ui/common/skill_tips/skill_buffs.h"

#include <algorithm>

#include "base/text.h"
#include "config/buff_info_raw.h"
#include "config/skill_action_raw.h"
#include "config/skill_component_raw.h"

namespace {

constexpr int kAddBuff = 2, kAddRandomBuff = 55;  // values of skill_action's type

// Reads one id from int_param1 for kAddBuff, or the comma-separated list in string_param for
// kAddRandomBuff. Other types give an empty list, so the caller's loop does nothing.
std::vector<int> BuffIds(const skill_action_raw& action) {
    if (action.type == kAddBuff) return {action.int_param1};
    std::vector<int> ids;
    if (action.type == kAddRandomBuff)
        for (const std::string_view id : Split(action.string_param, ',')) ids.push_back(ToInt(id).value_or(0));
    return ids;
}

}  // namespace

std::vector<const buff_info_raw*> BuffsOfSkillParts(const std::vector<int32_t>& components) {
    std::vector<const buff_info_raw*> buffs;
    for (int componentId : components) {
        const skill_component_raw* component = skill_component_raw::GetData(componentId);
        if (!component) continue;
        for (int actionId : component->skill_action) {
            const skill_action_raw* action = skill_action_raw::GetData(actionId);
            if (!action) continue;
            for (int buffId : BuffIds(*action)) {
                const buff_info_raw* buff = buff_info_raw::GetData(buffId);
                // Rows are compared by address, so two actions that name the same buff add it
                // once.
                if (buff && std::ranges::count(buffs, buff) == 0) buffs.push_back(buff);
            }
        }
    }
    return buffs;
}
