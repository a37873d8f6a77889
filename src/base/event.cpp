#include "base/event.h"

#include <algorithm>
#include <iterator>

void Listeners::Append(const Tracked* receiver, const FunctionId& function, std::shared_ptr<void> call) {
    auto& list = Writable();
    std::erase_if(list, [](const Listener& listener) { return !*listener.life; });
    list.push_back({receiver, receiver->Life(), function, ++lastListener, std::move(call)});
}

void Listeners::Add(const Tracked* receiver, const FunctionId& function, std::shared_ptr<void> call) {
    const int64_t number = Remove(receiver, function);
    Append(receiver, function, std::move(call));
    if (number != 0) mList->back().number = number;
}

int64_t Listeners::Remove(const Tracked* receiver, const FunctionId& function) {
    auto& list = Writable();
    for (auto it = list.rbegin(); it != list.rend(); ++it)
        if (it->receiver == receiver && it->function == function) {
            const int64_t number = it->number;
            list.erase(std::next(it).base());
            return number;
        }
    return 0;
}

void Listeners::Remove(const Tracked* receiver) {
    std::erase_if(Writable(), [=](const Listener& listener) { return listener.receiver == receiver; });
}

bool Listeners::HasListeners() const {
    return mList && std::ranges::any_of(*mList, [](const Listener& listener) { return *listener.life; });
}

std::vector<Listeners::Listener>& Listeners::Writable() {
    if (!mList) mList = std::make_shared<std::vector<Listener>>();
    else if (mList.use_count() > 1) mList = std::make_shared<std::vector<Listener>>(*mList);
    return *mList;
}
