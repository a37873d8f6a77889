// A fixture with a stage of 1920 x 1080 units, a package defined by the test, and simulated touches.
#pragma once

#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/ui/packages.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"

// Tests call AddPackage before Show, since Show builds its component from the Test package, then
// send touches and step frames. The stage, touches and packages are singletons, so the destructor
// clears them and nothing carries over to the next test.
class UiTest : public testing::Test {
protected:
    ~UiTest() override { DestroySingletons(); }

    ui::Stage& stage = ui::Stage::Instance();
    ui::Touches& touches = ui::Touches::Instance();

    static void AddPackage(const std::string& components) {
        ui::Packages::Instance().Add("<package name='Test'>" + components + "</package>");
    }

    // Creates the component and adds it to the stage.
    template <class T = ui::Component>
    T* Show(const std::string& name, float x = 0, float y = 0) {
        T* component = ui::CreateAs<T>("ui://Test/" + name);
        component->SetPosition(x, y);
        stage.Root().AddChild(component);
        return component;
    }

    template <class T>
    static T* Child(const ui::Component* parent, const char* name) {
        // Gives null for a child of another type as well as for a null result of GetChild.
        return dynamic_cast<T*>(parent->GetChild(name));
    }

    void Tap(const Vector2& point) {
        touches.Begin(0, point);
        touches.End(0, point);
    }
    // Touches the centre: an object of 100 x 40 is touched at its local point (50, 20), converted
    // to stage coordinates.
    void Tap(const ui::Object* object) { Tap(object->LocalToStage(object->Size() / 2.0f)); }

    void Drag(const Vector2& from, const Vector2& to, int steps = 10) {
        touches.Begin(0, from);
        for (int i = 1; i <= steps; ++i) {
            Step(0.016f);
            // With 10 steps from x = 0 to 100 the moves land on 10, 20 and so on, the last exactly
            // on the target. Without the cast, i / steps would be an integer division and stay 0
            // until the last step.
            touches.Move(0, from + (to - from) * (static_cast<float>(i) / steps));
        }
        touches.End(0, to);
    }

    static void Step(float seconds, int times = 1) {
        for (int i = 0; i < times; ++i) Frame::Instance().Step(seconds);
    }
};
