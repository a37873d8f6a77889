// Founding a fleet: its name, its tag and the language that its members speak.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_Create_Page;
}

class UIFleetCreateView : public ViewOf<lobby::UI_Create_Page> {
private:
    void Init() override;
    void OnShow() override;
    Task<> OnCreateFleetButtonClick();
};
