/*
 * Answers requests for players' cards from a cache and asks the server for the rest. The public
 * methods sort out which ids are missing and leave them to Query, which sends them in blocks.
 * OnLoadPlayerCardAckMsg puts each received card into mCards, and Query then reads it from there.
 * The Task variants wait for Query's callback and collect the cards from the cache again, which
 * gives them the order of the ids.
 */
#include "services/profile/local_cache_service.h"

#include <algorithm>

#include "framework/time_manager.h"
#include "protocol/player/player_card.pb.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {

constexpr int64_t kExpireTime = 600;  // seconds that cards stay cached
constexpr double kPatience = 10;      // seconds that AwaitCards waits for an answer
constexpr size_t kMaxQueryNum = 100;  // players in one request

// Turns a callback for one card into one for a list. An empty list becomes a null card.
auto FirstCard(Callback<void(LocalCacheService::Card)> callback) {
    return Unguarded(
        [callback](const LocalCacheService::Cards& cards) { callback(cards.empty() ? nullptr : cards.front()); });
}

}  // namespace

void LocalCacheService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&LocalCacheService::OnLoadPlayerCardAckMsg);
}

void LocalCacheService::InitOnLogin(const protocol::PlayerLoginAckMsg&) {
    StopWaiting();  // drops requests that closing windows have sent after the logout
    mCards.clear();
}

LocalCacheService::Card LocalCacheService::FindFresh(uint64_t playerId, int64_t time) const {
    const auto found = mCards.find(playerId);
    // The limit is inclusive: a card loaded at 1000 is fresh up to 1600.
    return found != mCards.end() && time - found->second.time <= kExpireTime ? found->second.card : nullptr;
}

void LocalCacheService::SendLoadPlayerCardReqMsg(uint64_t playerId, Callback<void(Card)> callback) {
    // With a cached card the callback runs before this method returns.
    if (const Card card = FindFresh(playerId, ServerNow())) callback(card);
    else SendLoadNewestPlayerCardReqMsg(playerId, std::move(callback));
}

void LocalCacheService::SendLoadNewestPlayerCardReqMsg(uint64_t playerId, Callback<void(Card)> callback) {
    Query({playerId}, {}, FirstCard(std::move(callback)));
}

void LocalCacheService::SendLoadPlayerCardListReqMsg(const std::vector<uint64_t>& playerIds,
                                                     Callback<void(const Cards&)> callback) {
    Cards found;
    std::vector<uint64_t> missing;
    for (const uint64_t id : playerIds) {
        if (Card card = FindFresh(id, ServerNow())) found.push_back(std::move(card));
        else missing.push_back(id);
    }
    // An empty list of ids also ends here, so the callback still runs, with no cards.
    if (missing.empty()) callback(found);
    else Query(std::move(missing), std::move(found), std::move(callback));
}

Task<LocalCacheService::Cards> LocalCacheService::LoadCards(const std::vector<uint64_t>& playerIds) {
    // Shared, because the callback can come after AwaitCards has given up and its task is gone.
    const auto hasCome = std::make_shared<bool>(false);
    SendLoadPlayerCardListReqMsg(playerIds, Unguarded([hasCome](const Cards&) { *hasCome = true; }));
    return AwaitCards(playerIds, hasCome);
}

Task<LocalCacheService::Cards> LocalCacheService::LoadNewestCards(const std::vector<uint64_t>& playerIds) {
    // True from the start for an empty list, since the method below then never calls back and the
    // task would wait for the full ten seconds.
    const auto hasCome = std::make_shared<bool>(playerIds.empty());
    SendLoadNewestPlayerCardListReqMsg(playerIds, Unguarded([hasCome](const Cards&) { *hasCome = true; }));
    return AwaitCards(playerIds, hasCome);
}

Task<LocalCacheService::Cards> LocalCacheService::AwaitCards(std::vector<uint64_t> playerIds,
                                                             std::shared_ptr<bool> hasCome) {
    // A card that arrives during the wait is younger than this time. Its age is then negative and
    // passes the check in FindFresh.
    const int64_t start = ServerNow();  // cards that expire while waiting are still returned
    const double giveUpAt = Clock::Instance().real.Now() + kPatience;
    while (!*hasCome && Clock::Instance().real.Now() < giveUpAt) co_await NextFrame();
    Cards cards;
    for (const uint64_t id : playerIds)
        if (Card card = FindFresh(id, start)) cards.push_back(std::move(card));
    co_return cards;
}

void LocalCacheService::SendLoadNewestPlayerCardListReqMsg(const std::vector<uint64_t>& playerIds,
                                                           Callback<void(const Cards&)> callback) {
    if (!playerIds.empty()) Query(playerIds, {}, std::move(callback));
}

Task<> LocalCacheService::Query(std::vector<uint64_t> playerIds, Cards found, Callback<void(const Cards&)> callback) {
    while (!playerIds.empty()) {
        // Cuts off the next block: 250 ids are sent as 100, 100 and 50.
        const auto end = playerIds.begin() + static_cast<ptrdiff_t>(std::min(kMaxQueryNum, playerIds.size()));
        protocol::LoadPlayerCardReqMsg request;
        request.mutable_player_ids()->Add(playerIds.begin(), end);
        request.set_session(++mLastQuery);
        playerIds.erase(playerIds.begin(), end);
        // Several queries can be under way at once, so the session number picks the answer to this
        // request. It is captured by value because other queries increase mLastQuery during the
        // wait.
        const auto answer = co_await Send<protocol::LoadPlayerCardAckMsg>(
            request, [number = mLastQuery](const auto& received) { return received.session() == number; });
        // Without an answer the remaining blocks are not sent, and the callback gets what was
        // found so far.
        if (!answer) break;
        Cards cards;
        // Relies on OnLoadPlayerCardAckMsg having stored the cards of this answer before the
        // coroutine goes on.
        for (const auto& card : answer->cards()) cards.push_back(mCards[card.brief().id()].card);
        // New cards go to the front, so the list does not follow the order of the ids: a second
        // block comes before the first, and cached cards come last.
        found.insert(found.begin(), cards.begin(), cards.end());
    }
    callback(found);
}

void LocalCacheService::OnLoadPlayerCardAckMsg(const protocol::LoadPlayerCardAckMsg& answer) {
    auto& user = Service<UserService>();
    for (const auto& message : answer.cards()) {
        const auto card = std::make_shared<PlayerCardInfoData>(message);
        const uint64_t id = message.brief().id();
        mCards[id] = {ServerNow(), card};
        // The player's own card is the same object in the cache and in UserService, so changes
        // made there show in both.
        if (user.Data().UserInfo.player_id() == id) user.UpdatePlayerCardInfo(card);
    }
}

SERVICE(LocalCacheService, 30)
