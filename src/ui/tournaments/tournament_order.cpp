/*
 * Sorts the tournaments of the ActivityService by PlaceAmongEvents, keeping those of equal place
 * in the service's own order.
 */
#include "ui/tournaments/tournament_order.h"

#include <algorithm>

#include "services/service_manager.h"
#include "ui/activities/event_times.h"

ActivityService::Activities TournamentsInOrder() {
    ActivityService::Activities tournaments = Service<ActivityService>().GetTournamentsActivityInfos();
    std::ranges::stable_sort(tournaments, {}, PlaceAmongEvents);
    return tournaments;
}
