#pragma once

#include <memory>
#include <vector>

namespace common {
class UI_Button_ShipInfo_SkillsItem;
}

class ShipItemData;
class ShipSkillData;

void ShowSkill(common::UI_Button_ShipInfo_SkillsItem& button, const ShipSkillData& skill);
void ShowSkillTips(const std::shared_ptr<ShipSkillData>& skill);

// Returns up to six skills, then up to two auras.
std::vector<std::shared_ptr<ShipSkillData>> SkillsAsShown(const ShipItemData& ship);
