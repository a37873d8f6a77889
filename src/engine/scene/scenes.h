// The loaded scenes. New objects are added to the active one.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/event.h"
#include "base/singleton.h"
#include "engine/scene/scene_object.h"

class Scene : public Tracked {
public:
    const std::string& Name() const { return mName; }
    const std::string& Path() const { return mPath; }
    const std::vector<std::unique_ptr<SceneObject>>& Roots() const { return mRoots; }

private:
    friend class SceneObject;
    friend class SceneLoop;
    friend class Scenes;

    std::string mName, mPath;
    std::vector<std::unique_ptr<SceneObject>> mRoots;
};

enum class LoadSceneMode { Single, Additive };

// If allowActivation is false, the load waits at progress 0.9 until it is true.
struct SceneLoad {
    float progress = 0;
    bool isDone = false;
    bool allowActivation = true;
    Ref<Scene> scene;  // null if unfinished or failed
    std::string path;
    LoadSceneMode mode = LoadSceneMode::Single;
};

class Scenes : public Singleton<Scenes> {
public:
    Scenes();
    ~Scenes();

    // Loads the scene in one of the next frames. Single replaces everything except objects kept on load.
    std::shared_ptr<SceneLoad> LoadAsync(const std::string& path, LoadSceneMode mode);
    void UnloadAsync(Scene& scene);

    Scene& Active() const { return *mActive; }
    void SetActive(Scene& scene);
    Event<Scene*, Scene&> OnActiveSceneChanged;    // old scene (null if it was removed) and new one
    Event<Scene&> OnSceneLoaded, OnSceneUnloaded;  // OnSceneUnloaded is raised while the scene's objects still exist

    // The first scene contains the objects kept on load.
    const std::vector<std::unique_ptr<Scene>>& All() const { return mScenes; }
    Scene* Find(std::string_view name) const;

    double secondsSinceLoad = 0;  // since the last load with LoadSceneMode::Single, in game time

private:
    friend class SceneLoop;
    friend class SceneObject;

    void AdvanceLoads();
    void Activate(SceneLoad& load);
    void Remove(Scene& scene);
    Scene& Add(std::string name, std::string path);

    std::vector<std::unique_ptr<Scene>> mScenes;
    Scene* mActive;
    std::vector<std::shared_ptr<SceneLoad>> mLoads;
    std::vector<Ref<Scene>> mUnloads;
};
