// Passes calls from other threads to the main thread, which runs them in order, once per frame.
#pragma once

#include "base/tracked.h"

void Post(Callback<void()> call);

// Calls posted while it runs wait for the next frame.
void RunPosted();

// Called at the end of the program, after the other threads have stopped.
void DropPosted();
