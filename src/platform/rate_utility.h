// Lets the player rate the game in the store's own dialog, or on its page if there is no dialog.
#pragma once

#include "base/task.h"

namespace RateUtility {

Task<> OpenStoreRatePageWithMono(Tracked& mono);  // stops if mono is destroyed

}  // namespace RateUtility
