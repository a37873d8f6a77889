// The page on which a ship at its level limit gains a star by consuming ships of its rank, or crests (items that
// replace a ship).
#pragma once

#include "ui/hangar/upgrade/ship_material_page.h"

class ShipRankUpViewProxy;

namespace lobby {
class UI_ShipRankUp_Main;
}

class UIShipRankUpView : public ViewOf<lobby::UI_ShipRankUp_Main, UIShipMaterialPage> {
private:
    void Init() override;
    void OnShow() override;

    void OnShipUpdate() override;
    void OnSelectedItemsUpdate() override;
    void UpdateRankUpButton();

    Task<> OnRankLvUpButtonClick();
    void ShowResult();
    void OnRankUpCompleteFadeOut();

    ShipRankUpViewProxy* mViewProxy = nullptr;
    bool mIsPlayingRankUpAnim = false;
};
