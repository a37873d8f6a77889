// What tasks, events and tournaments ask for: the rows of task_target that the servers count. A feature tells once how
// its deeds count for a type of target, and then nobody else needs to know them:
//
//     GATHERED(Targets& targets) {
//         targets.Count(TaskType::ShipFusion, [](const FusedShip&, const task_target_raw&) { return 1; });
//         targets.Measure<ReachedLevel>(TaskType::RoleLv, [](Player& player, const task_target_raw&) { return … });
//     }
//
// Who has targets hears Progress, and begins each of them with CountAtStart.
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

// A deed, told after each that counts for some targets.
struct Progress {
    TaskType type;
    std::function<int64_t(const task_target_raw& target, int64_t before)> count;

    // It never falls, and stays as it was for a target that this is not about.
    int64_t CountAfter(const task_target_raw& target, int64_t before) const {
        return target.type == static_cast<int>(type) ? std::max(before, count(target, before)) : before;
    }
};

// What he has of it already; 0 for what is counted from now on.
int64_t CountAtStart(Player& player, const task_target_raw& target);

class Targets : public Singleton<Targets> {
public:
    Targets() { RunGathered(*this); }

    // Each such deed adds so much.
    template <class Deed>
    void Count(TaskType type, int64_t (*amount)(const Deed&, const task_target_raw&)) {
        Hear<Deed>([type, amount](Player& player, const void* deed) {
            Did(player, Progress{type, [&](const task_target_raw& target, int64_t before) {
                                     return before + amount(*static_cast<const Deed*>(deed), target);
                                 }});
        });
    }

    // The count is what he has by now, and such deeds change it.
    template <class... Deeds>
    void Measure(TaskType type, int64_t (*amount)(Player&, const task_target_raw&)) {
        mAtStart[type] = amount;
        (Hear<Deeds>([type, amount](Player& player, const void*) {
             Did(player,
                 Progress{type, [&](const task_target_raw& target, int64_t) { return amount(player, target); }});
         }),
         ...);
    }

    // Deeds add to the count, but what he did before it was asked for counts, too.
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
