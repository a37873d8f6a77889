// Hides a window's panels and the top bar.
#pragma once

namespace ui {
class Transition;
}

void PlayShipFullScreen(ui::Transition& panelsLeave, bool fullScreen);
