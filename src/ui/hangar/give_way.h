// Makes a pop-up close when the player opens a ship's window from it. Call this in the pop-up's Init.
#pragma once

class UIWindow;

void GiveWayToShipWindow(UIWindow& popUp);
