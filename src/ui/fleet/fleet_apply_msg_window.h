/*
 * A popup for one application: the caller fills it with SetPlayer and learns the decision through
 * OnAccept or OnRefuse.
 */
#pragma once

#include "ui/fleet/fleet_apply_list_window_proxy.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_ApplyMsg_Panel_Transition;
}

class UIFleetApplyMsgWindow : public WindowOf<lobby::UI_ApplyMsg_Panel_Transition> {
public:
    void SetPlayer(const FleetApplyListWindowProxy::Item& item);
    Callback<void()> OnAccept, OnRefuse;

private:
    void Init() override;
};
