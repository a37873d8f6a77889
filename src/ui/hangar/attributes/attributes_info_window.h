// Explains the attributes, and shows which sources contribute to a ship's values.
#pragma once

#include "ui/framework/ui_window.h"

class ShipItemData;

namespace lobby {
class UI_AttrDesc;
class UI_AttrDetail;
class UI_TotalAttribute_Main;
}  // namespace lobby

class UIAttrDescView : public ViewOf<lobby::UI_AttrDesc> {};

// Shows the ship last passed to ShipPowerCalculator.
class UIAttrDetailView : public ViewOf<lobby::UI_AttrDetail> {
    void OnShow() override;
};

class UIAttributesInfoWindow : public WindowOf<lobby::UI_TotalAttribute_Main> {
public:
    static void ShowFor(const std::shared_ptr<ShipItemData>& ship, bool showDetail);
    void SetShowAttrDetail(bool showAttrDetail);
    void OnClickTotalAttr();
    void OnClickAttrDesc();

private:
    void Init() override;

    template <class Page>
    void MakePageOnce(ui::Loader& host);
};
