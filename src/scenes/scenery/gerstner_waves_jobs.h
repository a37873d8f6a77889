// Computes the displacement of the water's surface at requested points, on worker threads.
#pragma once

#include <array>
#include <span>
#include <unordered_map>

#include "base/names.h"
#include "base/parallel_job.h"
#include "base/singleton.h"
#include "engine/math.h"

struct Wave {                                            // layout as in the shader
    float amplitude = 0, direction = 0, wavelength = 0;  // direction in degrees
    Vector2 origin{0};
    float omnidirectional = 0;  // if 1, the wave spreads from its origin
    FIELDS(amplitude, direction, wavelength, origin, omnidirectional)
};
static_assert(sizeof(Wave) == 24);

class WBGerstnerWavesJobs : public Singleton<WBGerstnerWavesJobs> {
public:
    static constexpr size_t kRoom = 4096;  // capacity in points

    bool Initialized = false;

    void Init();  // uses the waves of the water box
    void Cleanup();
    void UpdateHeights();  // starts a job, if CompleteJobs() has ended the last one
    void CompleteJobs();
    // An owner's first call only reserves space for the points, if there is enough left.
    void UpdateSamplePoints(std::span<const Vector3> samplePoints, int owner);
    // Returns the displacement from the last completed job. Normals are optional.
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
    std::vector<Vector3> mComingPos, mComingNormal;  // written by the job while the last results are read
    ParallelJob _waterHeightHandle{[this](int index) { WorkOutHeight(index); }};
};
