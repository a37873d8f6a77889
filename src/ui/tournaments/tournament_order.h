// The order in which tournaments are listed.
#pragma once

#include "services/activities/activity_service.h"

// Those that run, the newest first; then those that are announced; then those whose rewards can still be claimed.
ActivityService::Activities TournamentsInOrder();
