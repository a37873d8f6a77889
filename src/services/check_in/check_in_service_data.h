/*
 * Holds the check-in record, which is empty until one is stored.
 */
#pragma once

#include <optional>

#include "protocol/activity/checkin_and_shop_data.pb.h"

struct CheckInServiceData {
    std::optional<protocol::CheckinInfo> CheckInInfo;
};
