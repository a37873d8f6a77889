#pragma once

#include <optional>

#include "engine/tween.h"
#include "scenes/environment/sky_env_config.h"

// Fades one part of a battle's surroundings: the water, the light or the fog.
class EnvFade {
public:
    virtual ~EnvFade() = default;

    virtual void SetConfig(const SkyEnvConfig& config);  // applies the settings immediately, without fading
    void BeginFade(const SkyEnvConfig& config);
    virtual void Fade(float t) = 0;  // t runs from 0 to 1
    void EndFade();

protected:
    virtual void OnBegin() {}
    virtual void OnEnd() {}

    template <class T>
    static T Mix(const T& from, const T& to, float t) {
        return from + (to - from) * std::clamp(t, 0.0f, 1.0f);
    }
    static Color Mix(const Color& from, const Color& to, float t) {
        return {Mix(from.r, to.r, t), Mix(from.g, to.g, t), Mix(from.b, to.b, t), Mix(from.a, to.a, t)};
    }

    std::optional<SkyEnvConfig> mCurrentConfig;
    SkyEnvConfig mTargetConfig;
};

// Fades several parts together.
class EnvFades : public Tracked {
public:
    void Change(const SkyEnvConfig& config, float fadeTime);  // completes a running fade first

    std::vector<std::unique_ptr<EnvFade>> all;

private:
    Ref<Tween> mTween;
};
