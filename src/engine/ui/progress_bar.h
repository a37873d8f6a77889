// Shows a value by the length of its child "bar". If this child is a picture, a part of it is cut off instead.
#pragma once

#include "engine/ui/component.h"

namespace ui {

class ProgressBar : public Component {
public:
    float Min() const { return mMin; }
    float Max() const { return mMax; }
    float Value() const { return mValue; }
    void SetMin(float min);
    void SetMax(float max);
    void SetValue(float value);  // raises no event

    // The bar's place at the maximum value. `margin` is the component's length minus the bar's.
    struct BarPlace {
        float length = 0, margin = 0, start = 0;
    };
    const BarPlace& Bar() const { return mPlace; }
    void SetBar(const BarPlace& place);

    void BindMembers() override;

protected:
    void OnSized() override;
    float Share() const;  // the value as a share of the range, 0 to 1
    virtual void ShowValue();

private:
    void SetTo(float& field, float value);

    float mMin = 0, mMax = 100, mValue = 0;
    BarPlace mPlace;
    Object* mBar = nullptr;
};

}  // namespace ui
