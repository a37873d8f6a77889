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

float ShareOfWidth(const ui::Object& button, float factor);  // in whole units

struct StarSize {
    float width, height, columnGap;
};
StarSize CalculateStarSizeS(const ui::Object& button);

void AutoSetShipNameFontSizeS(const ui::Object& button, auto& text) {
    text.SetFontSize(ShareOfWidth(button, 0.13115f));
}
void AutoSetShipLevelFontSizeS(const ui::Object& button, auto& text) {
    text.SetFontSize(ShareOfWidth(button, 0.15115f));
}
void AutoSetItemAmountSizeS(const ui::Object& button, auto& text) { text.SetFontSize(ShareOfWidth(button, 0.2f)); }

// Large buttons have the proportions of small ones.
inline StarSize CalculateStarSizeL(const ui::Object& button) { return CalculateStarSizeS(button); }
void AutoSetShipNameFontSizeL(const ui::Object& button, auto& text) { AutoSetShipNameFontSizeS(button, text); }
void AutoSetShipLevelFontSizeL(const ui::Object& button, auto& text) { AutoSetShipLevelFontSizeS(button, text); }
void AutoSetItemAmountSizeL(const ui::Object& button, auto& text) { AutoSetItemAmountSizeS(button, text); }

// Their frames by rarity.
std::string ItemFrame(int rarity);
std::string ItemFrameAngle(int rarity);  // a badge in the corner
std::string ShipFrame(int rarity);
std::string ShipLevelPlate(int rarity);

std::string Range(const std::vector<int32_t>& values);  // "3", "3-5", or nothing
int OnlyOneOf(const std::vector<int32_t>& values);      // 0 for several, or for none

}  // namespace UI_Button_Utils
