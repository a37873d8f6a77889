// For pop-ups of the portal with cards of ships; call it in Init. A tap on a card opens the ship's window, and these
// pop-ups close. All others are only hidden until it closes (UIShipInfoWindow::Show).
#pragma once

class UIWindow;

void GiveWayToShipWindow(UIWindow& popUp);
