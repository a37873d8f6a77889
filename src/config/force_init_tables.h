// Everything that tables derive from their rows: lists, limits, indices.
#pragma once

// Does it once, and again when it is forced to: an update has brought other rows.
void ForceInitTables(bool forceInit);
