// The deed of the Great Hall.
#pragma once

namespace sandbox {

struct UpgradedGreatHall {};  // the player has raised one track by one level

}  // namespace sandbox
