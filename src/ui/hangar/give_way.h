// For pop-ups with cards of ships, in their Init: a tap on a card opens her window, which would lie below them.
#pragma once

class UIWindow;

void GiveWayToShipWindow(UIWindow& popUp);     // it closes
void StepAsideForShipWindow(UIWindow& popUp);  // it comes back when the ship's window closes
