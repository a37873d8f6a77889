#include "net/system_event_manager.h"

void SystemEventManager::Update() {
    for (SystemEvent event; mEventQueue.try_dequeue(event);) mListeners[event.Type].Raise(event);
}
