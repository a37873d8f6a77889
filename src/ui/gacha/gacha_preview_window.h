// The ships in one pool. SetData takes the pool's id, a uint32_t.
#pragma once

#include "ui/framework/ui_window.h"

namespace lobby {
class UI_GachaPreview_Main;
}

class UIGachaPreviewWindow : public WindowOf<lobby::UI_GachaPreview_Main> {
public:
    void SetData(std::any data) override;
    bool ShouldDestroyOnHide() const override { return false; }

private:
    void Init() override;
};
