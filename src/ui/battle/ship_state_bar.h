// The bar over a ship. Summoned ships have a shorter one.
#pragma once

#include "ui/battle/state_bar_base.h"

namespace battle {
class UI_ShipBar;
class UI_ShipBarShort;
}  // namespace battle

namespace ui {
class Component;
}

template <class Layout>
class ShipStateBarOf : public UIStateBarBase {
public:
    explicit ShipStateBarOf(Layout& component);
    ui::Component& Shipbar() const;

    void Initialize(ShipObject& hostShip) override;
    void Dispose() override;

private:
    Layout& mUIShipBar;
};

using UIShipStateBar = ShipStateBarOf<battle::UI_ShipBar>;
using UIShipStateBarShort = ShipStateBarOf<battle::UI_ShipBarShort>;
