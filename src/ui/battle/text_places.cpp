/*
 * Finds a place for each battle text that avoids bars, controls and the texts placed before it.
 * Update handles texts in the order of the last call, with new ones at the end, and asks
 * NearestFree for the closest free position. Each chosen place joins the taken ones, and only the
 * text's shift is changed. mPlaced carries the order and the unshifted positions to the next call.
 */
#include "ui/battle/text_places.h"

#include <algorithm>
#include <limits>

#include "engine/frame.h"

namespace {

// Shortest distance between two rectangles, zero if they touch or overlap. Gaps of 3 across and 4
// down give 5.
float Gap(const Rect& a, const Rect& b) {
    return glm::length(Vector2{std::max({0.0f, a.x - b.Right(), b.x - a.Right()}),
                               std::max({0.0f, a.y - b.Bottom(), b.y - a.Bottom()})});
}

bool IsFree(const Rect& place, const std::vector<Rect>& taken) {
    return std::ranges::all_of(taken, [&](const Rect& other) { return place.Intersection(other).IsEmpty(); });
}

// Returns the free position nearest to `wanted`.
template <class MayStand>
Vector2 NearestFree(const Rect& wanted, const Rect& screen, const std::vector<Rect>& taken, const MayStand& mayStand) {
    // Added to the distance of places that mayStand rejects, making it a preference rather than a
    // ban: a rejected place 10 away costs 1010 and still beats an accepted one 1100 away.
    constexpr float kFar = 1000;
    const Vector2 least{screen.x, screen.y}, size{wanted.width, wanted.height};
    // If the text is larger than the screen, the maximum keeps the clamp range valid and the text
    // starts at the screen's edge.
    const Vector2 most = glm::max(least, screen.End() - size);
    const Vector2 start = glm::clamp(Vector2{wanted.x, wanted.y}, least, most);
    // A nearest free position either keeps the starting coordinate or lies flush against a taken
    // rectangle, so on each axis only these values are tried.
    std::vector<float> across{start.x}, down{start.y};
    for (const Rect& other : taken) {
        for (const float x : {other.x - wanted.width, other.Right()})
            if (x >= least.x && x <= most.x) across.push_back(x);
        for (const float y : {other.Bottom(), other.y - wanted.height})
            if (y >= least.y && y <= most.y) down.push_back(y);
    }
    Vector2 nearest = start;
    float shortest = std::numeric_limits<float>::max();
    for (const float x : across)
        for (const float y : down) {
            const Rect place{x, y, size.x, size.y};
            float way = glm::distance(start, {x, y});
            if (way >= shortest || !IsFree(place, taken)) continue;
            if (!mayStand(place)) way += kFar;
            if (way >= shortest) continue;
            nearest = {x, y};
            shortest = way;
        }
    // This is still the starting position if no candidate was free, so a text may overlap on a
    // crowded screen.
    return nearest;
}

}  // namespace

void BattleTextPlaces::Update(std::vector<Text> texts, const std::vector<Rect>& bars,
                              const std::vector<Rect>& controls) {
    // If a ship moves faster than this (in UI units per second), new places are chosen for its texts.
    constexpr float kFlight = 200;
    const auto age = [this](const Text& entry) {
        return std::ranges::find_if(mPlaced, [&](const Placed& placed) { return placed.text == entry.text; });
    };
    // Sorting by position in mPlaced keeps older texts first. Unknown texts yield the end iterator
    // and go last, in the caller's order.
    std::ranges::stable_sort(texts, {}, age);
    std::vector<Rect> taken = bars;
    std::ranges::copy_if(controls, std::back_inserter(taken), [](const Rect& place) { return !place.IsEmpty(); });
    std::vector<Placed> placed;
    for (const Text& entry : texts) {
        ui::Object& text = *entry.text;
        const auto before = age(entry);
        const Rect now = text.TransformRect(text.Bounds(), mScreen);
        // Subtracting the present shift gives the place the text would have by itself, which
        // reveals the ship's movement even while the text is pushed aside.
        const Vector2 own = Vector2{now.x, now.y} - text.Shift();
        const Rect ownPlace{own.x, own.y, now.width, now.height};
        // At 60 frames per second the limit is about 3.3 units per frame.
        const bool startsAnew =
            before == mPlaced.end() || glm::distance(before->own, own) > kFlight * Frame::Instance().realDeltaTime;
        placed.push_back({&text, own});
        if (ownPlace.Intersection(mScreen.Bounds()).IsEmpty()) {
            text.SetShift({0, 0});  // the ship has left the screen, so its text may too
            continue;
        }
        // A text that gets a new place should not be nearer to another ship's bar than to its own.
        // Texts that stay put skip this test, so they do not jump when ships pass each other.
        const auto seemsHers = [&](const Rect& place) {
            return !startsAnew || entry.bar.IsEmpty() || std::ranges::none_of(bars, [&](const Rect& other) {
                return other != entry.bar && Gap(place, other) < Gap(place, entry.bar);
            });
        };
        const Vector2 place = NearestFree(startsAnew ? ownPlace : now, mScreen.Bounds(), taken, seemsHers);
        text.SetShift(place - own);
        taken.push_back({place.x, place.y, now.width, now.height});
    }
    // Replaced only after the loop, since `before` points into the old list.
    mPlaced = std::move(placed);
}
