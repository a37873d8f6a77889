// The marks on the shop's button: one for free goods, and a red dot for unclaimed rewards of bundles.
#pragma once

#include "ui/red_point/red_point_base_controller.h"

class ShopButtonRedPointController : public RedPointBaseController {
public:
    ShopButtonRedPointController(ui::Object* redPoint, ui::Object* freePoint);

    void OnRegister() override;
    void OnRemove() override;
    bool GetVisible() override;
    void Refresh() override;

private:
    Ref<ui::Object> mRedPoint, freepPoint;
    bool hasFree = false;
    int mTimerId = -1;
};
