// A drill for looking at weapons and effects, while the battle waits for the player:
//
//     wait for the player's turn
//     drill skill 10301                  whoever has it uses it out of turn, and does next to no damage
//     wait for the effect ShellHit       until one of that name is in the scene; then "quickly shot"
//     watch for 0.4                      in fine frames
//     wait for the end of the drill
#include "battle/battle.h"
#include "battle/presentation/game_pool_manager.h"
#include "battle/skills/skill_use.h"
#include "client/script/command.h"
#include "client/script/waiting.h"
#include "engine/scene/scenes.h"

namespace {

constexpr double kGlance = 1 / 30.0;

struct Drill : Singleton<Drill> {
    Batch skills;
};

void DrillSkill(int skillId) {
    for (ShipObject* ship :
         Living(Need(BattleManager::sInstance, "battle").GamePlayController().AllShipsOnBattleField()))
        for (BattleSkillData* skill : ship->SkillManager().BattleSkills()) {
            if (skill->Id() != skillId) continue;
            const Ships targets = ship->SkillManager().FindPossibleTargets(*skill, true);
            if (targets.empty()) throw std::runtime_error("that skill has no target");
            return skill->UseSkill({.selectedTarget = targets[0], .skillDamageModifier = 0.01f},
                                   Unguarded([ended = Drill::Instance().skills.Join()](SharedResult) { ended(); }));
        }
    throw std::runtime_error("no ship has that skill");
}

bool IsShownBelow(const std::vector<std::unique_ptr<SceneObject>>& objects, const std::string& name) {
    return std::ranges::any_of(objects, [&](const auto& object) {
        return object->IsActiveSelf() && (object->Name() == name || IsShownBelow(object->Children(), name));
    });
}

bool IsEffectShown(const std::string& name) {
    return std::ranges::any_of(Scenes::Instance().All(),
                               [&](auto& scene) { return IsShownBelow(scene->Roots(), name); });
}

bool IsPlayerToChoose() {
    const ShipObject* actor = BattleManager::sInstance ? GamePlay().CurrentActingShip() : nullptr;
    return actor && actor->IsPlayerSide() && actor->SkillManager().CurrentSelectedSkill();
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.Add("wait for the player's turn",
                 [](const Arguments&) { WaitUntil(IsPlayerToChoose, "he is not asked", 120); });
    commands.AddSetting("drill skill ID", [](const Arguments& say) { DrillSkill(say.Whole(0)); });
    commands.AddSetting("wait for the effect NAME", [](const Arguments& say) {
        for (double waited = 0; !IsEffectShown(say[0]); waited += kGlance) {
            if (waited > kUsualPatience) throw std::runtime_error("it is not shown");
            StepFrames(kGlance);
        }
    });
    commands.AddSetting("watch for SECONDS", [](const Arguments& say) { StepFrames(say.Number(0)); });
    commands.Add("wait for the end of the drill", [](const Arguments&) {
        WaitUntil([] { return !Drill::Instance().skills.IsRunning(); }, "the skill does not end");
    });
}
