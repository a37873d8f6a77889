// Markers on a timeline, and components notified when playback reaches one.
#pragma once

#include <unordered_map>

#include "engine/scene/component.h"

// A signal that markers on a timeline send, and to which receivers react.
struct SignalAsset : DataAsset {
    FIELDS()
};

// A marker on a timeline, which sends a signal. Markers with more values derive from it.
struct SignalEmitter {
    virtual ~SignalEmitter() = default;

    float markerTime = 0;  // on the timeline, in seconds
    std::shared_ptr<SignalAsset> asset;
    FIELDS(markerTime, asset)
};

class SignalReceiver : public Component {
public:
    virtual void OnNotify(const SignalEmitter& notification) = 0;
};

class SignalTypes : public Singleton<SignalTypes> {
public:
    template <class T>
    void Add(const std::string& name) {
        readers[name] = [](const TextFields& fields, const FieldReader& reader) -> std::shared_ptr<SignalEmitter> {
            auto marker = std::make_shared<T>();
            reader.ReadAll(fields, *marker);
            return marker;
        };
    }

    std::unordered_map<std::string, std::shared_ptr<SignalEmitter> (*)(const TextFields&, const FieldReader&)> readers;
};
