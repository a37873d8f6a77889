// 3D model of a ship that the player builds from fragments in the gacha scene.
#pragma once

#include "base/task.h"
#include "battle/ships/ship_view_controller.h"
#include "framework/assets/asset_load_kit.h"

class FragmentHull : public Tracked {
public:
    ~FragmentHull();

    Task<> Load(int shipCfgId);  // loads the model without showing it
    bool IsThere() const { return mController && mController->ShipConfig() && mOutline; }
    void SetActive(bool isActive) const;
    void Frame() const;  // adjusts the camera to the ship, and starts its idle animation

    // Animates how much of the ship is solid, from 0 (nothing) to 1 (the whole ship).
    void Grow(float from, float to);
    Task<> Dissipate();

private:
    void ShowShares() const;

    AssetLoadKit mLoader;
    std::unique_ptr<ShipViewController> mController;
    ShipMaterialMap mPaint;
    MaterialPtr mOutline;
    float mGrown = 0, mDissipated = 0;
};
