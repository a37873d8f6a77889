/*
 * Keeps the table that maps request ids to handlers, filled through Handlers::Add and searched by
 * id or message name, and limits the counts that requests carry.
 */
#include "sandbox/handlers.h"

namespace sandbox {

int64_t CountOrRefuse(int64_t count) {
    constexpr int64_t kMost = 100'000;
    if (count < 1 || count > kMost) Refuse(protocol::RcErr, "{} is no count", count);
    return count;
}

Handlers::Handler& Handlers::NewHandler(uint16_t requestId, uint16_t answerId) {
    // emplace leaves an existing entry as it is, so a second registration ends here without
    // replacing the first.
    const auto [entry, isNew] = mHandlers.emplace(requestId, Handler{.answerId = answerId});
    if (!isNew) throw std::logic_error("the sandbox has two handlers for " + protocol::MessageName(requestId));
    return entry->second;
}

const Handlers::Handler* Handlers::Find(uint16_t requestId) const {
    const auto found = mHandlers.find(requestId);
    return found == mHandlers.end() ? nullptr : &found->second;
}

uint16_t Handlers::IdOf(const std::string& request) const {
    // "DeleteMail" matches a message named DeleteMail, DeleteMailReqMsg or DeleteMailNtfMsg.
    for (const auto& [id, handler] : mHandlers)
        if (const std::string name = protocol::MessageName(id);
            name == request || name == request + "ReqMsg" || name == request + "NtfMsg")
            return id;
    throw std::invalid_argument("the sandbox knows no request " + request);
}

}  // namespace sandbox
