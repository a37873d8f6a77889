// Follows a tutorial: taps only where a finger points, and through dialogs and stories.
#pragma once

void TapWhereAsked();
