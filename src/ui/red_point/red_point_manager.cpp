/*
 * Owns the registered badge controllers and takes them through their life: OnRegister and a first
 * Refresh when they are added, OnRemove and a deferred destruction when they are removed or the
 * player logs out. A search by name returns the first match in order of registration.
 */
#include "ui/red_point/red_point_manager.h"

#include <algorithm>

#include "base/clock.h"

void RedPointManager::Register(std::unique_ptr<RedPointBaseController> controller) {
    RedPointBaseController& registered = *mRedPointControllerList.emplace_back(std::move(controller));
    registered.OnRegister();
    registered.Refresh();
}

void RedPointManager::Remove(RedPointBaseController& controller) {
    const auto found =
        std::ranges::find(mRedPointControllerList, &controller, &std::unique_ptr<RedPointBaseController>::get);
    if (found == mRedPointControllerList.end()) return;
    controller.OnRemove();
    DestroyLater(std::move(*found));
    mRedPointControllerList.erase(found);
}

void RedPointManager::ClearOnLogout() {
    // The member list is emptied before the loop, so a Remove call made during OnRemove finds
    // nothing and can't disturb the iteration.
    for (auto& controller : std::exchange(mRedPointControllerList, {})) {
        controller->OnRemove();
        DestroyLater(std::move(controller));
    }
}

RedPointBaseController* RedPointManager::Find(const std::string& name) const {
    const auto found =
        std::ranges::find(mRedPointControllerList, name, [](const auto& controller) { return controller->Name(); });
    return found == mRedPointControllerList.end() ? nullptr : found->get();
}
