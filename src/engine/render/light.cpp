#include "engine/render/light.h"

#include <vector>

#include "base/singleton.h"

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
