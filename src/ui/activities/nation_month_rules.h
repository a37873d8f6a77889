// What brings points in a nation month, as two tables.
#pragma once

namespace lobby {
class UI_EventDescPanel_NationMonth;
}

void RefreshNationMonthInfo(lobby::UI_EventDescPanel_NationMonth& panel);
