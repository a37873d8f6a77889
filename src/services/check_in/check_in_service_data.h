// How far the player has come with the daily check-in.
#pragma once

#include <optional>

#include "protocol/activity/checkin_and_shop.pb.h"

// TODO(CheckInService): it makes one at each login, with the answer's checkin_info, and takes that of its own answers.
struct CheckInServiceData {
    std::optional<protocol::CheckinInfo> CheckInInfo;
};
