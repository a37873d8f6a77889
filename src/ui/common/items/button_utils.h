// Stars, frames and font sizes for the buttons that show items, ships and crews.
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

// `ascended` and `blessed` are numbers of stars with a special look.
void ShowStars(ui::List& stars, const ui::Object& button, int count, int ascended = 0, int blessed = 0);

float ShareOfWidth(const ui::Object& button, float factor);  // returns the button's width times `factor`, rounded down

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

inline StarSize CalculateStarSizeL(const ui::Object& button) { return CalculateStarSizeS(button); }
void AutoSetShipNameFontSizeL(const ui::Object& button, auto& text) { AutoSetShipNameFontSizeS(button, text); }
void AutoSetShipLevelFontSizeL(const ui::Object& button, auto& text) { AutoSetShipLevelFontSizeS(button, text); }
void AutoSetItemAmountSizeL(const ui::Object& button, auto& text) { AutoSetItemAmountSizeS(button, text); }

// --- Addresses of pictures
std::string ItemFrame(int rarity);
std::string ItemFrameAngle(int rarity);
std::string ShipFrame(int rarity);
std::string ShipLevelPlate(int rarity);

// `values` are the values that a property can have in a crew that is drawn at random.
std::string Range(const std::vector<int32_t>& values);  // "3", "3-5", or empty
inline int Certain(const std::vector<int32_t>& values) { return values.size() == 1 ? values[0] : 0; }

}  // namespace UI_Button_Utils
