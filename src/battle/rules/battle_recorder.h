// Hooks for recording a battle. They do nothing in this game.
#pragma once

#include <string_view>

#include "base/log.h"
#include "battle/rules/battle_types.h"

namespace BattleLogUtil {

inline constexpr bool IsLogEnabled = false, IsStatLogEnabled = false, IsMiscLogEnabled = false;

inline void ShowLog(std::string_view text) {
    if (IsLogEnabled) LogInfo("[Battle]{}", text);
}
inline void ShowStatLog(std::string_view text) {
    if (IsStatLogEnabled) LogInfo("[Stat]{}", text);
}
inline void ShowMiscLog(std::string_view text) {
    if (IsMiscLogEnabled) LogInfo("[M]{}", text);
}

}  // namespace BattleLogUtil

namespace BattleRecorder {

inline void BattleStart(std::string_view /*battleName*/, bool /*isPvp*/) {}
inline void RoundBegin() {}
inline void OnChooseActor() {}
inline void Skill(const BattleSkillData*) {}
inline void UseSkill(const SkillActionResult*) {}
inline void Buff(const BattleBuff*) {}
inline void TurnEnd() {}
inline void BattleEnd(bool /*isPlayerVictory*/, bool /*isPlayerSurrendered*/, bool /*isTimeout*/) {}
inline void UploadBattleRecorde() {}

inline void DamageText(const DamageInfo*, const ShipObject* /*damageSource*/) {}
inline void Hint(std::string_view /*hintText*/) {}
inline void BuffFailed(std::string_view /*text*/) {}

}  // namespace BattleRecorder
