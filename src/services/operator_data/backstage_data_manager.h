// Brings all that the operators publish up to date, at each login and whenever a server says that something is new.
#pragma once

#include <memory>
#include <vector>

#include "framework/manager_base.h"
#include "services/operator_data/backstage_data.h"

class BackstageDataManager : public ManagerBase<BackstageDataManager> {
public:
    BackstageDataManager();

    // Both give what went wrong, or nothing when all is there.
    Task<std::string> CheckVersion(ServerInfo server);
    Task<std::string> ReCheckVersion() { return CheckVersion(mServerInfo); }

    // The activities that the player has begun, though they are no longer published for all.
    Task<> TryLoadNoMatchActivityData(std::vector<uint32_t> playersActivityIds);

    // T is one of the kinds, such as RechargeBackstageData.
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

// The device's copies first, then all missing files at once. Gives the last thing that went wrong.
Task<std::string> LoadBackstageDatas(std::vector<IBackstageData*> datas);
