// Calls the hooks of all components, in the order that the frame needs, and frees what was destroyed.
#pragma once

#include <memory>
#include <vector>

#include "base/singleton.h"
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

class SceneLoop : public Singleton<SceneLoop> {
public:
    void FixedUpdate();
    void Update();  // loads and starts first
    void LateUpdate();
    void FreeDestroyed();  // at the frame's end
    void ApplicationPause(bool paused);
    void ApplicationQuit();

private:
    friend class Component;
    friend class SceneObject;
    friend class Scenes;

    // Components may come and go while it is walked: those that come are called from the next walk on.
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
