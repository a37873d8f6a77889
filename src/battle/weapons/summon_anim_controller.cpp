/*
 * Plays one summoner's animation and schedules the two callbacks of a summon.
 */
#include "battle/weapons/summon_anim_controller.h"

#include "base/gathered.h"
#include "battle/weapons/shot_steps.h"
#include "engine/scene/prefab.h"

void SummonAnimController::StartSummon(int summonerIndex, Callback<void()> onSummonCallback,
                                       Callback<void()> onStartSummonNextCallback) {
    // A wrong index or an empty entry only skips the animation; the callbacks still run.
    if (summonerIndex >= 0 && summonerIndex < std::ssize(SummonerObjects) && SummonerObjects[summonerIndex])
        SummonerObjects[summonerIndex]->Play(SummonAnimName, 0, 0, true);
    // Both delays count from this call, so the next summon may start before this ship appears.
    NowOrAfter(SummonDelayTime, std::move(onSummonCallback), 0.001f);
    NowOrAfter(SummonNextDelayTime, std::move(onStartSummonNextCallback), 0.001f);
}

GATHERED(TextTypes& types) { types.AddComponent<SummonAnimController>("SummonAnimController"); }
