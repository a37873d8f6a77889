// Named values that tell their listeners when they are set.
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

    // Only names that are declared here can be set and listened to.
    void AddData(const std::string& name) { mData[name].value.reset(); }

    // A value that comes while nobody listens is kept for the first listener that asks for it.
    void SetData(const std::string& name, std::any value, bool isTriggerCallback = true);

    // Null when it is not set. Throws when it is of another type.
    template <class T>
    const T* GetData(const std::string& name) {
        const std::any& value = mData[name].value;
        return value.has_value() ? &std::any_cast<const T&>(value) : nullptr;
    }

    void AddListener(const std::string& name, Listener listener, bool isTriggerCacheData = false);
    void RemoveListener(const std::string& name, const Listener& listener);  // a copy of the one that was added
    void RemoveListener(const std::string& name);  // all of them; from now on values are kept again

private:
    struct Data {
        std::any value;
        std::unique_ptr<std::vector<Listener>> listeners;  // null until the first one comes
        std::vector<std::any> missed;
    };

    std::unordered_map<std::string, Data> mData;
};

class DataListenerServer : public Singleton<DataListenerServer> {
public:
    DataListenerService& Create(const std::string& name);  // the one of that name when there is one already
    DataListenerService* GetService(const std::string& name) const;
    void DelService(const std::string& name) { mServices.erase(name); }
    void DelALLService() { mServices.clear(); }

private:
    std::map<std::string, std::unique_ptr<DataListenerService>> mServices;
};
