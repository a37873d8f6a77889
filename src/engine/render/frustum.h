// What a camera can see.
#pragma once

#include "engine/render/mesh.h"

class Frustum {
public:
    explicit Frustum(const Matrix& viewProjection) {
        const Matrix rows = glm::transpose(viewProjection);
        for (int i = 0; i < 3; ++i) {
            mPlanes[2 * i] = rows[3] + rows[i];
            mPlanes[2 * i + 1] = rows[3] - rows[i];
        }
    }

    // May say yes for a box that lies close beside it.
    bool Sees(const Bounds& box) const {
        for (const Vector4& plane : mPlanes) {
            const Vector3 normal(plane);
            if (glm::dot(normal, box.Center()) + glm::dot(glm::abs(normal), box.Extents()) + plane.w < 0) return false;
        }
        return true;
    }

private:
    Vector4 mPlanes[6];  // their normals point inwards
};
