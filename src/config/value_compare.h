// Comparisons whose operator is a number from a table row or message.
#pragma once

#include <cstdint>

enum class ValueCompareType : int32_t {
    ValueCompareLess,
    ValueCompareLequal,
    ValueCompareEqual,
    ValueCompareGequal,
    ValueCompareGreater,
};

enum class TaskRarityCmpType : int32_t { TrcpEqual, TrcpLess, TrcpEqualLess, TrcpGreater, TrcpEqualGreater };

namespace ValueCompareUtil {

// False for an unknown operator.
template <class Number>
bool CompareValue(ValueCompareType type, Number value, Number target) {
    switch (type) {
        case ValueCompareType::ValueCompareLess: return value < target;
        case ValueCompareType::ValueCompareLequal: return value <= target;
        case ValueCompareType::ValueCompareEqual: return value == target;
        case ValueCompareType::ValueCompareGequal: return value >= target;
        case ValueCompareType::ValueCompareGreater: return value > target;
    }
    return false;
}

template <class Number>
bool CompareValue(TaskRarityCmpType type, Number value, Number target) {
    switch (type) {
        case TaskRarityCmpType::TrcpEqual: return value == target;
        case TaskRarityCmpType::TrcpLess: return value < target;
        case TaskRarityCmpType::TrcpEqualLess: return value <= target;
        case TaskRarityCmpType::TrcpGreater: return value > target;
        case TaskRarityCmpType::TrcpEqualGreater: return value >= target;
    }
    return false;
}

// Both bounds are inclusive; the upper one comes first.
inline bool CompareValueBetweenTwoFloat(float left, float middle, float right) {
    return right <= middle && middle <= left;
}

}  // namespace ValueCompareUtil
