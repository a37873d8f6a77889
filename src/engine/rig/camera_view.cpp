#include "engine/rig/camera_view.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"
#include "engine/tween.h"

CameraView Mixed(const CameraView& from, const CameraView& to, float way) {
    if (way <= 0) return from;
    if (way >= 1) return to;
    CameraView view{glm::mix(from.position, to.position, way), glm::slerp(from.rotation, to.rotation, way),
                    glm::mix(from.fieldOfView, to.fieldOfView, way), std::nullopt};
    if (!from.aim || !to.aim) return view;
    view.aim = glm::mix(*from.aim, *to.aim, way);
    if (Normalized(*view.aim - view.position) != Vector3(0)) view.rotation = LookRotation(*view.aim - view.position);
    return view;
}

float CameraBlend::WayAfter(float time) const {
    if (time >= Duration()) return 1;
    const float share = std::max(time, 0.0f) / seconds;
    switch (style) {
        case BlendStyle::EaseInOut: return Eased(Ease::InOutSine, share);
        case BlendStyle::EaseIn: return Eased(Ease::InQuad, share);
        case BlendStyle::EaseOut: return Eased(Ease::OutQuad, share);
        default: return share;
    }
}

const CameraBlend* CameraBlendTable::Find(const std::string& from, const std::string& to) const {
    const CameraBlend* best = nullptr;
    int bestFit = -1;
    for (const CameraBlendEntry& entry : entries) {
        if ((!entry.from.empty() && entry.from != from) || (!entry.to.empty() && entry.to != to)) continue;
        const int fit = (entry.to.empty() ? 0 : 2) + (entry.from.empty() ? 0 : 1);
        if (fit > bestFit) bestFit = fit, best = &entry.blend;
    }
    return best;
}

GATHERED(TextTypes& types) { types.AddRecord<CameraBlendTable>("CameraBlendTable"); }
