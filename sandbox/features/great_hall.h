#pragma once

namespace sandbox {

struct UpgradedGreatHall {};  // reported (see books/deeds.h) when a bonus has gained a level

}  // namespace sandbox
