// The page for adding, upgrading or changing a ship's blessing.
#pragma once

#include "ui/hangar/upgrade/ship_material_page.h"

namespace lobby {
class UI_ShipBlessingUp_Main;
}

class ShipBlessingUpViewProxy;
struct ship_blessing_info_raw;

class UIShipBlessingUpView : public ViewOf<lobby::UI_ShipBlessingUp_Main, UIShipMaterialPage> {
public:
    void SetShip(const std::shared_ptr<ShipItemData>& ship) override;
    void ShowBlessingSelectView();
    // Selects a blessing locally and redraws its levels.
    void SetSelectedBlessingId(int blessingId);

private:
    void Init() override;
    void OnShow() override;

    void OnShipUpdate() override;
    void OnSelectedItemsUpdate() override;
    // Chooses the page state from the ship's level, rarity and ascension level.
    void RefreshViewState();
    void RefreshBlessingLevelDetails();

    void OnSelectionRefused() override;
    void OfferToAscend() const;
    void OnItemClick(const ShipUpgradeItem& entry) override;

    void OnBlessingSelectClicked() { ShowBlessingSelectView(); }
    void OnBlessingSelectedChanged(ship_blessing_info_raw* info);
    Task<> OnBlessingUpButtonClick();
    // Relies on the checks made by OnBlessingUpButtonClick, so call it only from there.
    Task<> RaiseBlessing();
    void OnBlessingUpCompleteFadeOut();

    // Created in Init; keeps the selected blessing and materials.
    ShipBlessingUpViewProxy* mViewProxy = nullptr;
    // True from a raise that gained a level until the closing animation ends.
    bool mIsPlayingBlessingUpAnim = false;
};
