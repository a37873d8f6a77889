/*
 * Keeps a list of the enabled lights, which enter and leave it in OnEnable and OnDisable, and
 * searches it for the strongest directional one. Of equally strong lights, the one enabled first
 * wins.
 */
#include "engine/render/light.h"

#include <vector>

#include "base/gathered.h"
#include "base/singleton.h"
#include "engine/scene/prefab.h"

namespace {
struct Lights : Singleton<Lights> {
    std::vector<Light*> all;
};
}  // namespace

Light* Light::Main() {
    Light* main = nullptr;
    for (Light* light : Lights::Instance().all)
        if (light->type == LightType::Directional && (!main || light->intensity > main->intensity)) main = light;
    return main;
}

void Light::OnEnable() { Lights::Instance().all.push_back(this); }

void Light::OnDisable() { std::erase(Lights::Instance().all, this); }

GATHERED(TextTypes& types) { types.AddComponent<Light>("Light"); }
