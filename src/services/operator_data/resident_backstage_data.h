// Downloaded configuration: the summons, the ships that players can get from them, and other settings by name.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "protocol/operator_data/gacha_pool_config.pb.h"
#include "protocol/operator_data/recharge_shop_config.pb.h"
#include "services/operator_data/backstage_data.h"

class ResidentBackstageData : public BackstageData<protocol::ResidentConfig> {
public:
    std::string VersionJsonKey() const override { return "resident_config_ver"; }

    const google::protobuf::RepeatedPtrField<protocol::GachaInfoRaw>& GachaInfoRawList() const {
        return mData->gacha_info_raws();
    }
    const protocol::GachaInfoRaw* GetGachaInfoRaw(uint32_t gachaCfgId) const;

    // Empty for a pool that does not exist.
    const std::vector<const protocol::GachaPoolInfoRaw*>& GetGachaPoolInfoRaws(uint32_t gachaPoolCfgId) const;

    std::string GetGameConfig(const std::string& key) const;  // empty if it is not set

protected:
    std::string GetDataFileName(const std::string& version) const override {
        return "resident_list_" + version + ".data";
    }
    void OnDataLoaded() override;

private:
    std::map<uint32_t, const protocol::GachaInfoRaw*> mGachaInfoRawList;
    std::map<uint32_t, std::vector<const protocol::GachaPoolInfoRaw*>> mGachaPoolInfoRawList;
    std::map<std::string, std::string> mGameConfigInfoList;
};

using GachaBackstageData = ResidentBackstageData;
using GachaPoolBackstageData = ResidentBackstageData;
using GameConfigBackstageData = ResidentBackstageData;
