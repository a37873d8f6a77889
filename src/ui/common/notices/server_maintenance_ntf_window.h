// Announces server maintenance and counts down to its start.
#pragma once

#include "ui/framework/ui_window.h"

namespace protocol {
class MaintenanceInfo;
}

namespace common {
class UI_Server_Maintenance_Notify;
}

class UIServerMaintenanceNtfWindow : public WindowOf<common::UI_Server_Maintenance_Notify> {
public:
    void SetData(std::any data) override;  // a protocol::MaintenanceInfo*

private:
    void Init() override;
};
