// Where a camera stands and what it sees, and the ways from one such view to another.
#pragma once

#include "engine/assets/fields.h"

struct CameraView {
    Vector3 position{0};
    Quaternion rotation = kNoRotation;
    float fieldOfView = 60;
    std::optional<Vector3> aim;  // the point that it looks at
};

// Between two views that both aim, the aim glides from point to point: a ship that both look at stays in the middle.
CameraView Mixed(const CameraView& from, const CameraView& to, float way);

ENUM(BlendStyle, Cut, EaseInOut, EaseIn, EaseOut, Linear)

struct CameraBlend {
    BlendStyle style = BlendStyle::EaseInOut;
    float seconds = 1;
    FIELDS(style, seconds)

    float Duration() const { return style == BlendStyle::Cut ? 0 : seconds; }
    float WayAfter(float time) const;  // 0 to 1
};

struct CameraBlendEntry {
    std::string from, to;  // names of the cameras' objects; empty for any
    CameraBlend blend;
    FIELDS(from, to, blend)
};

struct CameraBlendTable : DataAsset {
    std::vector<CameraBlendEntry> entries;
    FIELDS(entries)

    // The one with both names, else with the second, else with the first, else with none. Null when none fits.
    const CameraBlend* Find(const std::string& from, const std::string& to) const;
};
