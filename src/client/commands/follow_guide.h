// How scripts and tests follow a tutorial: the player taps where a finger points, and through dialogs and stories, and
// nowhere else.
#pragma once

void TapWhereAsked();  // once, if he is asked to by now
