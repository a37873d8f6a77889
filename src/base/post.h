// The road from other threads to the game: what they post runs on the main thread, once per frame and in order.
#pragma once

#include "base/tracked.h"

// From any thread.
void Post(Callback<void()> call);

// The frame loop calls it at the update step. What is posted meanwhile waits for the next frame.
void RunPosted();

// At the end, when the other threads have ended.
void DropPosted();
