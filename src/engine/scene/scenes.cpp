/*
 * Keeps the list of loaded scenes and carries out queued loads and unloads. LoadAsync and
 * UnloadAsync only queue; SceneLoop::Update calls AdvanceLoads, which does the work before that
 * frame's Start and Update calls. The scene at index 0 holds the objects kept on load, and a
 * replacement is made active before the active scene is unloaded.
 */
#include "engine/scene/scenes.h"

#include <algorithm>
#include <filesystem>

#include "base/clock.h"
#include "base/log.h"
#include "base/task.h"
#include "base/under_way.h"
#include "engine/assets/assets.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scene_loop.h"

Scenes::Scenes() {
    // Creates these singletons first, so that they outlive Scenes and its objects.
    Clock::Instance();
    Tasks::Instance();
    Assets::Instance();
    SceneLoop::Instance();
    Add("KeptOnLoad", "");
    mActive = &Add("", "");
}

Scenes::~Scenes() {
    while (!mScenes.empty()) Remove(*mScenes.back());
    // DestroyNow only set the objects aside, so they are freed here while the other singletons
    // still exist.
    SceneLoop::Instance().FreeDestroyed();
}

Scene& Scenes::Add(std::string name, std::string path) {
    Scene& scene = *mScenes.emplace_back(std::make_unique<Scene>());
    scene.mName = std::move(name);
    scene.mPath = std::move(path);
    return scene;
}

// DestroyNow takes each root out of mRoots, which ends the loop. Callers deal with mActive
// themselves.
void Scenes::Remove(Scene& scene) {
    OnSceneUnloaded.Raise(scene);
    while (!scene.mRoots.empty()) scene.mRoots.back()->DestroyNow();
    std::erase_if(mScenes, [&](const auto& own) { return own.get() == &scene; });
}

Scene* Scenes::Find(std::string_view name) const {
    for (const auto& scene : mScenes)
        if (scene->mName == name) return scene.get();
    return nullptr;
}

void Scenes::SetActive(Scene& scene) {
    if (mActive == &scene) return;
    Scene* old = std::exchange(mActive, &scene);
    OnActiveSceneChanged.Raise(old, scene);
}

std::shared_ptr<SceneLoad> Scenes::LoadAsync(const std::string& path, LoadSceneMode mode) {
    auto load = std::make_shared<SceneLoad>();
    load->path = path;
    load->mode = mode;
    mLoads.push_back(load);
    return load;
}

void Scenes::UnloadAsync(Scene& scene) { mUnloads.push_back(&scene); }

// Executes one load at a time, in the order of requests.
void Scenes::AdvanceLoads() {
    // A scene requested twice is null the second time and is skipped.
    for (const auto& unload : std::exchange(mUnloads, {}))
        if (Scene* scene = unload) {
            if (mActive == scene) {
                const auto other = std::ranges::find_if(
                    mScenes, [&](const auto& own) { return own != mScenes[0] && own.get() != scene; });
                SetActive(other == mScenes.end() ? Add("", "") : **other);
            }
            Remove(*scene);
        }
    if (mLoads.empty()) return;
    underWay.work = "the load of a scene";
    const auto load = mLoads.front();
    // A load takes at least two calls: the first sets 0.9, a later one activates. One that waits
    // for allowActivation holds up all loads behind it.
    if (load->progress < 0.9f) {
        load->progress = 0.9f;
    } else if (load->allowActivation) {
        // Removed first, because hooks run by Activate may queue further loads.
        mLoads.erase(mLoads.begin());
        Activate(*load);
        load->progress = 1;
        // Also set if the file could not be loaded; load.scene is null then.
        load->isDone = true;
    }
}

void Scenes::Activate(SceneLoad& load) {
    const auto file = Assets::Instance().Load<SceneFile>(load.path);
    if (!file) return;
    Scene& scene = Add(std::filesystem::path(load.path).stem(), load.path);
    load.scene = &scene;
    if (load.mode == LoadSceneMode::Single) {  // destroys the old objects before the new ones wake
        secondsSinceLoad = 0;
        while (mScenes.size() > 2) Remove(*mScenes[1]);
        // The old scene is gone, so listeners get null for it.
        mActive = nullptr;
        SetActive(scene);
    }
    // All roots are in place before the first one wakes, so its Awake can find the others. Refs
    // are needed because it may also destroy them.
    std::vector<Ref<SceneObject>> roots;
    for (const auto& root : file->roots) {
        CopiedThings copies;
        scene.mRoots.push_back(root->Copy(copies));
        scene.mRoots.back()->EnterScene(&scene);
        roots.push_back(scene.mRoots.back().get());
    }
    for (const auto& root : roots)
        if (SceneObject* object = root) object->UpdateActive(true);
    OnSceneLoaded.Raise(scene);
}
