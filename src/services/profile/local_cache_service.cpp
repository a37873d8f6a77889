#include "services/profile/local_cache_service.h"

#include <algorithm>

#include "framework/time_manager.h"
#include "protocol/player/player_card.pb.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {

constexpr int64_t kExpireTime = 600;  // seconds
constexpr double kPatience = 10;      // seconds
constexpr size_t kMaxQueryNum = 100;  // players in one request

auto FirstCard(Callback<void(LocalCacheService::Card)> callback) {
    return Unguarded(
        [callback](const LocalCacheService::Cards& cards) { callback(cards.empty() ? nullptr : cards.front()); });
}

}  // namespace

void LocalCacheService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&LocalCacheService::OnLoadPlayerCardAckMsg);
    mSession->received.onUnreadable.Add(this, &LocalCacheService::OnUnreadable);
}

void LocalCacheService::InitOnLogin(const protocol::PlayerLoginAckMsg&) {
    mCards.clear();
    mQueries.clear();
    mLastQuery = 0;
}

LocalCacheService::Card LocalCacheService::FindFresh(uint64_t playerId) const {
    const auto found = mCards.find(playerId);
    const int64_t now = ServerNow();
    return found != mCards.end() && now - found->second.time <= kExpireTime ? found->second.card : nullptr;
}

void LocalCacheService::SendLoadPlayerCardReqMsg(uint64_t playerId, Callback<void(Card)> callback) {
    if (const Card card = FindFresh(playerId)) callback(card);
    else SendLoadNewestPlayerCardReqMsg(playerId, std::move(callback));
}

void LocalCacheService::SendLoadNewestPlayerCardReqMsg(uint64_t playerId, Callback<void(Card)> callback) {
    StartQuery({playerId}, {}, FirstCard(std::move(callback)));
}

void LocalCacheService::SendLoadPlayerCardListReqMsg(const std::vector<uint64_t>& playerIds,
                                                     Callback<void(const Cards&)> callback) {
    Cards found;
    std::vector<uint64_t> missing;
    for (const uint64_t id : playerIds) {
        if (Card card = FindFresh(id)) found.push_back(std::move(card));
        else missing.push_back(id);
    }
    if (missing.empty()) callback(found);
    else StartQuery(std::move(missing), std::move(found), std::move(callback));
}

Task<LocalCacheService::Cards> LocalCacheService::LoadCards(const std::vector<uint64_t>& playerIds) {
    const auto hasCome = std::make_shared<bool>(false);
    SendLoadPlayerCardListReqMsg(playerIds, Unguarded([hasCome](const Cards&) { *hasCome = true; }));
    return AwaitCards(playerIds, hasCome);
}

Task<LocalCacheService::Cards> LocalCacheService::LoadNewestCards(const std::vector<uint64_t>& playerIds) {
    const auto hasCome = std::make_shared<bool>(playerIds.empty());
    SendLoadNewestPlayerCardListReqMsg(playerIds, Unguarded([hasCome](const Cards&) { *hasCome = true; }));
    return AwaitCards(playerIds, hasCome);
}

Task<LocalCacheService::Cards> LocalCacheService::AwaitCards(std::vector<uint64_t> playerIds,
                                                             std::shared_ptr<bool> hasCome) {
    const double giveUpAt = Clock::Instance().real.Now() + kPatience;
    while (!*hasCome && Clock::Instance().real.Now() < giveUpAt) co_await NextFrame();
    Cards cards;
    for (const uint64_t id : playerIds)
        if (Card card = FindFresh(id)) cards.push_back(std::move(card));
    co_return cards;
}

void LocalCacheService::SendLoadNewestPlayerCardListReqMsg(const std::vector<uint64_t>& playerIds,
                                                           Callback<void(const Cards&)> callback) {
    if (!playerIds.empty()) StartQuery(playerIds, {}, std::move(callback));
}

void LocalCacheService::StartQuery(std::vector<uint64_t> playerIds, Cards found,
                                   Callback<void(const Cards&)> callback) {
    const uint32_t number = ++mLastQuery;
    Query& query = mQueries[number] = {std::move(callback), std::move(found), std::move(playerIds)};
    SendNextBatch(number, query);
}

void LocalCacheService::SendNextBatch(uint32_t number, Query& query) {
    const auto end = query.pending.begin() + static_cast<ptrdiff_t>(std::min(kMaxQueryNum, query.pending.size()));
    protocol::LoadPlayerCardReqMsg request;
    request.mutable_player_ids()->Add(query.pending.begin(), end);
    request.set_session(number);
    query.pending.erase(query.pending.begin(), end);
    query.batch = ++mLastBatch;
    Send(request);
}

void LocalCacheService::OnLoadPlayerCardAckMsg(const protocol::LoadPlayerCardAckMsg& answer) {
    auto& user = Service<UserService>();
    Cards cards;
    for (const auto& message : answer.cards()) {
        const auto card = std::make_shared<PlayerCardInfoData>(message);
        const uint64_t id = message.brief().id();
        mCards[id] = {ServerNow(), card};
        cards.push_back(card);
        if (user.PlayerCardInfo() && user.PlayerCardInfo()->CardInfo.brief().id() == id)
            user.UpdatePlayerCardInfo(card);
    }
    const auto found = mQueries.find(answer.session());
    if (found == mQueries.end()) return;
    Query& query = found->second;
    query.found.insert(query.found.begin(), cards.begin(), cards.end());
    if (!query.pending.empty()) return SendNextBatch(answer.session(), query);
    const Query done = std::move(query);
    mQueries.erase(found);
    done.callback(done.found);
}

// Answers come in the order of their requests. The oldest one goes on as if the server knew none of its players.
void LocalCacheService::OnUnreadable(uint16_t id) {
    if (id != kMessageId<protocol::LoadPlayerCardAckMsg> || mQueries.empty()) return;
    protocol::LoadPlayerCardAckMsg empty;
    empty.set_session(
        std::ranges::min_element(mQueries, {}, [](const auto& query) { return query.second.batch; })->first);
    OnLoadPlayerCardAckMsg(empty);
}

SERVICE(LocalCacheService, 30)
