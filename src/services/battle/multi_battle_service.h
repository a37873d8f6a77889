// Fights the same level repeatedly without the player. Replaces ships at the maximum level, refills the energy for
// battles, and sells unwanted crews.
#pragma once

#include <map>
#include <variant>
#include <vector>

#include "items/battle_team.h"
#include "items/item_list.h"
#include "protocol/battle/battle_settings.pb.h"
#include "services/lobby_session_service.h"

class PveBattleLevelInfo;
struct campaign_level_raw;
struct doomtower_level_raw;
struct nation_war_level_raw;
struct special_action_level_raw;

struct MultiBattleSetting {
    bool KeepPlayingWhenLose = false, KeepPlayingWhenAllMax = false, AutoRefillEnergy = false;
    int MultiBattleNumber = 0;               // number of battles in the series; not stored
    std::vector<uint32_t> AutoSellRankList;  // crews with these numbers of stars are sold
    bool IsDirty = false;                    // changed since the settings were saved

    void FromSerializationData(const protocol::MultiBattleSettingSerialization& stored);
    void ToSerializationData(protocol::MultiBattleSettingSerialization& stored) const;
    void Dispose() { *this = {}; }
};

struct MultiBattleResult {
    struct ShipExperience {
        std::shared_ptr<ShipItemData> Ship;
        int Xp = 0;
    };

    int MultiBattleCompleteNumber = 0;  // despite the name, includes the battle that is running
    int TotalEnergyCost = 0, TotalSilver = 0;
    std::vector<ShipExperience> AllShipList;  // ships of the formation, then their replacements
    CommonItemList RewardList, FirstWinRewardList;

    int GetTotalXP() const;
    void Dispose() { *this = {}; }
};

class MultiBattleService : public LobbySessionService {
public:
    using Ship = std::shared_ptr<ShipItemData>;
    using Level = std::variant<const campaign_level_raw*, const special_action_level_raw*, const nation_war_level_raw*,
                               const doomtower_level_raw*>;

    struct ShipExtraQueue {
        std::vector<Ship> ShipQueue;
        int CurrentIndex = 0;

        bool IsEmpty() const { return CurrentIndex >= std::ssize(ShipQueue); }
        Ship Dequeue() { return IsEmpty() ? nullptr : ShipQueue[CurrentIndex++]; }
        void Enqueue(Ship ship) { ShipQueue.push_back(std::move(ship)); }
        void Clear() { *this = {}; }
    };

    void InitOnLogin(const protocol::PlayerLoginAckMsg&) override { ClearFlags(); }
    void ClearOnLogout() override;

    // --- Before a series
    void InitSetting(protocol::BattleModeType mode);
    void SaveSetting();
    protocol::BattleModeType CurrentBattleMode() const { return mCurrentBattleMode; }
    MultiBattleSetting& Setting() { return mSetting; }
    ShipExtraQueue& ShipQueue() { return mShipExtraQueue; }
    static bool CanSetShipQueue(int maxSlots, const std::vector<FormationSlotModel>& slots);

    // Requests the first battle, which starts when the server answers.
    Task<> StartMultiBattle(int maxSlots, std::vector<FormationSlotModel> slots, Level level,
                            Callback<void(protocol::RetCode)> onBattleStartAck);

    // --- While it runs
    bool IsPlayingMultiBattle() const { return mIsPlayingMultiBattle; }
    bool IsMultiBattlePaused() const { return mIsMultiBattlePaused; }
    void SetMultiBattlePaused(bool isPaused) { mIsMultiBattlePaused = isPaused; }
    // True after the player has accepted the warning about full bags, which is then not shown again.
    bool RisksDeliveries() const { return mRisksDeliveries; }
    void SetRisksDeliveries() { mRisksDeliveries = true; }
    bool IsComplete() const { return mResult.MultiBattleCompleteNumber >= mSetting.MultiBattleNumber; }
    bool IsMultiBattleEnded() const { return IsComplete() || mIsMultiBattleBreaked; }
    // Ends the series early. reason: text key for the result window, or null.
    void BreakMultiBattle(const char* reason = nullptr);
    void SetEnergyCostRate(int rate) { mEnergyCostRate = rate; }

    void UpdateShipXP(const ShipItemData* ship, int xp);
    void UpdateOnSingleBattleEnd(const CommonItemList& rewards, const CommonItemList& firstRewards,
                                 const PveBattleLevelInfo& battle);
    Task<> ContinueMultiBattle(Callback<void(bool continuePlay, protocol::RetCode)> onReplayStartAck);

    bool CanAutoSellCrew(const protocol::CrewInfo& crew) const;
    void AutoSellCrews(std::vector<protocol::CrewInfo> crews);

    // --- Results
    const MultiBattleResult& Result() const { return mResult; }
    int EnergyCostItemType() const { return mEnergyCostItemType; }
    int EnergyCost() const { return mResult.TotalEnergyCost; }
    int TotalSilverEarned() const { return mResult.TotalSilver; }
    const char* TitleOfResult() const;  // text key of the reason if the series has ended early
    std::string GetCompleteStateStr() const;
    std::string GetTotalEarnedXpStr() const;

    void OnMultiBattleEnd() { Dispose(); }
    void Dispose();

private:
    struct ShipSlotInfo {
        Ship CurrentShip;
        bool IsReplaceable = false;
    };

    void ClearFlags();
    void InitCurrentShipList(int maxSlots, const std::vector<FormationSlotModel>& slots);
    void UpdateCurrentShipList();
    Task<std::optional<protocol::RetCode>> SendFirstStart(Level level);
    void CountStart(protocol::RetCode code);
    void Book(const CommonItemList& rewards, const CommonItemList& firstRewards);
    const char* ReasonToStop(bool isVictory) const;
    bool UsesOrders() const;
    int64_t Energy() const;
    bool HasEnergy() const;
    Task<> RefillEnergy();

    std::map<protocol::BattleModeType, protocol::MultiBattleSettingSerialization> mSettingSaveData;
    protocol::MultiBattleSettingSerialization* mCurrentSettingSerialization = nullptr;
    protocol::BattleModeType mCurrentBattleMode = protocol::BattleModeCampaign;
    MultiBattleSetting mSetting;
    MultiBattleResult mResult;
    bool mIsPlayingMultiBattle = false, mIsMultiBattlePaused = false, mIsMultiBattleBreaked = false;
    bool mRisksDeliveries = false;
    const char* mReasonOfBreak = nullptr;

    ShipExtraQueue mShipExtraQueue;
    std::vector<ShipSlotInfo> mCurrentShipList;
    BattleTeam mTeamInfoList;
    int mEnergyCostForSingleBattle = 0, mEnergyCostItemType = 0, mEnergyCostRate = 1;
};
