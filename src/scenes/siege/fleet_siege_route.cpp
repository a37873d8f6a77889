/*
 * Colours a route by its state and fades it by scaling the main colour of its material. Each route
 * works on its own copies of the scene's three materials and remembers their original colours,
 * from which both Refresh and the fades compute what they set. Refresh overrides a running fade,
 * whereas PlayAnim gives way to one.
 */
#include "scenes/siege/fleet_siege_route.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"
#include "scenes/siege/fleet_siege_scene.h"

namespace {

constexpr float kFadeOutSeconds = 0.2f, kFadeInSeconds = 0.3f;

int MainColor() {
    static const int id = ShaderPropertyId("_main_color");
    return id;
}

// Alpha does not count towards the intensity.
float Strongest(const Color& color) { return std::max({color.r, color.g, color.b}); }

}  // namespace

// A copy lets one route fade without changing the scene's material or other routes. Its colour is
// recorded before anything scales it.
std::shared_ptr<Material> FleetSiegeRoute::CopyOf(const std::shared_ptr<Material>& material) {
    auto copy = material ? std::make_shared<Material>(*material) : std::make_shared<Material>();
    RecordOriginalColor(*copy);
    return copy;
}

// Called by Start() and Refresh(), whichever runs first. Later calls have no effect.
void FleetSiegeRoute::TakeMaterials() {
    const FleetSiegeScene* scene = FleetSiegeScene::Instance();
    // mNormalRouteMat also marks that the copies exist. If the scene or renderer is absent,
    // nothing is stored and a later call can try again.
    if (mNormalRouteMat || !mRenderer || !scene) return;
    mNormalRouteMat = CopyOf(scene->normalRouteMat);
    mOpponentRouteMat = CopyOf(scene->opponentRouteMat);
    mAllyRouteMat = CopyOf(scene->allyRouteMat);
    mRenderer->materials = {mNormalRouteMat};
}

void FleetSiegeRoute::Refresh(const FleetSiegeSceneModel::Route& model, bool isOpponent) {
    // The fade must stop first, or its next step would overwrite the colour set below.
    if (mFade) mFade->Stop();
    mFade.reset();
    TakeMaterials();
    if (!mNormalRouteMat) return;
    const bool isTaken = model.state == FleetSiegeSceneModel::RouteState::TakeOver;
    const auto& material = !isTaken ? mNormalRouteMat : isOpponent ? mOpponentRouteMat : mAllyRouteMat;
    mRenderer->materials = {material};
    const Color color = GetOriginalColor(*material);
    // The intensity equals the strongest channel, so this restores the recorded colour, even after
    // a fade out.
    SetHdrColorIntensity(*material, Strongest(color), color);
}

Task<> FleetSiegeRoute::PlayAnim(bool isOut) {
    if ((mFade && !mFade->IsDone()) || !mRenderer || mRenderer->materials.empty() || !mRenderer->materials[0])
        co_return;
    mFade = Fade(mRenderer->materials[0], isOut);
    // Refresh may reset mFade during the wait, so a copy of the task is awaited.
    const Task<> fade = *mFade;
    co_await fade;
}

Task<> FleetSiegeRoute::Fade(std::shared_ptr<Material> material, bool isOut) {
    const Color color = GetOriginalColor(*material);
    const float full = Strongest(color), seconds = isOut ? kFadeOutSeconds : kFadeInSeconds;
    // Time starts at 0, so the first step sets the starting intensity. Fading out a colour of
    // strength 2, 0.05 of 0.2 seconds gives 1.5.
    for (float time = 0;; time += static_cast<float>(Clock::Instance().frameTime)) {
        const float share = std::clamp(time / seconds, 0.0f, 1.0f);
        SetHdrColorIntensity(*material, full * (isOut ? 1 - share : share), color);
        // Tested after the colour is set, so the fade ends exactly at zero or full intensity.
        if (share >= 1) co_return;
        co_await NextFrame();
    }
}

Color FleetSiegeRoute::GetOriginalColor(const Material& material) const {
    const auto found = mMatColorMap.find(&material);
    return found == mMatColorMap.end() ? Color{0, 0, 0, 0} : found->second;
}

void FleetSiegeRoute::RecordOriginalColor(const Material& material) {
    // A second call for the same material keeps the first colour, so a faded one can't replace it.
    mMatColorMap.try_emplace(&material, material.GetColor(MainColor()));
}

void FleetSiegeRoute::SetHdrColorIntensity(Material& material, float intensity, const Color& originColor) {
    const float strongest = Strongest(originColor);
    // Colour (2, 1, 0.5, 1) at intensity 1 becomes (1, 0.5, 0.25, 0.5). Black has no strongest
    // channel to divide by and becomes fully transparent.
    const float share = strongest > 0 ? intensity / strongest : 0;
    material.Set(MainColor(),
                 Color{originColor.r * share, originColor.g * share, originColor.b * share, originColor.a * share});
}

GATHERED(TextTypes& types) { types.AddComponent<FleetSiegeRoute>("FleetSiegeRoute"); }
