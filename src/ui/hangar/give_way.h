// Closes a pop-up of the portal when the player taps a ship's card in it, which opens the ship's window. Call this in
// the pop-up's Init. Other pop-ups are only hidden until the ship's window closes (UIShipInfoWindow::Show).
#pragma once

class UIWindow;

void GiveWayToShipWindow(UIWindow& popUp);
