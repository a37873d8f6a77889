/*
 * Takes the count from the chat service and refreshes when chat is received or read, or when the
 * fleet's information changes.
 */
#include "ui/chat/chat_red_point.h"

#include "net/system_event_manager.h"
#include "services/chat/chat_manager.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

int ChatButtonRedPoint::GetNum() {
    return ChatManager::Instance().Server().GetRedPointNum(protocol::ChatChannelType_Fleet);
}

void ChatButtonRedPoint::OnRegister() {
    // All three subscriptions are registered under this object, so it must exist before them. It
    // lasts until OnRemove resets it.
    mListener = std::make_unique<Tracked>();
    for (const EventType type : {EventType::CHAT_RECEIVED, EventType::CHAT_READ})
        SystemEventManager::Instance().RegisterEvent(type, mListener.get(), [this](const SystemEvent&) { Refresh(); });
    Service<UserService>().OnFleetInfoUpdate.Append(mListener.get(), [this] { Refresh(); });
}

void ChatButtonRedPoint::OnRemove() {
    RedPointBaseController::OnRemove();
    mListener = nullptr;
}
