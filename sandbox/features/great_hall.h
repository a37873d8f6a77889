// The deed of the Great Hall.
#pragma once

namespace sandbox {

struct UpgradedGreatHall {};  // one track by one level

}  // namespace sandbox
