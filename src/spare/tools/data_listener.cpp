#include "spare/tools/data_listener.h"

#include <algorithm>

#include "base/log.h"

void DataListenerService::SetData(const std::string& name, std::any value, bool isTriggerCallback) {
    const auto found = mData.find(name);
    if (found == mData.end()) return LogError("设置无效,无该数据:{}", name);
    Data& data = found->second;
    data.value = value;
    if (!isTriggerCallback) return;
    if (!data.listeners) return data.missed.push_back(std::move(value));
    const auto listeners = *data.listeners;  // copy, because listeners may add or remove others
    for (auto listener = listeners.rbegin(); listener != listeners.rend(); ++listener) (*listener)(value);
}

void DataListenerService::AddListener(const std::string& name, Listener listener, bool isTriggerCacheData) {
    const auto found = mData.find(name);
    if (found == mData.end()) return LogError("监听无效,无该数据:{}", name);
    Data& data = found->second;
    if (!data.listeners) data.listeners = std::make_unique<std::vector<Listener>>();
    data.listeners->push_back(listener);
    if (isTriggerCacheData)
        for (const std::any& value : std::exchange(data.missed, {})) listener(value);
}

void DataListenerService::RemoveListener(const std::string& name, const Listener& listener) {
    const auto found = mData.find(name);
    if (found == mData.end() || !found->second.listeners) return;
    auto& listeners = *found->second.listeners;
    const auto position = std::ranges::find(listeners, listener.Id(), &Listener::Id);
    if (position != listeners.end()) listeners.erase(position);
}

void DataListenerService::RemoveListener(const std::string& name) {
    if (const auto found = mData.find(name); found != mData.end()) found->second.listeners.reset();
}

DataListenerService& DataListenerServer::Create(const std::string& name) {
    auto& service = mServices[name];
    if (service) LogError("已存在同名DataDrive_Service");
    else service = std::make_unique<DataListenerService>();
    return *service;
}

DataListenerService* DataListenerServer::GetService(const std::string& name) const {
    const auto found = mServices.find(name);
    return found == mServices.end() ? nullptr : found->second.get();
}
