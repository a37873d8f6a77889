// Plays the animation of a ship that summons others, and calls back when the new ship should appear.
#pragma once

#include "battle/ships/named_animation_player.h"

class SummonAnimController : public Component {
public:
    std::vector<Ref<NamedAnimationPlayer>> SummonerObjects;
    std::string SummonAnimName = "summon";
    float SummonDelayTime = 0, SummonNextDelayTime = 0;
    FIELDS(SummonerObjects, SummonAnimName, SummonDelayTime, SummonNextDelayTime)

    void StartSummon(int summonerIndex, Callback<void()> onSummonCallback, Callback<void()> onStartSummonNextCallback);
};
