// Shows one of a model's objects, each a level of detail. Close-ups use the first one.
#pragma once

#include "engine/scene/scene_object.h"

class ModelLodController : public Component {
public:
    std::vector<Ref<SceneObject>> Lods;
    FIELDS(Lods)

    void OnInit(int defaultLod);
    void SwitchLod(int lodIndex);  // a negative index hides all levels
    void ResetLodToDefault() { SwitchLod(mDefaultLodIndex); }

    void Awake() override;

private:
    int mDefaultLodIndex = 0;
    Ref<SceneObject> mCurrentLod;
};
