#include "net/messages.h"

void ReceivedMessages::ClearQueue() {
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
        Receive(id, body);
    }
}
