// Opens the windows of events.
#pragma once

struct ActivityInfo;

void OpenEvent(ActivityInfo& event);
void OpenEvents();  // opens the list, or the event if there is only one and it has begun
