// Shows a picture or component by its URL.
#pragma once

#include <optional>

#include "engine/ui/component.h"
#include "engine/ui/picture.h"

namespace ui {

// By default, pictures fit inside and components keep their size.
ENUM(LoaderFit, None, Inside, Cover, Stretch)

class Loader : public Component {
public:
    const std::string& GetUrl() const { return mUrl; }
    // Shows the picture or component with this URL, or nothing if it is empty. Load its UI package first: setting the
    // same URL again does not retry.
    void SetUrl(const std::string& url);
    const std::string& GetIcon() const override { return mUrl; }
    void SetIcon(const std::string& url) override { SetUrl(url); }

    Component* Content() const { return mComponent; }  // null while it shows a picture
    Vector2 ContentSize() const { return mComponent ? mComponent->Size() : mPicture.size; }
    void SetFit(LoaderFit fit);
    Color GetColor() const override { return mColor; }
    void SetColor(const Color& color) override;
    // For images that are in no package, such as a camera's.
    void SetImage(const std::shared_ptr<::Image>& image);

    Object* HitTest(const Vector2& stagePoint) override;

    // Raised only for pictures from outside the packages; onLoadEnd also after a failure.
    Event<> onLoadStart, onLoadEnd;

protected:
    void DrawContent(DrawList& list) override;
    void OnSized() override;

private:
    void Clear();
    void LoadOutside();
    void SetPart(const ImagePart& part);
    void FitComponent();
    Picture Cropped() const;
    Rect Place(const Vector2& contentSize, LoaderFit fit) const;

    std::string mUrl;
    Ref<Component> mComponent;
    Picture mPicture;
    Color mColor;
    std::optional<LoaderFit> mFit;
};

}  // namespace ui
