/*
 * Passes the listeners collected in Targets on to Handlers and looks up initial progress.
 */
#include "sandbox/books/targets.h"

namespace sandbox {

int64_t CountAtStart(Player& player, const task_target_raw& target) {
    const auto& counts = Targets::Instance().mAtStart;
    const auto found = counts.find(static_cast<TaskType>(target.type));
    return found == counts.end() ? 0 : found->second(player, target);
}

// A named function, because Targets befriends it to open its private mListeners.
void HearDeeds(Handlers& handlers) {
    for (const auto& [deed, listener] : Targets::Instance().mListeners) handlers.listeners[deed].push_back(listener);
}

GATHERED(Handlers& handlers) { HearDeeds(handlers); }

}  // namespace sandbox
