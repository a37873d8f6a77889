// Sort order for lists of tournaments.
#pragma once

#include "services/activities/activity_service.h"

// Active tournaments first, starting with the newest; then announced ones; then those with claimable rewards.
ActivityService::Activities TournamentsInOrder();
