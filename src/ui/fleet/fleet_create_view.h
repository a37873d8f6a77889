/*
 * The page that gathers the data for a new fleet and sends the request.
 */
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
