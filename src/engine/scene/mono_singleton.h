// Base class of components with one instance at a time. Awake of a second one destroys its object.
#pragma once

#include "engine/scene/scene_object.h"

template <class T>
class MonoSingleton : public Component {
public:
    static T* Instance() { return sInstance; }  // null if there is none

protected:
    virtual void InitOnAwake() {}
    virtual void ReleaseOnDestroy() {}

private:
    void Awake() final {
        if (sInstance) return Owner().DestroyNow();
        sInstance = static_cast<T*>(this);
        InitOnAwake();
    }

    void OnDestroy() final {
        if (sInstance != this) return;
        ReleaseOnDestroy();
        sInstance = nullptr;
    }

    static inline Ref<T> sInstance;
};
