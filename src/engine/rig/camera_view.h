// The position and view of a camera, and blends between two views.
#pragma once

#include "engine/assets/fields.h"

struct CameraView {
    Vector3 position{0};
    Quaternion rotation = kNoRotation;
    float fieldOfView = 60;
    std::optional<Vector3> aim;  // the point that the camera looks at, if any
};

CameraView Mixed(const CameraView& from, const CameraView& to, float way);

ENUM(BlendStyle, Cut, EaseInOut, EaseIn, EaseOut, Linear)

struct CameraBlend {
    BlendStyle style = BlendStyle::EaseInOut;
    float seconds = 1;
    FIELDS(style, seconds)

    float Duration() const { return style == BlendStyle::Cut ? 0 : seconds; }
    float WayAfter(float time) const;  // returns the blend's progress after this time, 0 to 1
};

struct CameraBlendEntry {
    std::string from, to;  // names of the cameras' objects; empty for any camera
    CameraBlend blend;
    FIELDS(from, to, blend)
};

struct CameraBlendTable : DataAsset {
    std::vector<CameraBlendEntry> entries;
    FIELDS(entries)

    // Prefers the entry with both names, then with only `to`, then with only `from`, then without names.
    const CameraBlend* Find(const std::string& from, const std::string& to) const;
};
