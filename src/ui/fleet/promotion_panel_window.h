// Lets the leader change a member's position. Another window confirms a change of leader.
#pragma once

#include <memory>

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"
#include "ui/framework/ui_window.h"

struct PlayerCardInfoData;

namespace lobby {
class UI_PromotionPanel_Transition;
}

class UIPromotionPanelWindow : public WindowOf<lobby::UI_PromotionPanel_Transition> {
public:
    void SetMember(const protocol::FleetMemberInfo& member, std::shared_ptr<PlayerCardInfoData> card);

private:
    void Init() override;
    void UpdateFleetPositionList();
    Task<> OnConfirmButtonClick();

    protocol::FleetMemberInfo mMemberInfo;
    std::shared_ptr<PlayerCardInfoData> mPlayerCardInfoData;
};
