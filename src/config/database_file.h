// The file of the configuration database: extracted from its bundle once, open during the whole run.
#pragma once

#include "base/task.h"

// Returns whether it is open. A new version of the bundle gets a new file, and a damaged file is replaced.
Task<bool> OpenPackedConfigDatabase();
bool OpenPackedConfigDatabaseNow();  // synchronous

bool IsConfigDatabaseOpen();
