/*
 * Shows a picture from a package, whole or in part. SetIcon finds the picture by its URL and
 * SetPicture takes one directly; both only replace what is drawn and leave the object's size
 * alone. DrawContent draws the full picture, a sector of it, or a strip along one side, depending
 * on the amount and the wipe.
 */
#include "engine/ui/image.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/log.h"
#include "engine/ui/packages.h"

namespace ui {

namespace {

// Draws a sector of the picture, clockwise from the top; an amount of 1 is the whole picture.
void DrawSector(DrawList& list, const Picture& picture, const Rect& place, float amount, const Color& color) {
    constexpr float kTurn = 2 * std::numbers::pi_v<float>;
    const Vector2 half{place.width / 2, place.height / 2}, middle{place.x + half.x, place.y + half.y};
    // Returns the point where a ray from the middle meets the edge of a square from -1 to 1.
    // Dividing by the larger coordinate puts it on the edge: a share of 0.25 gives (1, 0), and
    // 0.125 the corner (1, -1).
    const auto onEdge = [&](float share) {
        const Vector2 way{std::sin(share * kTurn), -std::cos(share * kTurn)};
        return way / std::max(std::abs(way.x), std::abs(way.y));
    };
    // A fan from the middle: its first edge goes straight up, then come the corners already
    // passed, then the end of the sector. An amount of 0.5 passes two corners and ends at (0, 1),
    // which makes 5 points and 3 triangles.
    std::vector<Vector2> corners{{0, 0}, {0, -1}};
    for (const float corner : {0.125f, 0.375f, 0.625f, 0.875f})
        if (corner < amount) corners.push_back(onEdge(corner));
    corners.push_back(onEdge(amount));

    const auto& [image, pixels] = picture.part;
    const Vector2 size{image->Width(), image->Height()};
    const uint32_t first = list.AddVertices(image, corners.size(), (corners.size() - 2) * 3);
    const Pixel tint(color * list.state.tint);
    for (size_t i = 0; i < corners.size(); ++i) {
        // Maps -1..1 to 0..1, to find the same spot within the picture's part of the image.
        const Vector2 share = corners[i] * 0.5f + 0.5f;
        list.vertices[first + i] = {list.ToPixels(middle + corners[i] * half),
                                    (Vector2{pixels.x, pixels.y} + share * Vector2{pixels.width, pixels.height}) / size,
                                    tint};
    }
    for (uint32_t i = 2; i < corners.size(); ++i)
        list.indices.insert(list.indices.end(), {first, first + i - 1, first + i});
}

void Cut(Rect& rect, Wipe wipe, float amount) {
    // Must use the full width, so it comes before the width shrinks. With Right, width 200 and
    // amount 0.25, x moves by 150 and the width becomes 50.
    if (wipe == Wipe::Right) rect.x += rect.width * (1 - amount);
    if (wipe == Wipe::Bottom) rect.y += rect.height * (1 - amount);
    if (wipe == Wipe::Left || wipe == Wipe::Right) rect.width *= amount;
    else rect.height *= amount;
}

}  // namespace

Image::Image(const std::string& url) {
    SetIcon(url);
    SetSize(mPicture.size);
    SetSource(url, mPicture.size);
}

void Image::SetIcon(const std::string& url) {
    if (url == mIcon) return;
    mIcon = url;
    const PackageItem* item = Packages::Instance().Find(url);
    // An unknown URL is logged and leaves the picture empty; an empty URL clears it silently.
    if (!item && !url.empty()) LogError("There is no picture {}", url);
    SetPicture(item ? item->package->GetPicture(*item) : Picture{});
}

void Image::SetPicture(const Picture& picture) {
    mPicture = picture;
    Redraw();
}

void Image::SetColor(const Color& color) {
    mColor = color;
    Redraw();
}

void Image::SetAmount(float amount) {
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (amount == mAmount) return;
    mAmount = amount;
    Redraw();
}

void Image::SetWipe(Wipe wipe) {
    mWipe = wipe;
    Redraw();
}

void Image::DrawContent(DrawList& list) {
    if (!mPicture.part.image || mAmount <= 0) return;
    if (mAmount >= 1) return DrawPicture(list, mPicture, Bounds(), mColor);
    if (mWipe == Wipe::Around) return DrawSector(list, mPicture, Bounds(), mAmount, mColor);
    Rect place = Bounds();
    Picture part = mPicture;
    // Place and pixels are cut by the same share, so the picture is uncovered and not squeezed.
    Cut(place, mWipe, mAmount);
    Cut(part.part.pixels, mWipe, mAmount);
    list.AddImage(part.part, place, mColor);
}

}  // namespace ui
