// Summons, the exchange of summon points for items, and the activities that change a pool of summons.
#pragma once

#include "protocol/gacha/gacha.pb.h"
#include "protocol/operator_data/gacha_event_config.pb.h"
#include "services/activities/activity_info.h"
#include "services/lobby_session_service.h"

// The increased chance of a ship in a pool of summons during an activity.
struct GachaActivityBuff {
    std::string Desc;
    int Type = 0;
    Ref<::ActivityInfo> ActivityInfo;
    protocol::GachaActivityInfoConfig Config;
};

class GachaService : public LobbySessionService {
public:
    template <class Record>
    using Config = std::shared_ptr<const Record>;  // null if there is no such configuration
    template <class Record>
    using Configs = std::vector<Config<Record>>;
    using Ids = std::vector<int>;

    static constexpr int kOneSummon = 0, kTenSummons = 1;  // consumeCfgId of SendGachaReqMsg

    // --- Requests. Their events are also raised for refusals.
    Reply<protocol::GachaAckMsg> SendGachaReqMsg(int gachaCfgId, const Ids& gachaActivityIds,
                                                 const Ids& gachaExtraShipActivityIds,
                                                 const Ids& gachaExtraSummonActivityIds, int consumeCfgId,
                                                 int extraData, int gachaNewPlayerSummonActivityId, int adsId,
                                                 int gachaTenTimesDrawMustGiveActivityId,
                                                 int gachaNewPlayerTenTimesDrawMustGiveActivityId);
    Reply<protocol::RookieGachaAckMsg> SendTutorialGachReqMsg();
    // Sends nothing and returns std::nullopt if the activity is not running, or does not offer the item.
    Reply<protocol::GoldGachaExchangeItemAckMsg> ReqGoldGachaExchange(int activityId, int itemId);

    Event<const protocol::GachaAckMsg&> OnGachaAckMsgRsp;
    Event<const protocol::RookieGachaAckMsg&> OnTutorialGachaAckMsgRsp;
    Event<const protocol::GoldGachaExchangeItemAckMsg&> OnGoldGachaExchangeItemAckMsg;

    // --- Activities for a pool, which are running for the player and not used up
    static Configs<protocol::GachaActivityConfig> GetGachaActivityConfigs(uint32_t gachaCfgId, bool isNewPlayer);
    static std::vector<GachaActivityBuff> GetGachaActivityBuffList(uint32_t gachaCfgId, bool isNewPlayer);
    static Configs<protocol::GachaObtainShipActivityInfoConfig> GetGachaExtraShipActivityConfigs(uint32_t gachaCfgId);
    static Configs<protocol::GachaGainGiveActivityInfoConfig> GetGachaExtraSummonActivityConfigs(uint32_t gachaCfgId);
    static Configs<protocol::TenTimesGachaMustGetActivityConfig> GetTenTimesGachaMustGetActivityConfigs(
        uint32_t gachaCfgId, bool isNewPlayer);

    // --- By activity id. Only the first does not check whether the activity applies.
    static Config<protocol::GachaActivityConfig> GetGachaActivityConfig(int activityCfgId);
    static Config<protocol::GachaObtainShipActivityInfoConfig> GetGachaExtraShipActivityConfig(int activityId);
    static Config<protocol::GachaGainGiveActivityInfoConfig> GetGachaExtraSummonActivityConfig(int activityId);

private:
    void RegisterResponseMessages() override;
};

class ResidentBackstageData;
const ResidentBackstageData& PublishedGachas();  // references into it are valid until newer data arrives
