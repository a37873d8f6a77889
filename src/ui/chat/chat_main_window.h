// The chat window. ChatServer keeps the messages.
#pragma once

#include "services/chat/chat_server.h"
#include "ui/framework/ui_window.h"

class UIChatPlayerOperateListView;

namespace common {
class UI_Chat_Main;
class UI_Chat_Main_Transition;
class UI_Chat_MsgItem;
}  // namespace common

class UIChatMainWindow : public WindowOf<common::UI_Chat_Main_Transition> {
public:
    static std::string AgeText(int64_t seconds);

private:
    common::UI_Chat_Main& Main() const;
    void Init() override;
    void OnShow() override;
    void OnHide() override;

    // --- Channels
    void OnTabClick();
    void ReadMessages();
    void OnLanguageClick();
    void ShowLanguage();

    // --- The messages
    void OnCurrentChannelMessageUpdate(int64_t channelId, const ChatMessages& lines);
    void RefreshList();
    void RenderLine(int index, ui::Object& item);
    void RenderSpeech(const ChatMessage& line, common::UI_Chat_MsgItem& row);
    void ScrollChatListToBottom();
    void OnScroll();
    void HoldScroll();
    void ReleaseScroll() { dontScroll = false; }
    void Send();

    // --- Taps on messages
    void OnPlayerClick(ui::EventContext& context);
    void OnTouchBegin(ui::EventContext& context);
    void OnCrewOrShipClick(ui::EventContext& context);

    ChatMessages mChatMessages;
    int64_t mLastChatTs = 0;  // when the player last sent a message
    bool dontScroll = false;  // true while a finger touches the messages, and a few seconds longer
    bool mReadsBack = false;  // whether the player has scrolled up to older messages
    UIChatPlayerOperateListView* mChatPlayerOperateListView = nullptr;
};
