// Bands along points, turned to face the camera: lines, and the trails that things leave. Their picture runs from left
// to right along them, from the first point or from the head.
#pragma once

#include "engine/curve.h"
#include "engine/gradient.h"
#include "engine/render/effect_renderer.h"

class StripRenderer : public EffectRenderer {
public:
    float widthMultiplier = 1;
    Curve widths;  // along it, from 0 to 1; without keys all 1
    Gradient colors;
    FIELDS_AND_BASE(Renderer, widthMultiplier, widths, colors)

    void Awake() override { UseShaderIfBare("Unlit/Transparent"); }

protected:
    void BuildStrip(bool closed);  // along mPath

    std::vector<Vector3> mPath;  // in the world
};

class LineRenderer : public StripRenderer {
public:
    std::vector<Vector3> points;
    bool worldSpace = true;  // off: the points lie below the object
    bool closed = false;
    FIELDS_AND_BASE(StripRenderer, points, worldSpace, closed)

    void LateUpdate() override;
};

class TrailRenderer : public StripRenderer {
public:
    float time = 1;             // that a point of it lasts, in seconds of game time
    float shortestStep = 0.1f;  // between two points
    FIELDS_AND_BASE(StripRenderer, time, shortestStep)

    void Clear();  // it begins anew where the object is now; so it does when it is switched on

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
