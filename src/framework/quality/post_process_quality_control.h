#pragma once

#include "engine/render/effect_volume.h"

class PostProcessQualityControl : public Component {
public:
    Ref<EffectVolume> mVolume;  // if null, the volume on the component's own object
    FIELDS(mVolume)

    void OnEnable() override;
    void OnDisable() override;

private:
    void FollowTier();
};
