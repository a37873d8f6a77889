// Shows a scene object, such as a ship or an effect, on the UI. The object is far away from all others, and a separate
// camera renders it into a graph.
#pragma once

#include "engine/scene/scene_object.h"
#include "engine/ui/object.h"

namespace ui {

class Graph;

class SceneHolder : public Tracked {
public:
    explicit SceneHolder(Graph& graph);
    ~SceneHolder();

    SceneObject* Target() const { return mTarget; }  // null if there is none
    // Takes ownership of the object and destroys the previous one. The object keeps its rotation and fills the graph;
    // if it has only effects, the graph shows ten units of height. If it contains a camera, that is used.
    void SetTarget(SceneObject* target, bool copyMaterials = false);
    SceneObject* ReleaseTarget();  // passes the ownership to the caller; null if there is none

    void Update();  // called by the stage each frame

private:
    void Clear();

    Graph& mGraph;
    Ref<SceneObject> mTarget, mCamera;
};

}  // namespace ui
