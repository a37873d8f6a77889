// Draws the curve through some objects, for authors of flight paths.
#pragma once

#include "battle/data/catmull_rom_curve.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/scene/scene_object.h"

struct CatmullRomPoint {
    Vector3 position, tangent, normal;
};

class CatmullRomDrawer : public Component {
public:
    int Resolution = 1;  // number of points drawn between two control points
    bool ClosedLoop = false;
    bool DrawNormal = false, DrawTangent = false;
    float NormalExtrusion = 0, TangentExtrusion = 0;
    bool DrawSegment = false;  // if true, draws the curve in pieces of SegmentLength
    float SegmentLength = 0.3f;
    std::vector<Ref<SceneObject>> ControlPointsList;
    FIELDS(Resolution, ClosedLoop, DrawNormal, DrawTangent, NormalExtrusion, TangentExtrusion, DrawSegment,
           SegmentLength, ControlPointsList)

    struct Line {
        Vector3 from, to;
        Color color;
    };
    const std::vector<Line>& Lines() const { return mLines; }

    void Update() override;

private:
    void GeneratePointList();
    void DrawSpline(const Color& color);
    void DrawSegments();
    void DrawNormals(float extrusion, const Color& color);
    void DrawTangents(float extrusion, const Color& color);
    void ShowLines();

    CatmullRomCurve mCurve;
    CatmullRomCurveSegment mCurveSegment;
    std::vector<CatmullRomPoint> mCurvePointsList;
    std::vector<Line> mLines;
    std::shared_ptr<Mesh> mMesh = std::make_shared<Mesh>();
    std::shared_ptr<Material> mMaterial = std::make_shared<Material>();
};
