// Finds the target of a guide, in a window that may still be loading.
#include "engine/ui/list.h"
#include "engine/ui/loader.h"
#include "engine/waits.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/tutorial/ui_steps.h"

namespace {

constexpr double kLongestSearch = 15;  // real seconds to wait for the window, and again for the target in it

Task<Ref<UIWindow>> WaitForShownWindow(std::string url) {
    const double giveUpAt = Clock::Instance().real.Now() + kLongestSearch;
    Ref<UIWindow> window;
    while (!window || !window->IsLoaded()) {
        if (Clock::Instance().real.Now() > giveUpAt) co_return nullptr;
        window = UIWindowManager::Instance().GetWindow(url);
        co_await EndOfFrame();
    }
    while (window && !window->VisibleInHierarchy()) co_await EndOfFrame();
    co_return window;
}

ui::Object* ChildOnPath(ui::Component& parent, const GuideUIPath& step) {
    ui::Object* child = step.Type == UIPathType::Index  ? parent.GetChildAt(step.Index)
                        : step.Type == UIPathType::Name ? parent.GetChild(step.Name)
                                                        : nullptr;
    if (auto* list = dynamic_cast<ui::List*>(&parent); list && child) list->ScrollToItem(list->ItemIndexOf(child));
    const auto* loader = dynamic_cast<ui::Loader*>(child);
    return loader && loader->Content() ? loader->Content() : child;
}

// Follows the path and returns the object at its end. Stops early at an object that cannot have children, and returns
// that one. Returns null if an object does not appear in time.
Task<Ref<ui::Object>> WalkPath(Ref<ui::Component> parent, std::vector<GuideUIPath> path) {
    const double giveUpAt = Clock::Instance().real.Now() + kLongestSearch;
    ui::Object* found = parent;
    std::string walked;
    for (const GuideUIPath& step : path) {
        walked += step.ToString();
        while (parent && !(found = ChildOnPath(*parent, step))) {
            if (Clock::Instance().real.Now() > giveUpAt) {
                LogError("Finger find target object failed at path: {}", walked);
                co_return nullptr;
            }
            co_await EndOfFrame();
        }
        parent = dynamic_cast<ui::Loader*>(found) ? nullptr : dynamic_cast<ui::Component*>(found);
        if (!parent) break;
    }
    co_return found;
}

}  // namespace

Task<> TutorialFingerStepController::FindTargetObject(std::string url, std::vector<GuideUIPath> childPath,
                                                      Callback<void(UIWindow*)> onWindow,
                                                      Callback<void(ui::Object*)> onObject) {
    const Ref<UIWindow> window = co_await WaitForShownWindow(url);
    if (!window) co_return onObject(nullptr);
    onWindow(window);
    co_await EndOfFrame();
    const Ref<ui::Object> target = co_await WalkPath(window ? window->GetComponent() : nullptr, childPath);
    while (!childPath.empty() && target && !target->IsActiveInHierarchy()) co_await EndOfFrame();
    onObject(target);
}
