#pragma once

namespace sandbox {

struct UpgradedGreatHall {};  // a deed (see books/deeds.h): one track gained one level

}  // namespace sandbox
