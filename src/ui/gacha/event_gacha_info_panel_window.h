// The rules and ships of a gold pool, which is an event pool whose points buy ships and items. SetData takes a
// protocol::GachaInfoRaw.
#pragma once

#include "ui/framework/ui_window.h"

namespace protocol {
class GachaInfoRaw;
}

namespace lobby {
class UI_EventGachaInfo_Main;
}

class UIEventGachaInfoPanelWindow : public WindowOf<lobby::UI_EventGachaInfo_Main> {
public:
    void SetData(std::any data) override;

private:
    void Init() override;
};
