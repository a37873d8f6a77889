// Opens the windows of events.
#pragma once

struct ActivityInfo;

void OpenEvent(ActivityInfo& event);
void OpenEvents();  // opens the event directly if it is the only one and has begun
