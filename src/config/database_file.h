// The file of the configuration database: taken out of its bundle once, opened for the whole run.
#pragma once

#include "base/task.h"

// True when it is open. A new version of the bundle gets a file of its own, and a damaged file is written anew.
Task<bool> OpenPackedConfigDatabase();
bool OpenPackedConfigDatabaseNow();  // within the call

bool IsConfigDatabaseOpen();
