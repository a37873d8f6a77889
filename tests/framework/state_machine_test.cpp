/*
 * Builds small trees of states whose actions append to one shared string, then compares that
 * string with the expected order of enters, exits, updates and events. The fixture empties the
 * string before each test, and AddLogged attaches the logging actions to a new child. Misuse is
 * checked through the text of the std::logic_error it raises.
 */
#include "framework/state_machine.h"

#include <gtest/gtest.h>

namespace {

std::string calls;

struct Hit : HotFixEventArgs {
    int damage = 0;
};

class StateMachine : public testing::Test {
protected:
    StateMachine() { calls.clear(); }

    static AbstractState& AddLogged(AbstractState& parent, const std::string& name) {
        State& state = parent.AddChild<State>(name);
        state.SetEnterAction(Unguarded([name] { calls += "+" + name + " "; }));
        state.SetExitAction(Unguarded([name] { calls += "-" + name + " "; }));
        state.SetUpdateAction(Unguarded([name](float) { calls += name + " "; }));
        return state;
    }

    // Returns an empty string if nothing was thrown, so a comparison with a message also fails
    // when the error is missing. Exceptions of other types pass through and fail the test.
    template <class Function>
    static std::string ErrorOf(Function function) {
        try {
            function();
        } catch (const std::logic_error& error) {
            return error.what();
        }
        return "";
    }

    State root;
};

TEST_F(StateMachine, OnlyTheTopmostChildReceivesUpdatesAndEvents) {
    AbstractState& a = AddLogged(root, "A");
    AddLogged(root, "B");
    AddLogged(root, "C");
    AddLogged(a, "A1");
    AddLogged(a, "A2");
    a.SetEvent("hit", Unguarded([](const HotFixEventArgs&) { calls += "hit "; }));

    root.PushState("B");
    root.PushState("C");
    root.ChangeState("A");
    // A is already on top, so this second change must add neither "-A" nor "+A" to the log.
    root.ChangeState("A");
    root.Update(1);
    root.TriggerEvent("hit");
    a.PushState("A1");
    a.PushState("A2");
    root.Update(1);
    root.TriggerEvent("hit");  // ignored, because the active child doesn't handle it
    EXPECT_EQ(calls, "+B +C -C +A A hit +A1 +A2 A2 ");

    calls.clear();
    // Leaves A before its own children, and those from the top down. B was covered but never
    // exited, so it becomes active again without a second "+B".
    root.PopState();
    EXPECT_EQ(calls, "-A -A2 -A1 ");
    EXPECT_EQ(root.PeekChildren(), root.GetChildState("B"));
}

TEST_F(StateMachine, MistakesAreReportedAndChangeNothing) {
    // Without an argument the child is named after its type, so the next call collides with
    // "State".
    root.AddChild<State>();
    EXPECT_EQ(ErrorOf([&] { root.AddChild<State>(); }),
              "State with name \"State\" already exists in list of children.");
    EXPECT_EQ(ErrorOf([&] { root.ChangeState("Sink"); }),
              "Tried to change to state \"Sink\", but it is not in the list of children.");
    EXPECT_EQ(ErrorOf([&] { root.PopState(); }), "PopState called on state with no active children to pop.");
    root.SetEvent<Hit>("hit", Unguarded([](const Hit& hit) { calls += std::to_string(hit.damage); }));
    EXPECT_NE(ErrorOf([&] {
                  root.TriggerEvent("hit");
              }).find("Could not invoke event \"hit\" with argument of type HotFixEventArgs. Expected "),
              std::string::npos);
    Hit hit;
    hit.damage = 7;
    root.TriggerEvent("hit", hit);
    EXPECT_EQ(calls, "7");
}

}  // namespace
