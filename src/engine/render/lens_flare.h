// The sun's lens flare: spots along the line from the sun through the screen's centre.
#pragma once

#include "engine/render/loose_meshes.h"

struct FlareSpot {
    float place = 0;    // 0: on the sun, 1: in the screen's centre
    float size = 0.1f;  // share of the screen height
    Color color;
    bool isRing = false;
    FIELDS(place, size, color, isRing)
};

class LensFlare : public Component {
public:
    Ref<Camera> camera;  // null: the main camera
    std::vector<FlareSpot> spots = {{0, 0.7f, {1, 0.9f, 0.7f, 0.45f}},
                                    {0.45f, 0.06f, {1, 0.8f, 0.4f, 0.25f}},
                                    {0.75f, 0.13f, {0.5f, 1, 0.6f, 0.14f}, true},
                                    {1.3f, 0.08f, {0.5f, 0.7f, 1, 0.3f}},
                                    {1.7f, 0.3f, {0.8f, 0.5f, 1, 0.14f}, true}};
    FIELDS(camera, spots)

    void Refresh();  // call it after changing the spots

    void OnEnable() override;
    void OnDisable() override;

private:
    void Draw(Camera& drawing);

    std::shared_ptr<Mesh> mMesh = std::make_shared<Mesh>();
    std::shared_ptr<Material> mMaterial = std::make_shared<Material>();
};
