// Manual reference counting for an object, which is released with its last user.
#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>

#include "base/class_name.h"
#include "base/log.h"

// The creator counts as the first user: after construction the count is 1, GetObject() makes it 2,
// and the object goes with the second Dispose().
template <class T>
class WeakReferenceObject {
public:
    WeakReferenceObject() = default;
    explicit WeakReferenceObject(std::shared_ptr<T> object) : mReferenceIndex(1), mObj(std::move(object)) {
        if (!mObj) throw std::invalid_argument("Obj cannot be null.");
    }
    WeakReferenceObject(const WeakReferenceObject&) = delete;
    ~WeakReferenceObject() { Dispose(); }

    // The caller must call Dispose() when done.
    T* GetObject() {
        ++mReferenceIndex;
        return mObj.get();
    }

    void Dispose() {
        // The test also counts down, so each call gives up one use, and only the one that finds 1
        // goes on to release.
        if (mIsDisposed || mReferenceIndex-- != 1) return;
        // Log before the reset, because InstanceId() needs the object.
        if (mObj) LogInfo("Object: {} | {} disposed.", ClassName<T>(), InstanceId());
        mObj.reset();
        mIsDisposed = true;
    }

    void ForceDispose() {
        // Pretends that one user is left, whatever the count was.
        mReferenceIndex = 1;
        Dispose();
    }

    bool Disposed() const { return mIsDisposed; }
    uintptr_t InstanceId() const { return reinterpret_cast<uintptr_t>(&Need(mObj.get(), "object")); }
    // Two separate wrappers without an object are not equal.
    bool operator==(const WeakReferenceObject& other) const { return this == &other || (mObj && mObj == other.mObj); }

private:
    int mReferenceIndex = 0;
    std::shared_ptr<T> mObj;
    bool mIsDisposed = false;
};
