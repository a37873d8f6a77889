// Calls the components' Start, Update and similar functions each frame, and frees destroyed objects.
#pragma once

#include <memory>
#include <vector>

#include "base/singleton.h"
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

class SceneLoop : public Singleton<SceneLoop> {
public:
    void FixedUpdate();
    void Update();
    void LateUpdate();
    void FreeDestroyed();  // called at the end of the frame
    void ApplicationPause(bool paused);
    void ApplicationQuit();

private:
    friend class Component;
    friend class SceneObject;
    friend class Scenes;

    // Components added during Call are called from the next Call on.
    class HookList {
    public:
        void Add(Component& component) { mNew.push_back(&component); }
        void Remove(const Component& component);
        void Call(void (Component::*hook)());

    private:
        std::vector<Component*> mComponents, mNew;
    };

    void Add(Component& component);
    void Remove(Component& component);
    void Keep(std::unique_ptr<SceneObject> dead) { mDeadObjects.push_back(std::move(dead)); }

    HookList mUpdates, mLateUpdates, mFixedUpdates;
    std::vector<Ref<Component>> mToStart;
    std::vector<Ref<SceneObject>> mToDestroy;
    std::vector<Ref<Component>> mComponentsToDestroy;
    std::vector<std::unique_ptr<SceneObject>> mDeadObjects;
    std::vector<std::unique_ptr<Component>> mDeadComponents;
};
