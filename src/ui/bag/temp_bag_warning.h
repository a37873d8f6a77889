// Warns the player when further ships or crews would find no place at all. False, and no box, when there is no need.
#pragma once

#include "base/tracked.h"

bool TryShowTempBagFullMessageBox(Callback<void()> onConfirm, Callback<void()> onCancel = {});
