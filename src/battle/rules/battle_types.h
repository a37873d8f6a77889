// Forward declarations for the battle. Ships, skills and buffs live until the battle ends or is restarted, so plain
// pointers to them are safe until then.
#pragma once

#include <memory>
#include <vector>

class Batch;
class BattleBuff;
class BattleBuffManager;
class BattlePassiveSkillData;
class BattleShipData;
class BattleSkillData;
class BattleSkillManager;
class ShipGroup;
class ShipObject;
class ShipSkillComponent;
class SkillActionBase;
struct AttackResultPerTarget;
struct DamageInfo;
struct SkillActionResult;

using Ships = std::vector<ShipObject*>;
using Buffs = std::vector<BattleBuff*>;
using SharedResult = std::shared_ptr<SkillActionResult>;

// Copies a list for a loop whose body may change the original.
template <class T>
std::vector<T> CopyOf(const std::vector<T>& list) {
    return list;
}
