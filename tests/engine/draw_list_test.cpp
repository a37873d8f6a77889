/*
 * Checks how drawing commands become batches, and what those batches produce on a device without a
 * display. A list joins neighbouring commands when image and clip allow it, and the device joins
 * batches further. Pixels are read back to show that the order of overlapping shapes survives, and
 * counters show the work saved. Counters are read after a Draw and start over with BeginFrame.
 */
#include "engine/draw/draw_list.h"

#include <gtest/gtest.h>

#include "engine/draw/graphics_device.h"

namespace {

const Pixel kRedInk(255, 0, 0), kGreen(0, 255, 0), kBlackInk(0, 0, 0);

TEST(DrawList, MergesWhatCanBeDrawnTogether) {
    const auto first = std::make_shared<Image>(4, 4), second = std::make_shared<Image>(4, 4);
    DrawList list;
    list.AddRect({0, 0, 10, 10}, {});
    list.AddImage(first, {0, 0, 10, 10});
    list.AddRect({0, 0, 10, 10}, {});
    // A rectangle without an image fits into any image's batch, and the batch takes the image once
    // one arrives. Three rectangles of 6 indices make 18.
    EXPECT_EQ(list.batches.size(), 1u);
    EXPECT_EQ(list.batches[0].image, first);
    EXPECT_EQ(list.batches[0].indexCount, 18u);
    list.AddImage(second, {0, 0, 10, 10});
    EXPECT_EQ(list.batches.size(), 2u);
    list.state.clip = {0, 0, 5, 5};
    list.AddImage(second, {0, 0, 10, 10});
    EXPECT_EQ(list.batches.size(), 3u);

    DrawList whole;
    whole.state.clip = {100, 100, 3, 50};
    whole.Append(list, {100, 100});
    ASSERT_EQ(whole.batches.size(), 3u);
    EXPECT_EQ(whole.batches[1].clip, (Rect{100, 100, 3, 50}));
    // The clip moves along with the list and is then cut by that of the target: 5 wide becomes 3,
    // and 50 high becomes 5.
    EXPECT_EQ(whole.batches[2].clip, (Rect{100, 100, 3, 5}));
    EXPECT_EQ(whole.vertices[0].position, Vector2(100, 100));
}

TEST(GraphicsDevice, DrawsImagesColoursAndClips) {
    const auto device = GraphicsDevice::WithoutDisplay(32, 16);
    const auto image = std::make_shared<Image>(2, 2, kRedInk);
    image->At(0, 0) = kGreen;  // the top left
    image->smooth = false;

    DrawList list;
    list.AddImage(image, {0, 0, 16, 16});
    list.AddRect({16, 0, 16, 16}, {0, 1, 0, 0.5f});
    list.state.clip = {0, 0, 32, 4};
    list.AddRect({16, 0, 16, 16}, {1, 0, 0, 1});
    device->BeginFrame();
    device->Draw(list);
    const auto frame = device->ReadFrame();
    EXPECT_EQ(frame->At(1, 1), kGreen);
    EXPECT_EQ(frame->At(14, 1), kRedInk);
    EXPECT_EQ(frame->At(1, 14), kRedInk);
    EXPECT_EQ(frame->At(20, 3), kRedInk);
    // The clip ends at row 4, so here the half-transparent green on black remains, without the
    // red.
    EXPECT_EQ(frame->At(20, 4), Pixel(0, 128, 0));
    // The image and the first rectangle share a call; the new clip needs a second one.
    EXPECT_EQ(device->Counters().drawCalls, 2);
    EXPECT_EQ(device->Counters().triangles, 6);

    // An image is uploaded again only after a change.
    device->BeginFrame();
    device->Draw(list);
    EXPECT_EQ(device->Counters().uploads, 0);
    image->At(1, 1) = kBlackInk;
    // The device learns of new pixels by this call, so it has to follow each direct change of
    // them.
    image->Changed(1, 2);
    device->BeginFrame();
    device->Draw(list);
    EXPECT_EQ(device->Counters().uploads, 1);
    EXPECT_EQ(device->ReadFrame()->At(14, 14), kBlackInk);
    EXPECT_EQ(device->ReadFrame()->At(1, 1), kGreen);
}

TEST(GraphicsDevice, MergesBatchesUnlessAnotherLiesBetweenThem) {
    const auto device = GraphicsDevice::WithoutDisplay(32, 16);
    const auto red = std::make_shared<Image>(2, 2, kRedInk), green = std::make_shared<Image>(2, 2, kGreen);
    DrawList list;
    // The list is captured by reference, so images added later are included in the next call.
    const auto draw = [&] {
        device->BeginFrame();
        device->Draw(list);
        return device->ReadFrame();
    };
    for (const float x : {0.0f, 10.0f, 20.0f}) {
        list.state.clip = {x, 0, 10, 16};
        list.AddImage(red, {x, 0, 8, 8});
        list.AddImage(green, {x, 4, 8, 8});
    }
    EXPECT_EQ(draw()->At(24, 6), kGreen);
    EXPECT_EQ(draw()->At(24, 2), kRedInk);
    // The columns do not overlap, so the three red batches can be drawn together before the three
    // green ones, despite their different clips.
    EXPECT_EQ(device->Counters().drawCalls, 2);
    // This one covers the green of its own column, so it has to be drawn after it and cannot join
    // the earlier red.
    list.AddImage(red, {20, 4, 8, 8});
    EXPECT_EQ(draw()->At(24, 6), kRedInk);
    EXPECT_EQ(device->Counters().drawCalls, 3);
}

TEST(Image, ReadsItsOwnFilesAndRefusesUnreadableOnes) {
    Image image(3, 2, kRedInk);
    // The nearly transparent pixel shows that its colour survives unscaled by the alpha.
    image.At(2, 1) = {1, 2, 3, 4};
    const auto png = image.ToPng();
    const auto read = Image::FromBytes(png);
    EXPECT_EQ(read->Pixels(), image.Pixels());
    // Half a file must throw and not yield a partly filled image.
    EXPECT_THROW(Image::FromBytes(png.substr(0, png.size() / 2)), std::runtime_error);
    const std::string noPictures[] = {"", "GIF89a", "\xff\xd8\xff\xe0 and no more", "RIFF1234WEBPVP8 "};
    for (const std::string& bytes : noPictures) EXPECT_THROW(Image::FromBytes(bytes), std::runtime_error);
}

}  // namespace
