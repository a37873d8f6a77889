/*
 * Draws a picture into a rectangle, either as one image or, if it has borders, as a grid of three
 * by three parts of which only the middle row and column stretch.
 */
#include "engine/ui/picture.h"

#include <algorithm>
#include <array>

namespace ui {

void DrawPicture(DrawList& list, const Picture& picture, const Rect& place, const Color& color) {
    const auto& [left, top, right, bottom] = picture.borders;
    if (picture.borders == Borders{}) return list.AddImage(picture.part, place, color);

    // Draw nine parts; the borders shrink proportionally if there is no room for them.
    const float shrinkX = std::min(1.0f, place.width / std::max(1.0f, left + right));
    // If top + bottom is 40 and the place is 20 high, the factor is 0.5 and the middle row
    // vanishes. The lower limit of 1 avoids a division by zero without borders.
    const float shrinkY = std::min(1.0f, place.height / std::max(1.0f, top + bottom));
    const std::array x{place.x, place.x + left * shrinkX, place.Right() - right * shrinkX, place.Right()};
    const std::array y{place.y, place.y + top * shrinkY, place.Bottom() - bottom * shrinkY, place.Bottom()};
    const Rect& pixels = picture.part.pixels;
    // Image pixels per UI unit: 200 pixels for a width of 100 give 2, so a border of 10 units is
    // cut from 20 pixels.
    const Vector2 fine = Vector2{pixels.width, pixels.height} / picture.size;
    const std::array fromX{pixels.x, pixels.x + left * fine.x, pixels.Right() - right * fine.x, pixels.Right()};
    const std::array fromY{pixels.y, pixels.y + top * fine.y, pixels.Bottom() - bottom * fine.y, pixels.Bottom()};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const Rect to{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            if (to.IsEmpty()) continue;
            const Rect from{fromX[column], fromY[row], fromX[column + 1] - fromX[column], fromY[row + 1] - fromY[row]};
            list.AddImage({picture.part.image, from}, to, color);
        }
}

}  // namespace ui
