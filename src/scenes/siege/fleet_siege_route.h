// The line between two towers of the siege's map. It can fade in and out.
#pragma once

#include <map>
#include <memory>
#include <optional>

#include "base/task.h"
#include "engine/render/renderer.h"
#include "scenes/siege/fleet_siege_scene_model.h"

class FleetSiegeTower;

class FleetSiegeRoute : public Component {
public:
    Ref<FleetSiegeTower> fromTower, toTower;
    FIELDS(fromTower, toTower)

    FleetSiegeTower* FromTower() const { return fromTower; }
    FleetSiegeTower* ToTower() const { return toTower; }

    // Stops a fade and shows the full colour.
    void Refresh(const FleetSiegeSceneModel::Route& model, bool isOpponent);
    Task<> PlayAnim(bool isOut);  // does nothing during another fade

    // Returns a transparent color if none was recorded for the material.
    Color GetOriginalColor(const Material& material) const;
    void RecordOriginalColor(const Material& material);
    // Scales the color so that its strongest channel has this intensity.
    static void SetHdrColorIntensity(Material& material, float intensity, const Color& originColor);

    void Awake() override { mRenderer = Owner().GetComponent<Renderer>(); }
    void Start() override { TakeMaterials(); }

private:
    void TakeMaterials();
    std::shared_ptr<Material> CopyOf(const std::shared_ptr<Material>& material);
    Task<> Fade(std::shared_ptr<Material> material, bool isOut);

    Ref<Renderer> mRenderer;
    std::map<const Material*, Color> mMatColorMap;
    std::shared_ptr<Material> mNormalRouteMat, mOpponentRouteMat, mAllyRouteMat;
    std::optional<Task<>> mFade;
};
