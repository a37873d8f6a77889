// Includes all classes of a running battle, and defines short names for frequent calls. Only for .cpp files.
#pragma once

#include "battle/rules/batch.h"
#include "battle/rules/battle_manager.h"
#include "battle/rules/battle_math.h"
#include "battle/rules/lists.h"
#include "battle/rules/ship_group.h"
#include "battle/rules/ship_object.h"
#include "config/system_config.h"

using Attr = EnumShipInfoAttr;
using Timing = PassiveTriggerTiming;

inline constexpr float kTiny = 0.0001f;  // smaller ratios and changes are treated as zero

inline constexpr auto kGoodHint = BattleInfoTextColorType::SkillHint_Possitive;
inline constexpr auto kBadHint = BattleInfoTextColorType::SkillHint_Negative;
inline constexpr auto kNeutralHint = BattleInfoTextColorType::SkillHint_Neutral;

inline BattleManager& Battle() { return *BattleManager::sInstance; }
inline BattleEventController& Hub() { return Battle().EventController(); }
inline BattleGamePlayController& GamePlay() { return Battle().GamePlayController(); }
inline BattleRoundPointsController& Rounds() { return Battle().LevelController().RoundController(); }
inline BattleStage& Stage() { return Battle().Stage(); }

inline bool IsAlive(const ShipObject* ship) { return ship->IsAlive(); }
inline bool IsDead(const ShipObject* ship) { return !ship->IsAlive(); }
inline Ships Living(const Ships& ships) { return Where(ships, IsAlive); }
inline Ships Without(Ships ships, const ShipObject* ship) {
    std::erase(ships, ship);
    return ships;
}

// Triggers the passive skills of all living ships, but not of ships that these skills summon.
inline void TriggerOnAll(const Ships& ships, Timing timing, const PassiveMoment& moment = {}, Batch* batch = nullptr) {
    for (size_t i = 0, count = ships.size(); i < count && i < ships.size(); ++i)
        ships[i]->Trigger(timing, moment, batch);
}
