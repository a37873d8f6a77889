#include "ui/tournaments/tournament_order.h"

#include <algorithm>
#include <tuple>

#include "services/service_manager.h"

ActivityService::Activities TournamentsInOrder() {
    ActivityService::Activities tournaments = Service<ActivityService>().GetTournamentsActivityInfos();
    std::ranges::stable_sort(tournaments, {}, [](const ActivityInfo* activity) {
        const auto& head = activity->record.activity_head();
        if (activity->IsActive()) return std::tuple(0, -int64_t{head.start_time()});
        if (!activity->IsValid()) return std::tuple(1, int64_t{head.start_time()});
        return std::tuple(2, int64_t{head.end_time()});
    });
    return tournaments;
}
