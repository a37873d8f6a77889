// The ways to the events, for whoever leads there.
#pragma once

struct ActivityInfo;

void OpenEvent(ActivityInfo& event);  // its own window
void OpenEvents();                    // the list, or the only event; nothing while that one has not begun
