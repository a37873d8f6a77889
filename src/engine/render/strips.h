// Ribbons that face the camera: lines, and trails of moving objects.
#pragma once

#include "engine/curve.h"
#include "engine/gradient.h"
#include "engine/render/effect_renderer.h"

class StripRenderer : public EffectRenderer {
public:
    float widthMultiplier = 1;
    Curve widths;  // from the strip's start (0) to its end (1); without keys, the width is 1
    Gradient colors;
    FIELDS_AND_BASE(Renderer, widthMultiplier, widths, colors)

    void Awake() override { UseShaderIfBare("Unlit/Transparent"); }

protected:
    void BuildStrip(bool closed);

    std::vector<Vector3> mPath;  // in world space
};

class LineRenderer : public StripRenderer {
public:
    std::vector<Vector3> points;
    bool worldSpace = true;  // false: points are relative to the object
    bool closed = false;
    FIELDS_AND_BASE(StripRenderer, points, worldSpace, closed)

    void LateUpdate() override;
};

class TrailRenderer : public StripRenderer {
public:
    float time = 1;             // lifetime of points, in game seconds
    float shortestStep = 0.1f;  // minimum distance between two points
    FIELDS_AND_BASE(StripRenderer, time, shortestStep)

    void Clear();  // restarts the trail at the object's place

    void OnEnable() override;
    void LateUpdate() override;

private:
    struct Point {
        Vector3 place;
        float age;
    };
    void DropOldPoints();

    std::vector<Point> mPoints;  // the oldest first
};
