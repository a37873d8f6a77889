// A chat message in one row: a broadcast, or a player's name and message.
#pragma once

#include "ui/common/UI_Sys_MsgItem_Layout.h"

struct ChatMessage;

namespace common {

class UI_Sys_MsgItem : public UI_Sys_MsgItem_Layout {
public:
    void SetChatMessage(const ChatMessage& message);

private:
    void SetSpeech(const std::string& name, const std::string& words);
    void SetBroadcast(const ChatMessage& message);
};

}  // namespace common
