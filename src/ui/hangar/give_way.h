// Closes a pop-up of the portal when a tap on a ship's card in it opens the ship's window. Call this in the pop-up's
// Init.
#pragma once

class UIWindow;

void GiveWayToShipWindow(UIWindow& popUp);
