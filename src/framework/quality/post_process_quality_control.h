// Switches a volume and its effects as the tier says.
#pragma once

#include "engine/render/effect_volume.h"

class PostProcessQualityControl : public Component {
public:
    Ref<EffectVolume> mVolume;  // none: the one on its object
    FIELDS(mVolume)

    void OnEnable() override;
    void OnDisable() override;

private:
    void FollowTier();
};
