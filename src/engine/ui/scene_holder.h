// A thing of the scene, a ship or an effect, that is shown on the UI: it stands far away from everything else, before a
// camera of its own, and a graph shows what that one sees.
#pragma once

#include "engine/scene/scene_object.h"
#include "engine/ui/object.h"

namespace ui {

class Graph;

class SceneHolder : public Tracked {
public:
    explicit SceneHolder(Graph& graph);
    ~SceneHolder();

    SceneObject* Target() const { return mTarget; }  // null when there is none, or it was destroyed
    // Belongs to the holder from now on, which ends the one before it. It keeps its rotation and is seen as large as
    // fits into the graph; effects alone have ten units from top to bottom. One that brings a camera is seen by that.
    void SetTarget(SceneObject* target, bool copyMaterials = false);
    SceneObject* ReleaseTarget();  // the caller's from now on; null when there is none

    void Update();  // each frame

private:
    void Clear();

    Graph& mGraph;
    Ref<SceneObject> mTarget, mCamera;
};

}  // namespace ui
