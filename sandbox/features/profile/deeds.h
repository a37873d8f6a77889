// Deeds (books/deeds.h) about the player's profile.
#pragma once

namespace sandbox {

struct ChangedName {};
struct ChangedAvatar {};

}  // namespace sandbox
