/*
 * Adds to the generated-style layout class a SetData method that fills it from a player's brief.
 */
#pragma once

#include "protocol/player/player.pb.h"
#include "ui/siege/UI_Component_FleetSiege_User_Layout.h"

namespace siege {

class UI_Component_FleetSiege_User : public UI_Component_FleetSiege_User_Layout {
public:
    void SetData(const protocol::PlayerBriefInfo& brief);
};

}  // namespace siege
