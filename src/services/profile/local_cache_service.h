// The cards of players, kept for ten minutes.
#pragma once

#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

#include "services/lobby_session_service.h"
#include "services/profile/player_card_info_data.h"

namespace protocol {
class LoadPlayerCardAckMsg;
}

class LocalCacheService : public LobbySessionService {
public:
    using Card = std::shared_ptr<PlayerCardInfoData>;
    using Cards = std::vector<Card>;

    // A card that is fresh enough comes within the call. Null for a player whom the server does not know.
    void SendLoadPlayerCardReqMsg(uint64_t playerId, Callback<void(Card)> callback);
    // Those that the server does not know are missing.
    void SendLoadPlayerCardListReqMsg(const std::vector<uint64_t>& playerIds, Callback<void(const Cards&)> callback);

    // For tasks, in the order of the ids. Those that do not come within ten seconds are missing too.
    Task<Cards> LoadCards(const std::vector<uint64_t>& playerIds);
    Task<Cards> LoadNewestCards(const std::vector<uint64_t>& playerIds);

    // Always from the server.
    void SendLoadNewestPlayerCardReqMsg(uint64_t playerId, Callback<void(Card)> callback);
    void SendLoadNewestPlayerCardListReqMsg(const std::vector<uint64_t>& playerIds,
                                            Callback<void(const Cards&)> callback);

    void InitOnLogin(const protocol::PlayerLoginAckMsg&) override;

protected:
    void RegisterResponseMessages() override;

private:
    struct CachedCard {
        int64_t time;  // seconds
        Card card;
    };
    struct Query {
        Callback<void(const Cards&)> callback;
        Cards found;
        std::vector<uint64_t> pending;
        uint32_t batch = 0;  // the number of its last request, among those of all queries
    };

    Task<Cards> AwaitCards(std::vector<uint64_t> playerIds, std::shared_ptr<bool> hasCome);
    Card FindFresh(uint64_t playerId) const;
    void StartQuery(std::vector<uint64_t> playerIds, Cards found, Callback<void(const Cards&)> callback);
    void SendNextBatch(uint32_t number, Query& query);
    void OnLoadPlayerCardAckMsg(const protocol::LoadPlayerCardAckMsg& answer);
    void OnUnreadable(uint16_t id);

    std::unordered_map<uint64_t, CachedCard> mCards;
    std::map<uint32_t, Query> mQueries;
    uint32_t mLastQuery = 0, mLastBatch = 0;
};
