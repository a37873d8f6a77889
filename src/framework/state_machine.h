// States that own other states. Of a state's children some are active, one above the other; updates and events go to
// the topmost, and a state handles them itself only while none of its children is active.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "base/class_name.h"
#include "base/tracked.h"

// Base of what an event carries.
struct HotFixEventArgs {
    virtual ~HotFixEventArgs() = default;
    static const HotFixEventArgs Empty;
};
inline const HotFixEventArgs HotFixEventArgs::Empty;

class AbstractState : public Tracked {
public:
    using EventAction = Callback<void(const HotFixEventArgs&)>;

    virtual ~AbstractState() = default;

    AbstractState* Parent() const { return mParent; }

    // Building: a child stays for good, under a name of its own.
    AbstractState& AddChild(std::unique_ptr<AbstractState> state, const std::string& name);
    template <class T>
    T& AddChild(const std::string& name = ClassName<T>()) {
        return static_cast<T&>(AddChild(std::make_unique<T>(), name));
    }
    void SetEnterAction(Callback<void()> onEnter) { mOnEnter = std::move(onEnter); }
    void SetUpdateAction(Callback<void(float)> onUpdate) { mOnUpdate = std::move(onUpdate); }
    void SetExitAction(Callback<void()> onExit) { mOnExit = std::move(onExit); }
    void SetCondition(Callback<bool()> predicate, Callback<void()> action);  // tested after each update

    // One action for each event. It throws when the event comes with other arguments than a TEvent.
    template <class TEvent = HotFixEventArgs>
    void SetEvent(const std::string& name, std::type_identity_t<Callback<void(const TEvent&)>> action) {
        AddEvent(name, Unguarded([name, action](const HotFixEventArgs& args) {
                     if (const auto* expected = dynamic_cast<const TEvent*>(&args)) action(*expected);
                     else FailEvent(name, typeid(args), typeid(TEvent));
                 }));
    }

    // Running
    void ChangeState(const std::string& name);  // leaves the topmost child; nothing happens when it is that one already
    void PushState(const std::string& name);    // above the others, which stay active
    void PopState();
    void Update(float deltaTime);
    void TriggerEvent(const std::string& name, const HotFixEventArgs& args = HotFixEventArgs::Empty);
    void Enter();
    void Exit();  // its own action first, then its active children from the top

    AbstractState* GetChildState(const std::string& name) const;  // null when there is none
    AbstractState* PeekChildren() const { return mActiveChildren.empty() ? nullptr : mActiveChildren.back(); }

private:
    struct Condition {
        Callback<bool()> predicate;
        Callback<void()> action;
    };

    AbstractState& Child(const std::string& name) const;
    void AddEvent(const std::string& name, EventAction action);
    [[noreturn]] static void FailEvent(const std::string& name, const std::type_info& given,
                                       const std::type_info& expected);

    AbstractState* mParent = nullptr;
    std::map<std::string, std::unique_ptr<AbstractState>> mChildren;
    std::vector<AbstractState*> mActiveChildren;  // the topmost last
    Callback<void()> mOnEnter, mOnExit;
    Callback<void(float)> mOnUpdate;
    std::vector<Condition> mConditions;
    std::unordered_map<std::string, EventAction> mEvents;
};

// A state with nothing of its own: the root of a machine, or one that a builder fills with actions.
class State : public AbstractState {};
