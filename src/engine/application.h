// The running program as a whole.
#pragma once

void QuitApplication();  // as if the player had closed its window
