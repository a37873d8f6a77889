// Works out on other threads where the water box's surface is at points that others have handed in.
#pragma once

#include <array>
#include <span>
#include <unordered_map>

#include "base/names.h"
#include "base/parallel_job.h"
#include "base/singleton.h"
#include "engine/math.h"

struct Wave {                                            // as the shader reads it
    float amplitude = 0, direction = 0, wavelength = 0;  // the direction in degrees
    Vector2 origin{0};
    float omnidirectional = 0;  // 1: it spreads from its origin
    FIELDS(amplitude, direction, wavelength, origin, omnidirectional)
};
static_assert(sizeof(Wave) == 24);

class WBGerstnerWavesJobs : public Singleton<WBGerstnerWavesJobs> {
public:
    static constexpr size_t kRoom = 4096;  // points

    bool Initialized = false;

    void Init();  // with the waves of the water box
    void Cleanup();
    void UpdateHeights();  // begins a job, unless the last one is still to be completed
    void CompleteJobs();
    // The first call of an owner only makes room for so many points, if there is any left.
    void UpdateSamplePoints(std::span<const Vector3> samplePoints, int owner);
    // How far the water has moved from each point, as of the last completed job. Normals may be left out.
    void GetData(int owner, std::span<Vector3> outPos, std::span<Vector3> outNorm = {}) const;

private:
    struct Stretch {
        size_t first, end;
    };
    void WorkOutHeight(int index);

    bool _firstFrame = true, _processing = false;
    std::vector<Wave> _waveData;
    std::vector<Vector3> _positions, _wavePos, _waveNormal;
    size_t _positionCount = 0;
    std::unordered_map<int, Stretch> Registry;
    float mTime = 0;
    std::vector<Vector3> mComingPos, mComingNormal;  // written by the job while others read the last results
    ParallelJob _waterHeightHandle{[this](int index) { WorkOutHeight(index); }};
};
