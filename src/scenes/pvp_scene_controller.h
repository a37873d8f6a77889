// Positions in the raid scene for the buttons of its window.
#pragma once

#include "engine/scene/mono_singleton.h"
#include "scenes/scene_cameras.h"

class PvpSceneController : public MonoSingleton<PvpSceneController> {
public:
    Ref<SceneObject> RaidPointTrans, TagTeamPointTrans;
    Ref<Camera> MainCamera;
    FIELDS(RaidPointTrans, TagTeamPointTrans, MainCamera)

    Vector2 GetRaidPointScreenPos() const { return GetScreenPos(*MainCamera, RaidPointTrans->Position()); }
    Vector2 GetTagTeamPointScreenPos() const { return GetScreenPos(*MainCamera, TagTeamPointTrans->Position()); }
};
