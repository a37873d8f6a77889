// Extracts the configuration database from its bundle, and opens it.
#pragma once

#include "base/task.h"

// Returns whether the database is open. Replaces a damaged file.
Task<bool> OpenPackedConfigDatabase();
bool OpenPackedConfigDatabaseNow();

bool IsConfigDatabaseOpen();
