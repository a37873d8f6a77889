/*
 * Builds all tweens on TweenFromStart, which pairs a getter for the start value with a step that
 * applies the progress. Moves and turns interpolate to a fixed goal; a shake follows a list of
 * random offsets around the local position where it started.
 */
#include "engine/motion/object_tweens.h"

#include <algorithm>
#include <optional>

#include "engine/random.h"

namespace {

template <class Read, class Step>
Tween& TweenFromStart(SceneObject& object, float seconds, Read read, Step step) {
    using Value = std::decay_t<std::invoke_result_t<Read, SceneObject&>>;
    // The start value is read at the first step, not on creation, so a delayed tween starts from
    // wherever the object is by then.
    const auto advance = [&object, read, step, from = std::optional<Value>()](float progress) mutable {
        if (!from) from = std::invoke(read, object);
        step(object, *from, progress);
    };
    return Tweens::Instance().Add(seconds, Guard(&object, advance)).SetTarget(&object);
}

std::vector<Vector3> Swings(const Shake& shake, float seconds) {
    // There is one more point than swings: 10 swings per second for 0.5 seconds give 5 swings
    // between 6 points, the first and last of which are zero.
    const int count = std::max(2, static_cast<int>(static_cast<float>(shake.vibrato) * seconds));
    Random& random = Random::Instance();
    std::vector<Vector3> swings{Vector3(0)};
    float angle = random.Range(0.0f, 360.0f);
    for (int i = 0; i < count - 1; ++i) {
        // Half a turn puts each point roughly opposite the previous one; with a randomness of 0
        // all swings lie on one line.
        angle += 180 + random.Range(-shake.randomness, shake.randomness);
        const Vector3 direction = FromEuler({0, random.Range(-shake.randomness, shake.randomness), angle}) * kRight;
        // With 5 swings, the four random points keep 1, 0.8, 0.6 and 0.4 of the strength.
        const float left = shake.fadesOut ? 1 - static_cast<float>(i) / static_cast<float>(count) : 1;
        swings.push_back(direction * shake.strength * left);
    }
    swings.emplace_back(0);
    return swings;
}

}  // namespace

Tween& TweenPosition(SceneObject& object, const Vector3& to, float seconds) {
    return TweenFromStart(object, seconds, &SceneObject::Position, [to](SceneObject& moved, Vector3 from, float t) {
        moved.SetPosition(glm::mix(from, to, t));
    });
}

Tween& TweenLocalPosition(SceneObject& object, const Vector3& to, float seconds) {
    return TweenFromStart(
        object, seconds, &SceneObject::LocalPosition,
        [to](SceneObject& moved, Vector3 from, float t) { moved.SetLocalPosition(glm::mix(from, to, t)); });
}

Tween& TweenRotation(SceneObject& object, const Quaternion& to, float seconds) {
    return TweenFromStart(object, seconds, &SceneObject::Rotation, [to](SceneObject& turned, Quaternion from, float t) {
        turned.SetRotation(glm::slerp(from, to, t));
    });
}

Tween& TweenLocalRotation(SceneObject& object, const Quaternion& to, float seconds) {
    return TweenFromStart(
        object, seconds, &SceneObject::LocalRotation,
        [to](SceneObject& turned, Quaternion from, float t) { turned.SetLocalRotation(glm::slerp(from, to, t)); });
}

Tween& TweenShake(SceneObject& object, const Shake& shake, float seconds) {
    const auto step = [swings = Swings(shake, seconds)](SceneObject& shaken, Vector3 rest, float t) {
        // Clamped because it selects an index. With 5 swings, t = 0.5 gives 2.5, which is halfway
        // through the swing from point 2 to point 3.
        const float moment = std::clamp(t, 0.0f, 1.0f) * static_cast<float>(swings.size() - 1);
        // At t = 1 the index would be the last point, which has no successor. The limit keeps the
        // last swing, whose end is the rest position.
        const size_t swing = std::min(static_cast<size_t>(moment), swings.size() - 2);
        const float way = Eased(Ease::OutQuad, moment - static_cast<float>(swing));
        shaken.SetLocalPosition(rest + glm::mix(swings[swing], swings[swing + 1], way));
    };
    // Linear keeps the swings equally long, as each is already eased on its own.
    return TweenFromStart(object, seconds, &SceneObject::LocalPosition, step).SetEase(Ease::Linear);
}
