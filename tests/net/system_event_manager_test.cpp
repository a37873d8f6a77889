#include "net/system_event_manager.h"

#include <gtest/gtest.h>

#include <thread>

TEST(SystemEventManager, DeliversEventsOfAllThreadsInItsUpdate) {
    struct Listener : Tracked {
        std::string heard;
        void OnEvent(const SystemEvent& event) {
            heard += event.ErrorMsg;
            if (event.ErrorMsg == "b")
                SystemEventManager::Instance().RaiseBuildinEvent({.Type = EventType::CHAT_READ, .ErrorMsg = "c"});
        }
    } listener;
    auto& events = SystemEventManager::Instance();
    for (const EventType type : {EventType::CHAT_READ, EventType::CHAT_READ, EventType::CHAT_RECEIVED})
        events.RegisterEvent(type, &listener, &Listener::OnEvent);
    events.UnregisterEvent(EventType::CHAT_READ, &listener, &Listener::OnEvent);
    events.RaiseBuildinEvent({.Type = EventType::CHAT_READ, .ErrorMsg = "a"});
    std::thread([&] { events.RaiseBuildinEvent({.Type = EventType::CHAT_READ, .ErrorMsg = "b"}); }).join();
    events.RaiseBuildinEvent({.Type = EventType::DISCONNECTED, .ErrorMsg = "nobody listens"});
    EXPECT_EQ(listener.heard, "");
    events.Update();
    EXPECT_EQ(listener.heard, "abc");
    DestroySingletons();
}
