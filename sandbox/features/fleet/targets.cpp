// Defines how player actions in fleets count for the targets of tasks.
#include "sandbox/books/targets.h"

#include "sandbox/features/fleet/deeds.h"
#include "sandbox/features/fleet/fleet.h"

namespace sandbox {
namespace {

GATHERED(Targets& targets) {
    targets.Count<CheckedInWithFleet>(TaskType::FleetCheckin,
                                      [](const auto&, const task_target_raw&) -> int64_t { return 1; });
    targets.Count<GotFleetStars>(TaskType::GainFleetActivity,
                                 [](const auto& got, const task_target_raw&) -> int64_t { return got.count; });
    targets.Measure<JoinedFleet>(TaskType::InFleet, [](Player& player, const task_target_raw&) -> int64_t {
        return FleetOf(player) != nullptr;
    });
}

}  // namespace
}  // namespace sandbox
