// Sparkle and glow effects on windows, by the names of their prefabs.
#pragma once

#include "framework/assets/asset_paths.h"
#include "framework/scene/native_object.h"

inline void ShowUIEffect(ui::Graph& holder, const std::string& name, Callback<void(SceneObject&)> onShown = {}) {
    Utils::SetNativeObject(holder, GlobalDefine::UI_EFFECT_PATH + name, std::move(onShown));
}
