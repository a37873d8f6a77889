// Hides a window's panels and the top bar, so that only the ship is visible.
#pragma once

namespace ui {
class Transition;
}

void PlayShipFullScreen(ui::Transition& panelsLeave, bool fullScreen);
