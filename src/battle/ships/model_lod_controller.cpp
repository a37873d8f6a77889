/*
 * Keeps at most one object of Lods active by hiding mCurrentLod before showing the wanted one,
 * which works only after OnInit has hidden them all.
 */
#include "battle/ships/model_lod_controller.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

void ModelLodController::Awake() {
    OnInit(100);
    SetEnabled(false);
}

void ModelLodController::OnInit(int defaultLod) {
    // With 3 levels, the 100 from Awake becomes 2, the last level. An empty list gives -1.
    mDefaultLodIndex = std::min<int>(defaultLod, std::ssize(Lods) - 1);
    for (SceneObject* level : Lods)
        if (level) level->SetActive(false);
    // Without this, SwitchLod could take the level just hidden for the one showing and return
    // early.
    mCurrentLod = nullptr;
    ResetLodToDefault();
}

void ModelLodController::SwitchLod(int lodIndex) {
    if (lodIndex >= std::ssize(Lods)) return;
    const Ref<SceneObject> wanted = lodIndex < 0 ? nullptr : Lods[lodIndex];
    if ((lodIndex >= 0 && !wanted) || wanted == mCurrentLod) return;
    if (mCurrentLod) mCurrentLod->SetActive(false);
    if (wanted) wanted->SetActive(true);
    mCurrentLod = wanted;
}

GATHERED(TextTypes& types) { types.AddComponent<ModelLodController>("ModelLodController"); }
