#include "net/messages.h"

#include <google/protobuf/message_lite.h>

#include "base/log.h"

void ReceivedMessages::Add(uint16_t id, const Tracked* receiver,
                           std::function<void(const protocol::AnyMessage&)> function) {
    // A failing handler must not prevent the other handlers from getting the message.
    const auto call = [function = std::move(function)](const protocol::AnyMessage& message) {
        RunAndLogErrors([&] { function(message); });
    };
    mTypes[id].Add(receiver, call);
}

void ReceivedMessages::Receive(uint16_t id, std::string_view body) const {
    const auto found = mTypes.find(id);
    if (found == mTypes.end()) return;
    const auto& type = found->second;
    const auto message = protocol::CreateMessage(id);
    if (message->ParseFromArray(body.data(), static_cast<int>(body.size()))) return type.Raise(*message);
    LogError("cannot read a {}", message->GetTypeName());
    onUnreadable.Raise(id);
    constexpr auto kRcErr = static_cast<protocol::RetCode>(1);
    message->Clear();
    if (protocol::SetRetCode(id, *message, kRcErr)) type.Raise(*message);
}

void ReceivedMessages::Queue(uint16_t id, std::string body) {
    mQueuedBytes += body.size();
    mArrived.emplace_back(id, std::move(body));
}

bool ReceivedMessages::IsFull() const {
    constexpr size_t kMaxMessages = 1024, kMaxBytes = 4 << 20;
    return mArrived.size() + mDispatching.size() >= kMaxMessages || mQueuedBytes >= kMaxBytes;
}

void ReceivedMessages::ClearQueue() {
    mQueuedBytes = 0;
    mArrived.clear();
    mDispatching.clear();
}

void ReceivedMessages::DispatchMessages() {
    constexpr int kMaxMessagesPerFrame = 16;
    for (int i = 0; i < kMaxMessagesPerFrame; ++i) {
        if (mDispatching.empty()) {
            mDispatching.swap(mArrived);
            return;
        }
        const auto [id, body] = std::move(mDispatching.front());
        mDispatching.pop_front();
        mQueuedBytes -= body.size();
        Receive(id, body);
    }
}
