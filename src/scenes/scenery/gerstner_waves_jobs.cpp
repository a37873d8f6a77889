/*
 * Sums Gerstner waves at registered points in a parallel job. UpdateSamplePoints() stores an
 * owner's points in its range of a shared array, UpdateHeights() starts the job, CompleteJobs()
 * publishes the results, and GetData() copies out the owner's range. The job writes to a second
 * pair of arrays, so the last results stay readable while it runs.
 */
#include "scenes/scenery/gerstner_waves_jobs.h"

#include "base/clock.h"
#include "scenes/scenery/water_box.h"

void WBGerstnerWavesJobs::Init() {
    _waterHeightHandle.Complete();
    _waveData = Need(WaterBox::Instance(), "water box")._waves;
    for (auto* points : {&_positions, &_wavePos, &_waveNormal, &mComingPos, &mComingNormal})
        points->assign(kRoom, Vector3(0));
    Initialized = true;
}

void WBGerstnerWavesJobs::Cleanup() {
    _waterHeightHandle.Complete();
    for (auto* points : {&_positions, &_wavePos, &_waveNormal, &mComingPos, &mComingNormal}) *points = {};
    Registry.clear();
    _positionCount = 0;
    Initialized = _processing = false;
}

void WBGerstnerWavesJobs::UpdateHeights() {
    if (_processing || !Initialized) return;
    _processing = true;
    // Fixed before the job starts, so that all points are computed for the same moment.
    mTime = static_cast<float>(Clock::Instance().game.Now());
    _waterHeightHandle.Schedule(static_cast<int>(_positionCount), 32);
    _firstFrame = false;
}

void WBGerstnerWavesJobs::CompleteJobs() {
    if (_firstFrame || !_processing) return;
    _waterHeightHandle.Complete();
    // The swap publishes the new results without copying, and the old arrays become the job's next
    // output.
    _wavePos.swap(mComingPos);
    _waveNormal.swap(mComingNormal);
    _processing = false;
}

void WBGerstnerWavesJobs::UpdateSamplePoints(std::span<const Vector3> samplePoints, int owner) {
    // The job reads _positions, so it must end before they change.
    CompleteJobs();
    if (const auto known = Registry.find(owner); known != Registry.end()) {
        // A range keeps its first size: an owner that registered 4 points and now passes 6 updates
        // just the first 4.
        const auto [first, end] = known->second;
        std::copy_n(samplePoints.begin(), std::min(samplePoints.size(), end - first), _positions.begin() + first);
    } else if (_positionCount + samplePoints.size() < _positions.size()) {
        Registry[owner] = {_positionCount, _positionCount + samplePoints.size()};
        _positionCount += samplePoints.size();
    }
}

void WBGerstnerWavesJobs::GetData(int owner, std::span<Vector3> outPos, std::span<Vector3> outNorm) const {
    const auto known = Registry.find(owner);
    // An unknown owner's output is left as it was, so callers should initialise it.
    if (known == Registry.end()) return;
    const auto [first, end] = known->second;
    std::copy_n(_wavePos.begin() + first, std::min(outPos.size(), end - first), outPos.begin());
    std::copy_n(_waveNormal.begin() + first, std::min(outNorm.size(), end - first), outNorm.begin());
}

void WBGerstnerWavesJobs::WorkOutHeight(int index) {
    const Vector2 point(_positions[index].x, _positions[index].z);
    const auto n = static_cast<float>(_waveData.size());
    Vector3 moved(0), normal(0);
    for (const auto& [a, direction, wavelength, origin, w] : _waveData) {
        // Both values are divisors below.
        if (a == 0 || wavelength <= 0) continue;
        // k is the wave number, 0.628 for a wavelength of 10. q makes q * a * k equal 0.8 / n, so
        // the summed upward part of the normal stays positive.
        const float k = 6.28318f / wavelength, q = 0.8f / (a * k * n), angle = direction * 0.017453292f;
        // Blends a fixed heading, where 0 degrees is +z and 90 is +x, with the direction away from
        // the origin. The vector's y stands for world z.
        const Vector2 d(Normalized({(1 - w) * Vector2(std::sin(angle), std::cos(angle)) + w * (point - origin), 0}));
        const float phase = k * glm::dot(d, point - w * origin) - std::sqrt(9.8f * k) * mTime;
        const float cosine = std::cos(phase), sine = std::sin(phase);
        moved += Vector3(q * a * d.x * cosine, a * sine / n, q * a * d.y * cosine);
        normal += a / n * Vector3(-d.x * a * k * cosine, 1 - q * a * k * sine, -d.y * a * k * cosine);
    }
    mComingPos[index] = moved;
    // Without any effective wave the sum is zero, which can't be normalised.
    mComingNormal[index] = normal == Vector3(0) ? kUp : glm::normalize(normal);
}
