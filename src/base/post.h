// Passes calls from other threads to the main thread, which runs them once per frame and in order.
#pragma once

#include "base/tracked.h"

// Can be called from any thread.
void Post(Callback<void()> call);

// Called by the frame loop in the update step. Calls posted meanwhile wait for the next frame.
void RunPosted();

// Called at the end, when the other threads have ended.
void DropPosted();
