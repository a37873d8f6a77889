// Initial content of a player's account.
#pragma once

#include "config/role_init_columns.h"

struct role_init_raw : Record<role_init_raw, role_init_columns> {
    static role_init_raw* RoleInitData() { return GetData(1); }
};
