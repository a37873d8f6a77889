// Deed (see books/deeds.h): the player has upgraded the Great Hall.
#pragma once

namespace sandbox {

struct UpgradedGreatHall {};  // by one level of one track

}  // namespace sandbox
