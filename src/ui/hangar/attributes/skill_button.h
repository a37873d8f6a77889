// A ship's skill as a button, and its tips.
#pragma once

#include <memory>
#include <vector>

namespace common {
class UI_Button_ShipInfo_SkillsItem;
}

class ShipItemData;
class ShipSkillData;

void ShowSkill(common::UI_Button_ShipInfo_SkillsItem& button, const ShipSkillData& skill);  // without its name
void ShowSkillTips(const std::shared_ptr<ShipSkillData>& skill);

// At most six that she uses or has, and then at most two auras.
std::vector<std::shared_ptr<ShipSkillData>> SkillsAsShown(const ShipItemData& ship);
