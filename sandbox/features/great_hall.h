// The Great Hall's deed.
#pragma once

namespace sandbox {

struct UpgradedGreatHall {};  // one of its tracks, by a level

}  // namespace sandbox
