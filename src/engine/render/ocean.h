// The sea from horizon to horizon, at the height of its object. It follows the main camera.
#pragma once

#include "engine/render/renderer.h"

class Ocean : public Renderer {
public:
    static constexpr int kOrder = 200;  // after the camera

    Ocean() { castsShadows = false; }

    const std::shared_ptr<Mesh>& DrawnMesh() const override { return mMesh; }
    void Awake() override;
    void LateUpdate() override;

private:
    std::shared_ptr<Mesh> mMesh;
};
