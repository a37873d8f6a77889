// Where a player rates the game: in the store's own dialog, or on its page when there is none.
#pragma once

#include "base/task.h"

namespace RateUtility {

Task<> OpenStoreRatePageWithMono(Tracked& mono);  // ends with this object

}  // namespace RateUtility
