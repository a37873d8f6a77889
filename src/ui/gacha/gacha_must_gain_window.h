// The rules of an offer that guarantees a ship after a number of summons.
#pragma once

#include "ui/common/ui_toast_window_base.h"

namespace protocol {
class GachaObtainShipActivityInfoConfig;
}
namespace lobby {
class UI_GachaMustGain_Main;
}

class UIGachaMustGainWindow : public WindowOf<lobby::UI_GachaMustGain_Main, UIToastWindowBase> {
public:
    // `index` is the pool's GachaItemModel::BagId.
    void SetMustGain(int index, const protocol::GachaObtainShipActivityInfoConfig& config);

private:
    void OnBlankClicked(ui::EventContext& context) override;
};
