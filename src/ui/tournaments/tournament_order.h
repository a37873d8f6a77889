#pragma once

#include "services/activities/activity_service.h"

// Returns active tournaments first, then announced ones, then those with claimable rewards.
ActivityService::Activities TournamentsInOrder();
