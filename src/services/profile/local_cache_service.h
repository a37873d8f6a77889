// Players' cards, cached for ten minutes.
#pragma once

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

    // The card is null if the server does not know the player or has not answered within a minute.
    void SendLoadPlayerCardReqMsg(uint64_t playerId, Callback<void(Card)> callback);
    // Omits players that the server does not know.
    void SendLoadPlayerCardListReqMsg(const std::vector<uint64_t>& playerIds, Callback<void(const Cards&)> callback);

    // Returns the cards in the order of the ids. Omits unknown players, and cards that take longer than ten seconds.
    Task<Cards> LoadCards(const std::vector<uint64_t>& playerIds);
    Task<Cards> LoadNewestCards(const std::vector<uint64_t>& playerIds);

    void SendLoadNewestPlayerCardReqMsg(uint64_t playerId, Callback<void(Card)> callback);
    void SendLoadNewestPlayerCardListReqMsg(const std::vector<uint64_t>& playerIds,
                                            Callback<void(const Cards&)> callback);

    void InitOnLogin(const protocol::PlayerLoginAckMsg&) override;

protected:
    void RegisterResponseMessages() override;

private:
    struct CachedCard {
        int64_t time;  // server time when the card was loaded, in seconds
        Card card;
    };
    Task<Cards> AwaitCards(std::vector<uint64_t> playerIds, std::shared_ptr<bool> hasCome);
    Card FindFresh(uint64_t playerId, int64_t time) const;
    Task<> Query(std::vector<uint64_t> playerIds, Cards found, Callback<void(const Cards&)> callback);
    void OnLoadPlayerCardAckMsg(const protocol::LoadPlayerCardAckMsg& answer);

    std::unordered_map<uint64_t, CachedCard> mCards;
    uint32_t mLastQuery = 0;
};
