// Asks for confirmation before a ship gets its first blessing, which is free, or a different one.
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

// Returns true, and shows what is missing, if the player cannot pay.
bool TryShowLackFor(const BlessingChangeModel& change);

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
