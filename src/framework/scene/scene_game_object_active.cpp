/*
 * Listens for changes of the active scene from Start on, determines whether the new scene is
 * listed, and leaves it to the derived class to show or hide the object.
 */
#include "framework/scene/scene_game_object_active.h"

#include <strings.h>

#include <algorithm>

#include "base/gathered.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scenes.h"

void SceneSwitchedObject::Start() {
    if (!Go) Go = &Owner();
    ::Scenes::Instance().OnActiveSceneChanged.Add(this, [this](Scene*, Scene& now) {
        const std::string& name = now.Name();
        // Full names must match exactly, but prefixes ignore case: "port" matches "Port_2". A name
        // shorter than the prefix does not match.
        const bool isListed =
            std::ranges::count(Scenes, name) > 0 || std::ranges::any_of(ScenePrefixs, [&](const std::string& prefix) {
                return strncasecmp(name.c_str(), prefix.c_str(), prefix.size()) == 0;
            });
        OnActiveSceneChanged(isListed);
    });
}

GATHERED(TextTypes& types) {
    types.AddComponent<SceneGameObjectActive>("SceneGameObjectActive");
    types.AddComponent<SceneGameObjectDisable>("SceneGameObjectDisable");
}
