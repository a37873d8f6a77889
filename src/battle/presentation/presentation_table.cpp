/*
 * Registers eight component types with the one TextTypes instance, under keys equal to their class
 * names. The keys are plain strings, so renaming a class doesn't change its key. ShakeCamera isn't
 * in the list, because its own source file registers it.
 */
#include "battle/presentation/presentation_table.h"

#include "battle/presentation/effect_timers.h"
#include "battle/presentation/game_pool_manager.h"
#include "battle/presentation/hint_effects.h"
#include "battle/presentation/shared_emitters.h"
#include "engine/scene/prefab.h"

void AddBattlePresentationComponents() {
    TextTypes& types = TextTypes::Instance();
    types.AddComponent<DelayPlay>("DelayPlay");
    types.AddComponent<DespawnTimed>("DespawnTimed");
    types.AddComponent<DestroyParticleOnPlay>("DestroyParticleOnPlay");
    types.AddComponent<DetachAndDespawnTimed>("DetachAndDespawnTimed");
    types.AddComponent<GamePoolManager>("GamePoolManager");
    types.AddComponent<HintEffectBase>("HintEffectBase");
    types.AddComponent<ParticleEffectsEmitter>("ParticleEffectsEmitter");
    types.AddComponent<TargetHintEffect>("TargetHintEffect");
}
