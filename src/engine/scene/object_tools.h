#pragma once

#include "engine/scene/scene_object.h"

inline void SetLayerRecursively(SceneObject& object, int layer) {
    object.layer = layer;
    for (const auto& child : object.Children()) SetLayerRecursively(*child, layer);
}

// Destroys the children at the end of the frame, and with includeSelf the object too.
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

inline SceneObject* FindChildByRecursion(const SceneObject& parent, std::string_view path) {
    if (SceneObject* child = parent.FindChild(path)) return child;
    for (const auto& child : parent.Children())
        if (SceneObject* found = FindChildByRecursion(*child, path)) return found;
    return nullptr;
}

template <class T>
void EnableComponentsInChildren(const SceneObject& object, bool enabled) {
    for (T* component : object.GetComponentsInChildren<T>(Inactive::Skip)) component->SetEnabled(enabled);
}
