// On the model of a ship that summons others: it plays her summoners' clip, and tells when the summoned one appears.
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
