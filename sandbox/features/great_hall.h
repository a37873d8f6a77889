// The deed of the Great Hall.
#pragma once

namespace sandbox {

struct UpgradedGreatHall {};  // by one level of one track

}  // namespace sandbox
