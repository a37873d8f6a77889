#pragma once

namespace sandbox {

struct ChangedName {};
struct ChangedAvatar {};

}  // namespace sandbox
