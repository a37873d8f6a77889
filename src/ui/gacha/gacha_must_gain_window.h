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
    void SetMustGain(int index, const protocol::GachaObtainShipActivityInfoConfig& config);  // index: the pool's BagId

private:
    void OnBlankClicked(ui::EventContext& context) override;
};
