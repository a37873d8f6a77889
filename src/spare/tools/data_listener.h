// Named values with listeners.
#pragma once

#include <any>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/singleton.h"
#include "base/tracked.h"

class DataListenerService {
public:
    using Listener = Callback<void(const std::any&)>;

    // Call this before any other use of the name.
    void AddData(const std::string& name) { mData[name].value.reset(); }

    // Values set while there is no listener are kept for the first listener that requests them.
    void SetData(const std::string& name, std::any value, bool isTriggerCallback = true);

    // Returns null if the value is not set. Throws if it has another type.
    template <class T>
    const T* GetData(const std::string& name) {
        const std::any& value = mData[name].value;
        return value.has_value() ? &std::any_cast<const T&>(value) : nullptr;
    }

    void AddListener(const std::string& name, Listener listener, bool isTriggerCacheData = false);
    // Expects a copy of the listener that was passed to AddListener.
    void RemoveListener(const std::string& name, const Listener& listener);
    // Removes all listeners of this value. Values set later are stored until a new listener requests them.
    void RemoveListener(const std::string& name);

private:
    struct Data {
        std::any value;
        std::unique_ptr<std::vector<Listener>> listeners;
        std::vector<std::any> missed;
    };

    std::unordered_map<std::string, Data> mData;
};

class DataListenerServer : public Singleton<DataListenerServer> {
public:
    DataListenerService& Create(const std::string& name);  // returns an existing one of that name
    DataListenerService* GetService(const std::string& name) const;
    void DelService(const std::string& name) { mServices.erase(name); }
    void DelALLService() { mServices.clear(); }

private:
    std::map<std::string, std::unique_ptr<DataListenerService>> mServices;
};
