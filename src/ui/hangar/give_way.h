// For pop-ups of the portal with cards of ships, in their Init: a tap on a card opens her window, and they close. All
// others only step aside until she closes (UIShipInfoWindow::Show).
#pragma once

class UIWindow;

void GiveWayToShipWindow(UIWindow& popUp);
