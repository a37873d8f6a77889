// Sizes on item, ship and crew buttons that follow the size of the button, and their rows of stars.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace ui {
class List;
class Object;
}  // namespace ui

namespace GlobalDefine {

std::string GetShipStarURL(bool isAscended, bool isBlessed);

}  // namespace GlobalDefine

namespace UI_Button_Utils {

// The first of the stars are ascended, and of these the first are blessed.
void ShowStars(ui::List& stars, const ui::Object& button, int count, int ascended = 0, int blessed = 0);

float ShipNameFontSize(const ui::Object& button);
float ShipLevelFontSize(const ui::Object& button);
float ItemAmountFontSize(const ui::Object& button);

// Their frames by rarity.
std::string ItemFrame(int rarity);
std::string ItemFrameAngle(int rarity);  // a badge in the corner
std::string ShipFrame(int rarity);
std::string ShipLevelPlate(int rarity);

std::string Range(const std::vector<int32_t>& values);  // "3", "3-5", or nothing

}  // namespace UI_Button_Utils
