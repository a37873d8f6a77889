// Opens the windows of events.
#pragma once

struct ActivityInfo;

void OpenEvent(ActivityInfo& event);  // opens the event's own window
void OpenEvents();                    // opens the list, or the only event if it has begun
