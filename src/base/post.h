// Passes calls from other threads to the main thread, which runs them once per frame and in order.
#pragma once

#include "base/tracked.h"

// Can be called from any thread.
void Post(Callback<void()> call);

// Called by the frame loop in the update step. Calls posted meanwhile wait for the next frame.
void RunPosted();

// Discards the calls that still wait. Called when the program ends and the other threads have stopped.
void DropPosted();
