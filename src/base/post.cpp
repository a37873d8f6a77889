#include "base/post.h"

#include <mutex>
#include <vector>

#include "base/log.h"

namespace {

std::mutex sLock;
std::vector<Callback<void()>> sPosted;

std::vector<Callback<void()>> TakePosted() {
    const std::lock_guard guard(sLock);
    return std::exchange(sPosted, {});
}

}  // namespace

void Post(Callback<void()> call) {
    const std::lock_guard guard(sLock);
    sPosted.push_back(std::move(call));
}

void RunPosted() {
    for (const auto& call : TakePosted()) RunAndLogErrors(call);
}

void DropPosted() {
    while (!TakePosted().empty()) {}
}
