// The badges of the siege's main window.
#pragma once

#include "ui/red_point/red_point_base_controller.h"

// The player can still set a reserve, and has none.
class RedPoint_FleetSiege_ExtraTeam : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
    void OnRegister() override;
    void OnRemove() override;
};

// Rewards wait that he may take.
class RedPoint_FleetSiege_Result : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
    void OnRegister() override;
    void OnRemove() override;
};
