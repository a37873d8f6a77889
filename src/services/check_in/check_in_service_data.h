// How far the player has come with the daily check-in.
#pragma once

#include <optional>

#include "protocol/activity/checkin_and_shop_data.pb.h"

struct CheckInServiceData {
    std::optional<protocol::CheckinInfo> CheckInInfo;
};
