// The mastery nodes that a ship has unlocked, and the scrolls for unlocking more.
#pragma once

#include "config/attributes.h"

#include <array>
#include <vector>

namespace protocol {
class BuyAllShipNatureScrollAckMsg;
class BattleDropsShowInfo_DropNatureScorll;
class ShipInfo;
class ShipNatureResetAckMsg;
class ShipNatureUnlockAckMsg;
}  // namespace protocol

struct ShipMasteryScrollInfo {
    int TotalCount = 0;  // scrolls that the ship has received so far
    int LeftCount = 0;   // scrolls that are not spent
};

class ShipMasteryInfoData {
public:
    void UpdateMasteryInfo(const protocol::ShipInfo& ship);
    void UpdateMasteryInfo(const protocol::BattleDropsShowInfo_DropNatureScorll& won);
    void UpdateMasteryInfo(const protocol::BuyAllShipNatureScrollAckMsg& bought);
    void UpdateMasteryInfo(const protocol::ShipNatureUnlockAckMsg& unlocked);
    void UpdateMasteryInfo(const protocol::ShipNatureResetAckMsg& reset);

    int RestTimes() const { return mRestTimes; }
    const std::vector<int>& UnlockedMasterys() const { return mUnlockedMasteries; }
    const std::array<ShipMasteryScrollInfo, 3>& MasteryScrollInfos() const { return mMasteryScrolls; }
    bool IsGetAllScrolls() const { return mIsGetAllScrolls; }
    bool IsNoScrolls() const;
    bool IsAllUnlocked() const { return mUnlockedMasteries.size() > 14; }

    float GetAttrPercentBonus(EnumShipInfoAttr attrType) const;
    float GetAttrFixedBonus(EnumShipInfoAttr attrType) const;
    float GetCrewSetAttrPercentBonus() const;

private:
    void CheckScrolls();

    int mRestTimes = 0;
    std::vector<int> mUnlockedMasteries;  // in the order of unlocking
    std::array<ShipMasteryScrollInfo, 3> mMasteryScrolls;
    bool mIsGetAllScrolls = false;  // once true, it stays true
};
