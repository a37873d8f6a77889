// Another player's card.
#pragma once

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"
#include "protocol/ret_code.pb.h"
#include "ui/framework/ui_window.h"

struct PlayerCardInfoData;

namespace lobby {
class UI_View_UserInfo_Main_Transition;
}

class UICheckUserInfoWindow : public WindowOf<lobby::UI_View_UserInfo_Main_Transition> {
public:
    using Card = std::shared_ptr<PlayerCardInfoData>;

    static void ShowPlayerInfo(Card card);  // does nothing for the player's own card
    static Task<> ShowChatPlayerInfo(uint64_t playerId);
    // Offers the available actions on a member of this fleet, or on the player's own membership.
    static Task<> ShowFleetPlayerInfo(protocol::FleetInfo fleet, protocol::FleetMemberInfo member, Card card);

    void SetPlayerData(Card card);
    void SetChatPlayerInfo(Card card);
    void SetFleetPlayerInfo(const protocol::FleetInfo& fleet, const protocol::FleetMemberInfo& member, Card card);

private:
    void Init() override;
    void OnShow() override;
    void ShowDefenceTeam();

    // --- Available actions: the pages of m_c3
    bool MayInvite() const;
    bool MayManage(const protocol::FleetMemberInfo& member);
    template <class Answer>
    void HideAfterSuccess(const Answer& answer) {
        if (answer.ret() == protocol::RcOk) Hide();
    }
    Task<> OnFleetInviteButtonClick();
    void OnFleetLeaveButtonClick();
    Task<> OnFleetCancelCloseButtonClick();
    void OnFleetChangePosButtonClick();
    void OnFleetRemoveMemberButtonClick();

    Card mPlayerCardInfoData;
    protocol::FleetInfo mFleetInfo;  // only set for a member of the player's fleet
    protocol::FleetMemberInfo mFleetMemberInfo;
    int mPlayerCurrentPos = protocol::FleetPos3;
};
