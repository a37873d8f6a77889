/*
 * Computes star rows, picture addresses and range texts for the item buttons. Sizes are shares of
 * the button's own size, so they have to be computed again when it changes.
 */
#include "ui/common/items/button_utils.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/ui/list.h"
#include "framework/assets/asset_paths.h"

// Blessing shows only on a star that is also ascended.
std::string GlobalDefine::GetShipStarURL(bool isAscended, bool isBlessed) {
    return isAscended ? isBlessed ? "ui://CommonRGBA/star03" : "ui://CommonRGBA/star01" : "ui://CommonRGBA/star00";
}

void UI_Button_Utils::ShowStars(ui::List& stars, const ui::Object& button, int count, int ascended, int blessed) {
    const StarSize size = CalculateStarSizeS(button);
    ui::ListLayout layout = stars.Layout();
    layout.gap = size.columnGap;
    stars.SetLayout(layout);
    stars.RemoveChildrenToPool();
    constexpr int kMostStars = 12;  // limits the count, which comes from the server
    // With count 5, ascended 3 and blessed 1, the first star is star03, the next two star01 and
    // the last two star00.
    for (int i = 0; i < std::min(count, kMostStars); ++i)
        if (ui::Object* star = stars.AddItemFromPool(GlobalDefine::GetShipStarURL(i < ascended, i < blessed)))
            star->SetSize({size.width, size.height});
}

float UI_Button_Utils::ShareOfWidth(const ui::Object& button, float factor) {
    return std::trunc(button.Width() * factor);
}

UI_Button_Utils::StarSize UI_Button_Utils::CalculateStarSizeS(const ui::Object& button) {
    const float width = ShareOfWidth(button, 0.19f);
    // The negative gap makes neighbours overlap by about half. A button of 210 by 250 gives stars
    // of 39 by 47 with a gap of -19.
    return {width, std::trunc(button.Height() * 0.19f), -std::trunc(width * 0.5f)};
}

std::string UI_Button_Utils::ItemFrame(int rarity) {
    return fmt::format("{}Item_Frame{}", GlobalDefine::UI_ITEM_FRAME_ICON_PATH, rarity);
}
std::string UI_Button_Utils::ItemFrameAngle(int rarity) {
    return fmt::format("{}Item_Frame_Angle{}", GlobalDefine::UI_ITEM_FRAME_ICON_PATH, rarity);
}
std::string UI_Button_Utils::ShipFrame(int rarity) {
    return fmt::format("{}Ship_Frame{}", GlobalDefine::UI_ITEM_FRAME_ICON_PATH, rarity);
}
std::string UI_Button_Utils::ShipLevelPlate(int rarity) {
    return fmt::format("{}Ship_Frame{}_NumBG", GlobalDefine::UI_ITEM_FRAME_ICON_PATH, rarity);
}

std::string UI_Button_Utils::Range(const std::vector<int32_t>& values) {
    if (values.empty()) return "";
    // Uses only the ends of the list, so the values must be in ascending order.
    return values.size() == 1 ? std::to_string(values[0]) : fmt::format("{}-{}", values.front(), values.back());
}
