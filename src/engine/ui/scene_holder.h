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
    // It keeps its rotation and is seen as large as fits into the graph. The one before it stays where it is.
    void SetTarget(SceneObject* target, bool copyMaterials = false);

    void Update();  // each frame

private:
    Graph& mGraph;
    Ref<SceneObject> mTarget, mCamera;
};

}  // namespace ui
