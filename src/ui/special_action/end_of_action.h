// Makes the player leave a special action's windows when the action closes.
#pragma once

#include "base/tracked.h"

class WhileShown;
struct special_action_info_raw;

void WatchEndOfAction(WhileShown& window, const special_action_info_raw* action, const Callback<void()>& leave);
