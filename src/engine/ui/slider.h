// A value that the player sets by dragging the child "grip" or touching the bar.
#pragma once

#include "engine/ui/progress_bar.h"
#include "engine/ui/touch_owner.h"

namespace ui {

class Slider : public ProgressBar {
public:
    Slider();

    bool wholeSteps = false;
    Event<> onChanged;  // raised only when the player changes the value

    void BindMembers() override;

protected:
    void ShowValue() override;

private:
    struct Finger final : TouchOwner {
        explicit Finger(Slider& slider) : slider(slider) {}
        void OnTouchMoved(EventContext& context) override { slider.MoveTo(context.position); }
        void OnTouchReleased(EventContext&) override {}
        Slider& slider;
    };

    void MoveTo(const Vector2& finger);

    Object* mGrip = nullptr;
    Finger mFinger{*this};
};

}  // namespace ui
