// Shows the latest chat message for ten seconds, in the lobby and in battles.
#pragma once

#include "services/chat/chat_server.h"
#include "ui/framework/ui_view.h"

namespace common {
class UI_Broadcast_Msgbox;
}

class UIChatBoxView : public ViewOf<common::UI_Broadcast_Msgbox> {
public:
    void Hide();  // until the next message

private:
    void Init() override;
    void OnShow() override;
    void ShowLastChatMsg(const ChatMessages& lines);
    void OnBoxClick();
};

bool IsBattleSceneOpen();  // during a battle, the chat must not open other windows
