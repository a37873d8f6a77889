/*
 * Runs the hooks of components each frame and frees what was destroyed. Add queues a component for
 * Start and enters it in a list for each hook its type has; Update advances scene loads, calls the
 * outstanding Starts and then the Updates. Hooks can add, remove or destroy components meanwhile,
 * so the lists tolerate changes during a call, and dead objects stay allocated until
 * FreeDestroyed.
 */
#include "engine/scene/scene_loop.h"

#include <algorithm>

#include "base/clock.h"
#include "base/log.h"
#include "base/task.h"
#include "engine/scene/scenes.h"

void SceneLoop::HookList::Remove(const Component& component) {
    // Leaves a null instead of erasing, because a hook may remove components while Call goes
    // through the list by index. The next Call erases the nulls.
    std::ranges::replace(mComponents, const_cast<Component*>(&component), nullptr);
    std::erase(mNew, &component);
}

void SceneLoop::HookList::Call(void (Component::*hook)()) {
    std::erase(mComponents, nullptr);
    const auto order = [](const Component* component) { return component->mType->order; };
    // upper_bound puts a component behind those of equal order: with orders 0, 0, 10, a new 0 goes
    // to index 2.
    for (Component* added : mNew)
        mComponents.insert(std::ranges::upper_bound(mComponents, order(added), {}, order), added);
    mNew.clear();
    for (size_t i = 0; i < mComponents.size(); ++i)
        if (Component* component = mComponents[i]) RunAndLogErrors([&] { (component->*hook)(); });
}

void SceneLoop::Add(Component& component) {
    if (!component.mStarted) mToStart.push_back(&component);
    if (component.mType->updates) mUpdates.Add(component);
    if (component.mType->updatesLate) mLateUpdates.Add(component);
    if (component.mType->updatesFixed) mFixedUpdates.Add(component);
}

void SceneLoop::Remove(Component& component) {
    if (component.mType->updates) mUpdates.Remove(component);
    if (component.mType->updatesLate) mLateUpdates.Remove(component);
    if (component.mType->updatesFixed) mFixedUpdates.Remove(component);
}

void SceneLoop::FixedUpdate() { mFixedUpdates.Call(&Component::FixedUpdate); }

void SceneLoop::Update() {
    Scenes::Instance().AdvanceLoads();
    // Start can add components, so this repeats until the queue stays empty. A component queued
    // twice starts once, because of mStarted.
    while (!mToStart.empty())
        for (const auto& started : std::exchange(mToStart, {}))
            if (Component* component = started; component && component->mRunning && !component->mStarted) {
                component->mStarted = true;
                RunAndLogErrors([&] { component->Start(); });
            }
    mUpdates.Call(&Component::Update);
}

void SceneLoop::LateUpdate() { mLateUpdates.Call(&Component::LateUpdate); }

void SceneLoop::FreeDestroyed() {
    for (const auto& destroyed : std::exchange(mComponentsToDestroy, {}))
        if (Component* component = destroyed) component->mOwner->RemoveComponent(*component);
    // Comes after the components, so objects that their OnDestroy queues are still destroyed in
    // this call.
    for (const auto& destroyed : std::exchange(mToDestroy, {}))
        if (SceneObject* object = destroyed) object->DestroyNow();
    Tasks::Instance().StopAllOfDeadObjects();
    mDeadComponents.clear();
    mDeadObjects.clear();
}

namespace {

std::vector<Ref<Component>> AllActive() {
    // Holds Refs because a hook may destroy components that come later in the list.
    std::vector<Ref<Component>> all;
    for (const auto& scene : Scenes::Instance().All())
        for (const auto& root : scene->Roots())
            for (Component* component : root->GetComponentsInChildren<Component>(Inactive::Skip))
                all.push_back(component);
    return all;
}

}  // namespace

void SceneLoop::ApplicationPause(bool paused) {
    for (const auto& component : AllActive())
        if (component) RunAndLogErrors([&] { component->OnApplicationPause(paused); });
}

void SceneLoop::ApplicationQuit() {
    for (const auto& component : AllActive())
        if (component) RunAndLogErrors([&] { component->OnApplicationQuit(); });
}
