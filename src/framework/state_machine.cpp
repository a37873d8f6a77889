/*
 * Runs a tree of named states, where each state owns its children and has a stack of the active
 * ones. Updates and events go down along the top of each stack, and only the deepest active state
 * handles them. ChangeState replaces the top child, PushState puts one above it and PopState
 * removes it. Unknown or duplicate names throw std::logic_error.
 */
#include "framework/state_machine.h"

#include <fmt/format.h>

#include <stdexcept>

AbstractState& AbstractState::AddChild(std::unique_ptr<AbstractState> state, const std::string& name) {
    // If the name is taken, try_emplace leaves the existing child as it is, and the new state is
    // destroyed when the exception leaves this method.
    const auto [entry, isNew] = mChildren.try_emplace(name, std::move(state));
    if (!isNew) throw std::logic_error(fmt::format("State with name \"{}\" already exists in list of children.", name));
    entry->second->mParent = this;
    return *entry->second;
}

void AbstractState::SetCondition(Callback<bool()> predicate, Callback<void()> action) {
    mConditions.push_back({std::move(predicate), std::move(action)});
}

// A name can have only one action in a state, but other states may use the same name.
void AbstractState::AddEvent(const std::string& name, EventAction action) {
    if (!mEvents.try_emplace(name, std::move(action)).second)
        throw std::logic_error(fmt::format("event \"{}\" has two actions", name));
}

void AbstractState::FailEvent(const std::string& name, const std::type_info& given, const std::type_info& expected) {
    throw std::logic_error(fmt::format("Could not invoke event \"{}\" with argument of type {}. Expected {}", name,
                                       ClassName(given), ClassName(expected)));
}

AbstractState* AbstractState::GetChildState(const std::string& name) const {
    const auto found = mChildren.find(name);
    return found == mChildren.end() ? nullptr : found->second.get();
}

AbstractState& AbstractState::Child(const std::string& name) const {
    if (AbstractState* child = GetChildState(name)) return *child;
    throw std::logic_error(
        fmt::format("Tried to change to state \"{}\", but it is not in the list of children.", name));
}

void AbstractState::ChangeState(const std::string& name) {
    // The lookup comes first, so an unknown name throws before the current child is left.
    AbstractState& next = Child(name);
    // A change to the state already on top runs neither its exit nor its enter action.
    if (PeekChildren() == &next) return;
    // Only the top is replaced: if A and B are active, a change to C leaves A and C.
    if (PeekChildren()) PopState();
    PushState(name);
}

void AbstractState::PushState(const std::string& name) {
    AbstractState& next = Child(name);
    // The child is on the stack before its enter action runs, so an action that changes the state
    // again finds it on top.
    mActiveChildren.push_back(&next);
    next.Enter();
}

void AbstractState::PopState() {
    AbstractState* top = PeekChildren();
    if (!top) throw std::logic_error("PopState called on state with no active children to pop.");
    // The child is removed before its exit action runs, so that action already sees the state
    // below on top. That state is not entered again.
    mActiveChildren.pop_back();
    top->Exit();
}

void AbstractState::Update(float deltaTime) {
    // While a child is active, this state's own update action and conditions do not run.
    if (AbstractState* child = PeekChildren()) return child->Update(deltaTime);
    mOnUpdate(deltaTime);
    for (size_t i = 0; i < mConditions.size(); ++i)  // by index, because an action may add conditions
        if (mConditions[i].predicate()) mConditions[i].action();
}

void AbstractState::TriggerEvent(const std::string& name, const HotFixEventArgs& args) {
    // An event that the deepest active state does not know is dropped; its parents are not asked.
    if (AbstractState* child = PeekChildren()) return child->TriggerEvent(name, args);
    if (const auto found = mEvents.find(name); found != mEvents.end()) found->second(args);
}

void AbstractState::Enter() { mOnEnter(); }

// The state's own exit action runs first, while its children are still active. They then exit from
// the top down, each with its own children, so that the state has none when it is entered again.
void AbstractState::Exit() {
    mOnExit();
    while (PeekChildren()) PopState();
}
