// Another player's card: who he is, his fleet, and the ships that defend him.
#pragma once

#include "ui/framework/ui_window.h"

struct PlayerCardInfoData;

namespace lobby {
class UI_View_UserInfo_Main_Transition;
}

class UICheckUserInfoWindow : public WindowOf<lobby::UI_View_UserInfo_Main_Transition> {
public:
    using Card = std::shared_ptr<PlayerCardInfoData>;

    static void ShowPlayerInfo(Card card);  // nothing for the player's own
    static void ShowChatPlayerInfo(Card card);
    // TODO(FleetService): ShowFleetPlayerInfo and SetFleetPlayerInfo, which offer what can be done with a member.

    void SetPlayerData(Card card);
    void SetChatPlayerInfo(Card card);

private:
    void Init() override;
    void ShowDefenceTeam();

    Card mPlayerCardInfoData;
};
