// Commands that wait for moments of a battle, or skip parts of it:
//
//     wait for the entry                  wait for wave 2                  wait for the end of the battle
//     wait for the clip BossAppears       (or * for any)                   wait for the main camera
//     let the fleet fight by itself       sink the enemies                 leave the battle
//     show the close-up of skill 10302    show a critical hit on the enemy (or: on the player)
#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "battle/rules/battle_state_controller.h"
#include "battle/stage/battle_scene_stage.h"
#include "client/script/command.h"
#include "client/script/waiting.h"
#include "scenes/lobby_scene_view.h"

namespace {

constexpr double kLengthOfAWave = 300;  // maximum, in seconds

bool IsBattleIn(BattleStateEnum state) {
    return BattleManager::sInstance && Battle().StateController() &&
           Battle().StateController()->CurrentStateType() == state;
}

void WaitForClip(const std::string& name) {
    const auto plays = [&] {
        BattleSceneStage* stage = BattleSceneStage::Current();
        const auto* clip = stage ? stage->PlayableController().PlayingClip() : nullptr;
        return clip && (name == "*" || clip->Owner().Name().starts_with(name));
    };
    WaitUntil(plays, "the clip does not play", kLengthOfAWave);
}

void SinkEnemies() {
    for (ShipObject* ship :
         Living(Need(BattleManager::sInstance, "battle").CurrentEnemyGroup()->ShipObjectsOnBattleField())) {
        DamageInfo blow{.Target = ship, .IsHit = true};
        blow.SetDamage(100 * ship->GetRealMaxHp());
        ship->TakeHealOrDamage(blow, nullptr);
    }
}

void ShowCloseup(int skillId) {
    for (ShipObject* ship :
         Living(Need(BattleManager::sInstance, "battle").GamePlayController().AllShipsOnBattleField()))
        for (BattleSkillData* skill : ship->SkillManager().BattleSkills())
            if (skill->Id() == skillId) return Stage().TriggerSkillCloseup(*ship, *skill, {});
    throw std::runtime_error("no ship has that skill");
}

// Shows a critical hit: a single shot on the enemy, or a salvo on the player.
void ShowCriticalHit(bool isOnEnemy) {
    const BattleManager& battle = Need(BattleManager::sInstance, "battle");
    ShipObject& host = *(isOnEnemy ? battle.PlayerShipGroup() : battle.CurrentEnemyGroup())->GetShipAt(0);
    for (ShipObject* target : host.RivalSide())
        Stage().PlayRandomCriticalCloseup(AttackWeaponType::WeaponMainGun, host, *target, isOnEnemy, 0);
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.AddSetting("wait for the entry", [](const Arguments&) {
        WaitUntil([] { return IsBattleIn(BattleStateEnum::PveBattleLevelBattleEntry); }, "no fleet sails in");
    });
    commands.AddSetting("wait for wave NUMBER", [](const Arguments& say) {
        WaitUntil(
            [&] {
                return IsBattleIn(BattleStateEnum::RoundTurnBattle) && Battle().CurrentRoundIndex() == say.Whole(0);
            },
            "that wave is not fought", kLengthOfAWave);
    });
    commands.AddSetting("wait for the clip NAME", [](const Arguments& say) { WaitForClip(say[0]); });
    commands.AddSetting("wait for the main camera", [](const Arguments&) {
        WaitUntil([] { return !Need(BattleSceneStage::Current(), "battle").PlayableController().PlayingClip(); },
                  "the clip does not end");
    });
    commands.Add("wait for the end of the battle", [](const Arguments&) {
        WaitUntil([] { return Need(BattleManager::sInstance, "battle").Info().BattleResult->IsBattleEnd; },
                  "the battle does not end", 3 * kLengthOfAWave);
    });
    commands.Add("let the fleet fight by itself", [](const Arguments&) {
        if (!Need(BattleManager::sInstance, "battle").GamePlayController().AutoPlayEnabled())
            GamePlay().ToggleAutoPlay();
    });
    commands.AddSetting("show the close-up of skill ID", [](const Arguments& say) { ShowCloseup(say.Whole(0)); });
    commands.AddSetting("show a critical hit on the SIDE",
                        [](const Arguments& say) { ShowCriticalHit(say[0] == "enemy"); });
    commands.Add("sink the enemies", [](const Arguments&) { SinkEnemies(); });
    commands.Add("leave the battle",
                 [](const Arguments&) { Need(LobbySceneView::Current(), "port").ExitBattle(true, true); });
}
