// Offers a new player their first ship.
#pragma once

#include "framework/assets/asset_load_kit.h"
#include "ui/framework/ui_navigation_window.h"

class HullTouchArea;
class ShipViewController;
struct ship_info_raw;
struct ShipStateMaterialConfigAsset;

namespace lobby {
class UI_SelectShip_Main;
class UI_ShipTipsItem;
}  // namespace lobby

class UIPlayerSelectShipWindow : public NavigationWindowOf<lobby::UI_SelectShip_Main> {
public:
    // Held by shared_ptr, so that the details window can use the same objects and a ship's address
    // stays the same when the list grows. The loading callbacks keep references to it.
    struct ShipInfoWrap : Tracked {
        int Index = 0;
        ship_info_raw* ShipInfo = nullptr;
        std::shared_ptr<ShipViewController> ShipController;  // null until the model is loaded
        // Created in FillTip as a child of the ship's card.
        Ref<HullTouchArea> TouchArea;
    };
    using ShipInfoList = std::vector<std::shared_ptr<ShipInfoWrap>>;

    UIPlayerSelectShipWindow();
    ~UIPlayerSelectShipWindow() override;

    void SetSelectShipHighlight(bool active);

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;

    void LoadShips();
    void LoadShip(ShipInfoWrap& ship, SceneObject* position, Callback<void()> onLoaded);
    void Dress(ShipInfoWrap& ship, SceneObject& position, SceneObject* model, const Callback<void()>& onLoaded);
    void CheckShipsLoaded();
    Task<> GreetPlayer();

    void FillTip(lobby::UI_ShipTipsItem& tip, const std::shared_ptr<ShipInfoWrap>& ship);
    lobby::UI_ShipTipsItem& TipOf(const ShipInfoWrap& ship) const;
    void FollowShips();
    void OnClickShipInfoTips(int index);
    void OnTutorialEnd() { SetSelectShipHighlight(true); }

    AssetLoadKit mLoader;
    // Must be set before LoadShips runs, because Dress passes it to the material setup of each
    // ship.
    Ref<ShipStateMaterialConfigAsset> mShipMaterialConfig;
    ShipInfoList mShipInfoList;
    // Ships that haven't finished loading. Ships that fail are counted down too, so it still gets
    // to zero.
    int mShipsToLoad = 0;
};
