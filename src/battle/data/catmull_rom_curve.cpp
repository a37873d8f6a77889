/*
 * Evaluates a curve through its control points and measures it, so that a share of its length can
 * be turned into a place on it. Both evaluations hand polynomial weights to Weighted.
 * GenerateSegment lets TryToMeasure fill SegmentList and ControlPointT, doubling the samples until
 * the steps are fine enough. GetSegmentInfo reads only SegmentList, so the table must be generated
 * first, and again after the points change.
 */
#include "battle/data/catmull_rom_curve.h"

#include "base/log.h"

void CatmullRomCurve::AddControlPoints(std::span<const Vector3> points) {
    ControlPoints.insert(ControlPoints.end(), points.begin(), points.end());
}

// Blends the span's two ends and their tangents; a tangent is half the vector between the point's
// two neighbours.
Vector3 CatmullRomCurve::Weighted(int span, const Vector4& weights) const {
    if (span < 0 || span >= SpanCount()) return Vector3(0);
    // A closed loop wraps around, so index -1 of 5 points is point 4, while an open curve repeats
    // its first or last point.
    const auto point = [&, count = static_cast<int>(ControlPoints.size())](int index) {
        return ControlPoints[IsClosedLoop ? (index + count) % count : std::clamp(index, 0, count - 1)];
    };
    const Vector3 start = point(span), end = point(span + 1);
    return weights.x * start + weights.y * (end - point(span - 1)) / 2.0f + weights.z * end +
           weights.w * (point(span + 2) - start) / 2.0f;
}

Vector3 CatmullRomCurve::EvaluatePosition(int firstControlPointIndex, float t) const {
    const float t2 = t * t, t3 = t2 * t;
    return Weighted(firstControlPointIndex, {2 * t3 - 3 * t2 + 1, t3 - 2 * t2 + t, -2 * t3 + 3 * t2, t3 - t2});
}

Vector3 CatmullRomCurve::EvaluateTangent(int firstControlPointIndex, float t) const {
    const float t2 = t * t;
    return Normalized(
        Weighted(firstControlPointIndex, {6 * t2 - 6 * t, 3 * t2 - 4 * t + 1, -6 * t2 + 6 * t, 3 * t2 - 2 * t}));
}

void CatmullRomCurveSegment::Clear() {
    SegmentList.clear();
    ControlPointT.clear();
}

void CatmullRomCurveSegment::GenerateSegment(const CatmullRomCurve& curve, float segmentLength) {
    if (segmentLength >= 0.1f) SegmentLength = segmentLength;
    // With a length of zero, a curve with spans would fail at every resolution and the loop below
    // would not end.
    if (SegmentLength <= 0) throw std::logic_error("the segments of a curve need a length");
    for (int resolution = 100; !TryToMeasure(curve, resolution); resolution *= 2)
        LogWarning("Segment step out of range ! resolution = {}", resolution);
}

// Divides the curve into segments of equal length. Returns false if there are too few samples for this.
bool CatmullRomCurveSegment::TryToMeasure(const CatmullRomCurve& curve, int samplesInSpan) {
    Clear();
    const int spans = curve.SpanCount();
    if (spans < 1) return true;
    SegmentList.push_back({0, 0});
    Vector3 previous = curve.EvaluatePosition(0, 0);
    float length = 0, sinceMark = 0;
    for (int span = 0; span < spans; ++span) {
        // Only the last span samples t = 1, because elsewhere that point is the first sample of
        // the next span.
        const float step = 1.0f / static_cast<float>(span == spans - 1 ? samplesInSpan - 1 : samplesInSpan);
        for (int sample = 0; sample < samplesInSpan; ++sample) {
            const Vector3 point = curve.EvaluatePosition(span, step * static_cast<float>(sample));
            const float way = glm::distance(std::exchange(previous, point), point);
            length += way;
            sinceMark += way;
            if (sample == 0) ControlPointT.push_back(length);
            if (sinceMark < SegmentLength) continue;
            // A sample can set only one mark: with a length of 0.3, reaching 0.6 would call for
            // two.
            if (sinceMark >= 2 * SegmentLength) return false;
            sinceMark -= SegmentLength;
            // sinceMark is now the way beyond the mark: if 0.1 of a 0.2 step is left over, the
            // mark lies halfway between the samples.
            SegmentList.push_back({span, step * static_cast<float>(sample - 1) + step * (way - sinceMark) / way});
        }
    }
    ControlPointT.push_back(length);
    if (length > 0)
        for (float& share : ControlPointT) share /= length;
    return true;
}

SegmentInfo CatmullRomCurveSegment::GetSegmentInfo(float t) const {
    if (SegmentList.size() < 2) return {0, t};
    if (t <= 0) return SegmentList.front();
    if (t >= 1) return {SegmentList.back().StartPointIndex, 1};
    const auto count = static_cast<float>(SegmentList.size());
    // The upper limit keeps index + 1 inside the list.
    const size_t index = std::min(static_cast<size_t>((count - 1) * t), SegmentList.size() - 2);
    const SegmentInfo &from = SegmentList[index], &to = SegmentList[index + 1];
    const float share = count * t - static_cast<float>(index);
    if (from.StartPointIndex == to.StartPointIndex)
        return {from.StartPointIndex, from.CurrentCurveT + share * (to.CurrentCurveT - from.CurrentCurveT)};
    // The marks lie in different spans: from 0.9 to 0.2 is a way of 0.3, and half of it gives
    // 1.05, which is 0.05 in the later span.
    const float along = from.CurrentCurveT + share * (1 - from.CurrentCurveT + to.CurrentCurveT);
    return along <= 1 ? SegmentInfo{from.StartPointIndex, along} : SegmentInfo{to.StartPointIndex, along - 1};
}
