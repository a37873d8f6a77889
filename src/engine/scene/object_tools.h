// Small things that are often done to a scene object, most of them together with all that is below it.
#pragma once

#include "engine/scene/scene_object.h"

inline void SetLayerRecursively(SceneObject& object, int layer) {
    object.layer = layer;
    for (const auto& child : object.Children()) SetLayerRecursively(*child, layer);
}

// At the frame's end.
inline void DeleteChildren(SceneObject& object, bool includeSelf = false) {
    for (const auto& child : object.Children()) child->Destroy();
    if (includeSelf) object.Destroy();
}

inline void DeleteChildrenImmediate(SceneObject& object, bool includeSelf = false) {
    while (object.ChildCount() > 0) object.Child(object.ChildCount() - 1).DestroyNow();
    if (includeSelf) object.DestroyNow();
}

inline void ResetTrans(SceneObject& object) {
    object.SetLocalPosition(Vector3(0));
    object.SetLocalRotation(kNoRotation);
    object.SetLocalScale(Vector3(1));
}

inline void SetParentAndResetTrans(SceneObject& object, SceneObject* parent) {
    object.SetParent(parent, KeepPlace::Local);
    ResetTrans(object);
}
