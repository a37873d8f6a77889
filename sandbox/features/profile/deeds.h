// What a player changes about himself.
#pragma once

namespace sandbox {

struct ChangedName {};
struct ChangedAvatar {};

}  // namespace sandbox
