// A smooth curve through points, and a table for moving along it at constant speed.
#pragma once

#include <span>
#include <vector>

#include "base/names.h"
#include "engine/math.h"

// Span i connects point i to the next one; t runs from 0 to 1 in each span.
struct CatmullRomCurve {
    bool IsClosedLoop = false;
    std::vector<Vector3> ControlPoints;

    bool IsValidCurve() const { return ControlPoints.size() > 3; }
    int SpanCount() const { return static_cast<int>(ControlPoints.size()) - (IsClosedLoop ? 0 : 1); }

    void AddControlPoint(const Vector3& point) { ControlPoints.push_back(point); }
    void AddControlPoints(std::span<const Vector3> points);
    void Clear() { ControlPoints.clear(); }

    // Returns zero if no part of the curve starts at this control point.
    Vector3 EvaluatePosition(int firstControlPointIndex, float t) const;
    Vector3 EvaluateTangent(int firstControlPointIndex, float t) const;
    static Vector3 NormalFromTangent(const Vector3& tangent) { return Normalized(glm::cross(tangent, kUp)) * 0.5f; }

private:
    Vector3 Weighted(int span, const Vector4& weights) const;
};

struct SegmentInfo {
    int StartPointIndex = 0;  // index of the control point before this position
    float CurrentCurveT = 0;
    FIELDS(StartPointIndex, CurrentCurveT)
};

struct CatmullRomCurveSegment {
    float SegmentLength = 0.3f;
    std::vector<SegmentInfo> SegmentList;  // points on the curve at equal distances
    std::vector<float> ControlPointT;      // position of each control point, as a share of the curve's length
    FIELDS(SegmentLength, SegmentList, ControlPointT)

    void GenerateSegment(const CatmullRomCurve& curve, float segmentLength);
    SegmentInfo GetSegmentInfo(float t) const;  // t: distance along the curve, from 0 to 1
    void Clear();

private:
    bool TryToMeasure(const CatmullRomCurve& curve, int samplesInSpan);
};
