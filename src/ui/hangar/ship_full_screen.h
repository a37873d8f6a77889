// Lets the player see nothing but the ship: a window's transition takes its panels away, and the top bar goes too.
#pragma once

namespace ui {
class Transition;
}

void PlayShipFullScreen(ui::Transition& panelsLeave, bool fullScreen);
