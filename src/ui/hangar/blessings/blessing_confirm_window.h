// Asks before a ship gets her first blessing, which is free, or another one, which may have a price.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_BlessingSelectConfirm;
}

class ShipItemData;
struct ship_blessing_info_raw;

struct BlessingChangeModel {
    std::shared_ptr<::ShipItemData> ShipItemData;
    const ship_blessing_info_raw* To = nullptr;
};

bool TryShowLackFor(const BlessingChangeModel& change);  // true: the player cannot pay, and is told

class UIBlessingSelectConfirmWindow : public WindowOf<lobby::UI_BlessingSelectConfirm> {
public:
    static void Ask(const BlessingChangeModel& change, Callback<void()> onConfirm);

    void SetData(std::any data) override;  // a BlessingChangeModel
    Callback<void()> OnConfirmSelect;

private:
    void Init() override;
    void OnHide() override;
    void OnConfirmClick();

    BlessingChangeModel mChange;
};
