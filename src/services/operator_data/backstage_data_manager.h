// Downloads the configurations that the operators publish, at each login and when a server reports changes.
#pragma once

#include <memory>
#include <vector>

#include "framework/manager_base.h"
#include "services/operator_data/backstage_data.h"

class BackstageDataManager : public ManagerBase<BackstageDataManager> {
public:
    BackstageDataManager();

    // Returns an error message, or an empty text.
    Task<std::string> CheckVersion(ServerInfo server);
    Task<std::string> ReCheckVersion() { return CheckVersion(mServerInfo); }

    // Loads activities that the player has started, and that are no longer published for everyone.
    Task<> TryLoadNoMatchActivityData(std::vector<uint32_t> playersActivityIds);

    // T is a kind of data, such as RechargeBackstageData.
    template <class T>
    T& GetData() const {
        for (const auto& data : mBackstageDatas)
            if (T* found = dynamic_cast<T*>(data.get())) return *found;
        throw std::logic_error("not a kind of published data: " + ClassName<T>());
    }

private:
    std::string ApplyVersions(const std::string& json);

    std::vector<std::unique_ptr<IBackstageData>> mBackstageDatas;
    ServerInfo mServerInfo;
    bool mIsLoadingNoMatchActivities = false;
};

// Reads the copies on the device first, then downloads all missing files in parallel. Returns the last error.
Task<std::string> LoadBackstageDatas(std::vector<IBackstageData*> datas);
