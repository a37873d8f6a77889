#pragma once

#include "engine/ui/object.h"
#include "engine/ui/picture.h"

namespace ui {

// Side where a partly shown picture begins; Around: clockwise from the top.
ENUM(Wipe, Left, Right, Top, Bottom, Around)

class Image : public Object {
public:
    Image() = default;
    explicit Image(const std::string& url);  // the object gets the size of the picture

    const std::string& GetIcon() const override { return mIcon; }
    void SetIcon(const std::string& url) override;
    void SetPicture(const Picture& picture);
    Color GetColor() const override { return mColor; }
    void SetColor(const Color& color) override;

    // Visible share of the picture, 0 to 1, for progress bars and cooldowns.
    float Amount() const { return mAmount; }
    void SetAmount(float amount);
    void SetWipe(Wipe wipe);

protected:
    void DrawContent(DrawList& list) override;

private:
    std::string mIcon;
    Picture mPicture;
    Color mColor;
    float mAmount = 1;
    Wipe mWipe = Wipe::Left;
};

}  // namespace ui
