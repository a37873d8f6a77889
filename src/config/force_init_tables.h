// Everything that tables derive from their rows: lists, limits, indices.
#pragma once

// Does it once for each database that is opened, and again when it is forced to.
void ForceInitTables(bool forceInit);
