// A ship on the slipway of the gacha scene, as far as her fragments go: the rest of her is only an outline.
#pragma once

#include "base/task.h"
#include "battle/ships/ship_view_controller.h"
#include "framework/assets/asset_load_kit.h"

class FragmentHull : public Tracked {
public:
    ~FragmentHull();

    Task<> Load(int shipCfgId);  // she stays hidden
    bool IsThere() const { return mController && mController->ShipConfig() && mOutline; }
    void SetActive(bool isActive) const;
    void Frame() const;  // the camera takes her measures, and she rocks

    void Grow(float from, float to);  // shares of her
    Task<> Dissipate();

private:
    void ShowShares() const;

    AssetLoadKit mLoader;
    std::unique_ptr<ShipViewController> mController;
    ShipMaterialMap mPaint;
    MaterialPtr mOutline;
    float mGrown = 0, mDissipated = 0;
};
