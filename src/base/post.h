// Passes calls from other threads to the main thread, which runs them once per frame and in order.
#pragma once

#include "base/tracked.h"

// Can be called from any thread.
void Post(Callback<void()> call);

// Called by the frame loop. Calls posted meanwhile wait for the next frame.
void RunPosted();

// Discards waiting calls. Called at the end of the program, after the other threads have stopped.
void DropPosted();
