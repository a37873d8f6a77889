// The page on which a ship at its level limit gains a star, for other ships or crests of its rank.
#pragma once

#include "ui/hangar/upgrade/ship_material_page.h"

class ShipRankUpViewProxy;

namespace lobby {
class UI_ShipRankUp_Main;
}
namespace protocol {
enum RetCode : int;
}

class UIShipRankUpView : public ViewOf<lobby::UI_ShipRankUp_Main, UIShipMaterialPage> {
public:
    void SetShip(const std::shared_ptr<ShipItemData>& ship) override;
    void Refresh() { SetShip(std::shared_ptr(mShipItemData)); }

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;

    bool CheckCanSelectMoreItem() override;
    void SetItemSelected(const ShipUpgradeItem& entry, bool selected) override;
    void OnShipSortOrder(ShipsOrderType sortType) override;

    void OnShipUpdate(const std::shared_ptr<ShipItemData>& ship);
    void OnAllAvailableRankUpItemsUpdate(const ShipUpgradeItems& entries);
    void OnSelectedRankUpItemsUpdate();
    void UpdateRankUpButton();

    Task<> OnRankLvUpButtonClick();
    void OnShipRankUpRsp(protocol::RetCode ret);
    void ShowResult();
    void OnRankUpCompleteFadeOut();

    ShipRankUpViewProxy* mViewProxy = nullptr;
    std::shared_ptr<ShipItemData> mShipItemData;
    bool mIsPlayingRankUpAnim = false;
};
