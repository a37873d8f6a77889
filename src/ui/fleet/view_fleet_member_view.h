// The members of another fleet.
#pragma once

#include "protocol/fleet/fleet.pb.h"
#include "ui/framework/ui_view.h"

class FleetMemberPageProxy;

namespace lobby {
class UI_ViewFleet_Member;
}

class UIViewFleetMemberView : public ViewOf<lobby::UI_ViewFleet_Member> {
public:
    // Passes the fleet to the proxy; the view keeps no copy of its own.
    void SetFleet(const protocol::FleetInfo& fleet);

private:
    void Init() override;
    void OnShow() override;
    void OnUpdateMemberList();

    // Null until Init creates it, so nothing may use it earlier.
    FleetMemberPageProxy* mProxy = nullptr;
};
