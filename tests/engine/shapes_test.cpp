/*
 * Draws shapes into a small image without a display and compares the result with geometry. For
 * each shape, the total brightness gives the covered area, and single pixels show that it lies in
 * the right place. A second test stretches a bordered picture and checks where its border ends.
 */
#include "engine/draw/shapes.h"

#include <gtest/gtest.h>

#include "engine/draw/graphics_device.h"

namespace {

const Pixel kWhite(255, 255, 255), kBlackFill(0, 0, 0);

std::shared_ptr<Image> Draw(const DrawList& list) {
    const auto device = GraphicsDevice::WithoutDisplay(40, 40);
    device->BeginFrame();
    device->Draw(list);
    return device->ReadFrame();
}

// Counts a half covered edge pixel as about a half, so smooth edges do not distort the area.
float Area(const Image& image) {
    float sum = 0;
    for (const Pixel& pixel : image.Pixels()) sum += static_cast<float>(pixel.r) / 255;
    return sum;
}

TEST(Shapes, CoverTheRightPixels) {
    // Covers the pixels 10 to 29 in both directions. The expected areas follow from it: the frame
    // is 20 * 20 - 16 * 16 = 144, and the ring is pi * (10 * 10 - 7 * 7) = 160.
    const Rect place{10, 10, 20, 20};
    const Vector2 triangle[] = {{10, 10}, {10, 30}, {30, 30}};
    const struct {
        const char* name;
        std::function<void(DrawList&)> add;
        float area;
        Pixel center, corner;  // of the place
    } cases[] = {
        {"rectangle", [&](auto& list) { AddRoundedRect(list, place, 0, Color()); }, 400, kWhite, kWhite},
        {"round corners", [&](auto& list) { AddRoundedRect(list, place, 8, Color()); }, 345, kWhite, kBlackFill},
        {"frame", [&](auto& list) { AddRoundedRectLine(list, place, 0, 2, Color()); }, 144, kBlackFill, kWhite},
        {"circle", [&](auto& list) { AddEllipse(list, place, Color()); }, 314, kWhite, kBlackFill},
        {"ring", [&](auto& list) { AddEllipseLine(list, place, 3, Color()); }, 160, kBlackFill, kBlackFill},
        {"triangle", [&](auto& list) { AddPolygon(list, triangle, Color()); }, 200, Pixel(), kBlackFill},
        {"mirrored and half as large",
         [&](auto& list) {
             // Maps x to 30 - x / 2 and y to 10 + y / 2, so the square of 40 lands exactly on the
             // place. Mirroring reverses the order of the corners, and the shape must still be
             // drawn.
             list.state.transform = glm::mat3x2(-0.5f, 0, 0, 0.5f, 30, 10);
             AddRoundedRect(list, {0, 0, 40, 40}, 0, Color());
         },
         400, kWhite, kWhite},
    };
    for (const auto& item : cases) {
        DrawList list;
        item.add(list);
        const auto frame = Draw(list);
        EXPECT_NEAR(Area(*frame), item.area, item.area * 0.03f) << item.name;
        // The edge of the triangle runs through the center pixel, so that case gives a transparent
        // color to skip this check.
        if (item.center.a) EXPECT_EQ(frame->At(20, 20), item.center) << item.name;
        EXPECT_EQ(frame->At(29, 10), item.corner) << item.name;
        EXPECT_EQ(frame->At(9, 20), kBlackFill) << item.name;
    }
}

TEST(Shapes, AFrameKeepsItsCornersAndShrinksWhenThereIsNoRoom) {
    const auto image = std::make_shared<Image>(6, 6, kWhite);
    for (int i = 2; i < 4; ++i)
        for (int j = 2; j < 4; ++j) image->At(i, j) = kBlackFill;
    // Without smoothing, the border and the middle do not blend when stretched, so exact colors
    // can be expected.
    image->smooth = false;
    DrawList list;
    AddNineSlice(list, image, {2, 2, 2, 2}, {0, 0, 40, 20});
    // A height of 2 cannot hold two borders of 2 pixels. They shrink to share it, and no black
    // middle remains.
    AddNineSlice(list, image, {2, 2, 2, 2}, {0, 30, 40, 2});
    const auto frame = Draw(list);
    EXPECT_EQ(frame->At(1, 10), kWhite);
    EXPECT_EQ(frame->At(2, 10), kBlackFill);
    EXPECT_EQ(frame->At(37, 17), kBlackFill);
    EXPECT_EQ(frame->At(38, 18), kWhite);
    EXPECT_EQ(frame->At(20, 31), kWhite);
}

}  // namespace
