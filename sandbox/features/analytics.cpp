/*
 * Keeps what clients report for analytics in the single ClientReports object, shared by all
 * players: events are appended, and the oldest is dropped beyond 1000, while new ids replace the
 * previous ones.
 */
#include "sandbox/features/analytics.h"

#include "sandbox/handlers.h"

namespace sandbox {
namespace {

constexpr size_t kMostClientEvents = 1000;

void NoteClientEvent(Player& player, const protocol::ThinkingDataClientTrackNtfMsg& notice) {
    auto& events = ClientReports::Instance().events;
    events.push_back(notice.data());
    if (events.size() > kMostClientEvents) events.pop_front();
    // Listeners get the event from the notice, not from the queue.
    Did(player, notice.data());
}

void NoteClientIds(Player&, const protocol::ClientUpdateDistinctNtfMsg& notice) {
    ClientReports::Instance().ids = notice;
}

GATHERED(Handlers& handlers) {
    handlers.Add(NoteClientEvent);
    handlers.Add(NoteClientIds);
}

}  // namespace
}  // namespace sandbox
