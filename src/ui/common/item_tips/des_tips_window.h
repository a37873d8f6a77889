// A description beside what the player has touched.
#pragma once

#include "ui/common/ui_toast_window_base.h"

namespace common {
class UI_TipsDesc_Main_Transition;
class UI_TipsDesc_Main;
}  // namespace common

class UIDesTipsWindow : public WindowOf<common::UI_TipsDesc_Main_Transition, UIToastWindowBase> {
public:
    void SetDesc(const std::string& desc);
    // The first number of each pair is a place on the target, the second one on the panel, from 0 to 1: they meet
    // there.
    void SetPosition(const ui::Object& target, const Vector2& horizontalAlign, const Vector2& verticalAlign);

private:
    void Init() override;
    void OnBlankClicked(ui::EventContext& context) override;

    common::UI_TipsDesc_Main* mPanel = nullptr;
};
