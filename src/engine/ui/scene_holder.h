// Shows a scene object, such as a ship, on the UI, rendered by a separate camera.
#pragma once

#include "engine/scene/scene_object.h"
#include "engine/ui/object.h"

namespace ui {

class Graph;

class SceneHolder : public Tracked {
public:
    explicit SceneHolder(Graph& graph);
    ~SceneHolder();

    SceneObject* Target() const { return mTarget; }
    // Takes ownership of the object and destroys the previous one. Uses the object's camera, if it contains one.
    void SetTarget(SceneObject* target, bool copyMaterials = false);
    SceneObject* ReleaseTarget();  // passes the ownership to the caller

    void Update();

private:
    void Clear();

    Graph& mGraph;
    Ref<SceneObject> mTarget, mCamera;
};

}  // namespace ui
