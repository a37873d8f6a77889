// Fills the two tables that explain how to earn points in a nation month, an event with a bonus for one nation's ships.
#pragma once

namespace lobby {
class UI_EventDescPanel_NationMonth;
}

void RefreshNationMonthInfo(lobby::UI_EventDescPanel_NationMonth& panel);
