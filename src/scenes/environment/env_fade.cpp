/*
 * Fades run in a fixed order: BeginFade() sets the target, Fade() blends towards it and EndFade()
 * makes it the current config.
 */
#include "scenes/environment/env_fade.h"

void EnvFade::SetConfig(const SkyEnvConfig& config) {
    mCurrentConfig = config;
    BeginFade(config);
    Fade(1);
    EndFade();
}

void EnvFade::BeginFade(const SkyEnvConfig& config) {
    // The first fade has nothing to start from, so it starts at its own target.
    if (!mCurrentConfig) mCurrentConfig = config;
    mTargetConfig = config;
    OnBegin();
}

void EnvFade::EndFade() {
    mCurrentConfig = mTargetConfig;
    OnEnd();
}

void EnvFades::Change(const SkyEnvConfig& config, float fadeTime) {
    // The running fade must end before BeginFade() replaces the target that its EndFade() makes
    // current.
    if (mTween) mTween->Complete();
    if (fadeTime < 0.0001f) {
        for (const auto& fade : all) fade->SetConfig(config);
        return;
    }
    for (const auto& fade : all) fade->BeginFade(config);
    const auto step = [this](float t) {
        for (const auto& fade : all) fade->Fade(t);
    };
    const auto end = [this] {
        for (const auto& fade : all) fade->EndFade();
    };
    mTween = &Tweens::Instance().Add(fadeTime, Guard(this, step)).OnComplete(Guard(this, end));
}
