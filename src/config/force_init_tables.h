// Initialises everything derived from table rows.
#pragma once

// Runs once for each opened database, and again if forced.
void ForceInitTables(bool forceInit);
