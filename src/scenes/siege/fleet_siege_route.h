// The line between two towers of the siege's map. It has materials of its own, so that it fades alone.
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

    void Refresh(const FleetSiegeSceneModel::Route& model,
                 bool isOpponent);  // at full strength, whatever fade it was in
    Task<> PlayAnim(bool isOut);    // fades; nothing while another fade runs

    // The "_main_color" that a material had when it was recorded; clear for others.
    Color GetOriginalColor(const Material& material) const;
    void RecordOriginalColor(const Material& material);
    // The same hue, with its strongest channel at this intensity.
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
