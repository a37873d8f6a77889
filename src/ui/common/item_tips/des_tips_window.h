// Shows a description next to a touched object.
#pragma once

#include "ui/common/ui_toast_window_base.h"

namespace common {
class UI_TipsDesc_Main_Transition;
class UI_TipsDesc_Main;
}  // namespace common

class UIDesTipsWindow : public WindowOf<common::UI_TipsDesc_Main_Transition, UIPlacedTipWindow> {
public:
    void SetDesc(const std::string& desc);

private:
    void Init() override;

    common::UI_TipsDesc_Main* mPanel = nullptr;
};
