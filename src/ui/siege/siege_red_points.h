/*
 * Declares the siege's red points, which pair a visibility test with the events that repeat it.
 */
#pragma once

#include "ui/red_point/red_point_base_controller.h"

// Shown during preparation if the player has no reserve team.
class RedPoint_FleetSiege_ExtraTeam : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
    void OnRegister() override;
    void OnRemove() override;
};

// Shown while there is a siege reward and the player can take it.
class RedPoint_FleetSiege_Result : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
    void OnRegister() override;
    void OnRemove() override;
};
