// The state tags that a buff or passive adds, and those that it protects against.
#pragma once

#include "config/state_tags.h"

// Each tag is a StateTagType or a number from a table row. The number 0 is a valid tag.
template <class... Tags>
constexpr uint64_t MaskOf(Tags... tags) {
    return (ToStateTagMask(StateTagType(tags)) | ...);
}

class BattleStateTag {
public:
    uint64_t StateTagMask() const { return mStateTagMask; }
    bool HasAnyStateTag(uint64_t tagMask) const { return (tagMask & mStateTagMask) != 0; }
    bool HasAnyAntiStateTag(uint64_t tagMask) const { return (tagMask & mAntiStateTagMask) != 0; }

    void Initialize(uint64_t stateTagMask, uint64_t antiStateTagMask) {
        mStateTagMask = stateTagMask;
        mAntiStateTagMask = antiStateTagMask;
    }
    void UpdateStateTag(uint64_t stateTags, uint64_t antiStateTags) {
        Initialize(mStateTagMask | stateTags, mAntiStateTagMask | antiStateTags);
    }
    void Release() { Initialize(0, 0); }

private:
    uint64_t mStateTagMask = 0, mAntiStateTagMask = 0;
};
