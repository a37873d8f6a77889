// Counts the player's progress towards targets (rows of task_target) of tasks, events and tournaments. Features
// register which player actions count for a type of target:
//
//     GATHERED(Targets& targets) {
//         targets.Count(TaskType::ShipFusion, [](const FusedShip&, const task_target_raw&) { return 1; });
//         targets.Measure<ReachedLevel>(TaskType::RoleLv, [](Player& player, const task_target_raw&) { return … });
//     }
//
// A feature whose tasks have targets listens for Progress, and gets the initial progress from CountAtStart.
#pragma once

#include <functional>
#include <map>
#include <typeindex>
#include <vector>

#include "base/gathered.h"
#include "base/singleton.h"
#include "config/task_target_raw.h"
#include "config/task_types.h"
#include "sandbox/handlers.h"

namespace sandbox {

// Reported after a player action (see deeds.h) that counts for task targets of `type`.
struct Progress {
    TaskType type;
    std::function<int64_t(const task_target_raw& target, int64_t before)> count;

    // Returns the new progress towards a target, which never decreases.
    int64_t CountAfter(const task_target_raw& target, int64_t before) const {
        return target.type == static_cast<int>(type) ? std::max(before, count(target, before)) : before;
    }
};

// The initial progress. 0 if only later player actions count.
int64_t CountAtStart(Player& player, const task_target_raw& target);

class Targets : public Singleton<Targets> {
public:
    Targets() { RunGathered(*this); }

    // Each reported player action of the type Deed adds amount(deed, row) to the progress of targets with this
    // TaskType.
    template <class Deed>
    void Count(TaskType type, int64_t (*amount)(const Deed&, const task_target_raw&)) {
        Hear<Deed>([type, amount](Player& player, const void* deed) {
            Did(player, Progress{type, [&](const task_target_raw& target, int64_t before) {
                                     return before + amount(*static_cast<const Deed*>(deed), target);
                                 }});
        });
    }

    // Each reported player action of the types Deeds sets the progress of targets with this TaskType to
    // amount(player, row), such as the player's level.
    template <class... Deeds>
    void Measure(TaskType type, int64_t (*amount)(Player&, const task_target_raw&)) {
        mAtStart[type] = amount;
        (Hear<Deeds>([type, amount](Player& player, const void*) {
             Did(player,
                 Progress{type, [&](const task_target_raw& target, int64_t) { return amount(player, target); }});
         }),
         ...);
    }

    // Sets the initial progress towards targets of this type, so that earlier player actions count too.
    void CountFromStart(TaskType type, int64_t (*amount)(Player&, const task_target_raw&)) { mAtStart[type] = amount; }

private:
    friend int64_t CountAtStart(Player& player, const task_target_raw& target);
    friend void HearDeeds(Handlers& handlers);

    using Listener = std::function<void(Player&, const void* deed)>;
    template <class Deed>
    void Hear(Listener listener) {
        mListeners.emplace_back(typeid(Deed), std::move(listener));
    }

    std::vector<std::pair<std::type_index, Listener>> mListeners;
    std::map<TaskType, int64_t (*)(Player&, const task_target_raw&)> mAtStart;
};

}  // namespace sandbox
