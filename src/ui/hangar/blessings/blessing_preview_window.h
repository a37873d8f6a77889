/*
 * Declares a toast window that shows a ship's blessing, with a button on request.
 */
#pragma once

#include "ui/common/ui_toast_window_base.h"

namespace lobby {
class UI_BlessingInfoPreview;
}

class ShipItemData;
class UIShipBlessingInfoView;

class UIShipBlessingInfoPreviewWindow : public WindowOf<lobby::UI_BlessingInfoPreview, UIToastWindowBase> {
public:
    void SetData(const std::shared_ptr<ShipItemData>& ship, bool showButton);
    using UIWindow::SetData;

    /* Set it again for each showing, since hiding clears it. */
    Callback<void()> OnSelectButtonClicked;

private:
    void Init() override;
    void OnHide() override;
    void OnBlankClicked(ui::EventContext& context) override;

    /* Created in Init, which must have run before SetData. */
    UIShipBlessingInfoView* mShipBlessingInfoView = nullptr;
};
