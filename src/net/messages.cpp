#include "net/messages.h"

void ReceivedMessages::Receive(uint16_t id, std::string_view body) const {
    const auto found = mTypes.find(id);
    if (found == mTypes.end()) return;
    const AnyType& type = *found->second;
    if (type.Receive(body)) return;
    onUnreadable.Raise(id);
    type.ReceiveRefusal();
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
