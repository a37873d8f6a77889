// Lets the player rate the game: in the store's own dialog, or on its page if there is none.
#pragma once

#include "base/task.h"

namespace RateUtility {

Task<> OpenStoreRatePageWithMono(Tracked& mono);  // stops if this object is destroyed

}  // namespace RateUtility
