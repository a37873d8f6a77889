// Commands for inspecting weapons and effects:
//
//     wait for the player's turn
//     try out skill 10301                its ship uses it out of turn, with almost no damage
//     lose a plane in skill 20301        repeats the skill until a plane is shot down
//     wait for the effect ShellHit       until the scene contains it; then "quickly shot" shows it
//     watch for 0.4                      seconds, in short frames
//     wait for the end of the skill
#include "battle/battle.h"
#include "battle/presentation/game_pool_manager.h"
#include "battle/skills/skill_use.h"
#include "battle/weapons/air_plane_instance_controller.h"
#include "client/script/command.h"
#include "client/script/waiting.h"
#include "engine/scene/scenes.h"

namespace {

// Length of the frames in which WatchUntil looks; longer frames could step over an effect that
// exists only briefly.
constexpr double kGlance = 1 / 30.0;

// Outlives the command that starts a skill, so that later commands can ask whether the skill still
// runs.
struct TryOut : Singleton<TryOut> {
    Batch skills;
};

// Uses the skill of the first living ship that has it. The end is reported only through the batch
// in TryOut, so callers ask IsRunning there.
void TryOutSkill(int skillId) {
    for (ShipObject* ship :
         Living(Need(BattleManager::sInstance, "battle").GamePlayController().AllShipsOnBattleField()))
        for (BattleSkillData* skill : ship->SkillManager().BattleSkills()) {
            if (skill->Id() != skillId) continue;
            const Ships targets = ship->SkillManager().FindPossibleTargets(*skill, true);
            if (targets.empty()) throw std::runtime_error("that skill has no target");
            // Join runs while the arguments are built, before UseSkill starts, so the batch has
            // counted the skill even if it ends at once.
            return skill->UseSkill({.selectedTarget = targets[0], .skillDamageModifier = 0.01f},
                                   Unguarded([ended = TryOut::Instance().skills.Join()](SharedResult) { ended(); }));
        }
    throw std::runtime_error("no ship has that skill");
}

// Searches depth first and skips inactive objects with all their children: an active ShellHit
// below an inactive parent does not count as shown.
bool IsShownBelow(const std::vector<std::unique_ptr<SceneObject>>& objects, const std::string& name) {
    return std::ranges::any_of(objects, [&](const auto& object) {
        return object->IsActiveSelf() && (object->Name() == name || IsShownBelow(object->Children(), name));
    });
}

bool IsEffectShown(const std::string& name) {
    return std::ranges::any_of(Scenes::Instance().All(),
                               [&](auto& scene) { return IsShownBelow(scene->Roots(), name); });
}

// A plane falls while it is no longer alive but its model is still active.
bool IsPlaneFalling() {
    const SceneObject& pools = Need(GamePoolManager::Instance(), "pools").Owner();
    return std::ranges::any_of(pools.GetComponentsInChildren<AirPlaneInstanceController>(Inactive::Skip),
                               [](const auto* plane) { return !plane->IsAlive && plane->ModelRoot->IsActive(); });
}

// Looks before the first step, so something already visible takes no time. The patience is
// measured in stepped game time, not in real time.
void WatchUntil(const std::function<bool()>& isSeen) {
    for (double waited = 0; !isSeen(); waited += kGlance) {
        if (waited > kUsualPatience) throw std::runtime_error("it is not shown");
        StepFrames(kGlance);
    }
}

// False without a battle, so the wait may begin before one exists. An acting ship of the player is
// not enough; it must also have a selected skill.
bool IsPlayerToChoose() {
    const ShipObject* actor = BattleManager::sInstance ? GamePlay().CurrentActingShip() : nullptr;
    return actor && actor->IsPlayerSide() && actor->SkillManager().CurrentSelectedSkill();
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.Add("wait for the player's turn",
                 [](const Arguments&) { WaitUntil(IsPlayerToChoose, "the player is not asked", 120); });
    commands.AddSetting("try out skill ID", [](const Arguments& say) { TryOutSkill(say.Whole(0)); });
    commands.AddSetting("wait for the effect NAME",
                        [](const Arguments& say) { WatchUntil([&] { return IsEffectShown(say[0]); }); });
    commands.AddSetting("lose a plane in skill ID", [](const Arguments& say) {
        // The check itself starts the skill again once the last use has ended. The patience covers
        // all the repetitions together.
        WatchUntil([&] {
            if (!TryOut::Instance().skills.IsRunning()) TryOutSkill(say.Whole(0));
            return IsPlaneFalling();
        });
    });
    commands.AddSetting("watch for SECONDS", [](const Arguments& say) { StepFrames(say.Number(0)); });
    commands.Add("wait for the end of the skill", [](const Arguments&) {
        WaitUntil([] { return !TryOut::Instance().skills.IsRunning(); }, "the skill does not end");
    });
}
