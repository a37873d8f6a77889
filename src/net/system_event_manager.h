// Events that concern the whole client. Any thread can raise them; Update() calls the listeners on the main thread.
#pragma once

#include <concurrentqueue/concurrentqueue.h>

#include <cstdint>
#include <map>
#include <string>

#include "base/event.h"
#include "framework/manager_base.h"

enum class EventType {
    DISCONNECTED = 0,
    TRY_RECONNECT = 1,
    CHAT_DISCONNECTED = 2,
    CHAT_RECEIVED = 3,
    CHAT_READ = 4,
    SHOW_SHIPINFO_WINDOW = 10,
    HIDE_SHIPINFO_WINDOW = 11,
};

struct SystemEvent {
    EventType Type;
    int ErrorCode = 0;  // for a disconnect: the socket error that caused it
    std::string ErrorMsg;
    bool IsManuallyDisconnect = false;  // the client itself has ended the connection
    int64_t TimeStamp = 0;              // time of the newest chat message that was read
};

class SystemEventManager : public ManagerBase<SystemEventManager> {
public:
    void RaiseBuildinEvent(SystemEvent event) { mEventQueue.enqueue(std::move(event)); }

    template <class T, class Function>
    void RegisterEvent(EventType type, T* receiver, Function listener) {
        mListeners[type].Append(receiver, std::move(listener));
    }
    template <class T, class Function>
    void UnregisterEvent(EventType type, T* receiver, const Function& listener) {
        mListeners[type].Remove(receiver, listener);
    }

    void Update() override;

private:
    moodycamel::ConcurrentQueue<SystemEvent> mEventQueue;
    std::map<EventType, Event<const SystemEvent&>> mListeners;
};
