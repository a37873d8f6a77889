/*
 * Turns a URL into a picture or a child component and fits it to the loader's size. SetUrl looks
 * in the packages first; a URL outside them starts a request whose picture arrives through a
 * callback. Pictures are fitted anew at each drawing, whereas a component keeps its size, scale
 * and position, so FitComponent must run again when the component, the fit or the loader's size
 * changes.
 */
#include "engine/ui/loader.h"

#include <algorithm>

#include "base/log.h"
#include "engine/ui/outside_pictures.h"
#include "engine/ui/packages.h"

namespace ui {

void Loader::SetUrl(const std::string& url) {
    if (url == mUrl) return;
    Clear();
    mUrl = url;
    Packages& packages = Packages::Instance();
    if (const PackageItem* item = packages.Find(url); item && item->kind == PackageItem::Picture) {
        mPicture = item->package->GetPicture(*item);
    } else if (url.starts_with("ui://")) {
        mComponent = dynamic_cast<Component*>(packages.Create(url));
        if (mComponent) AddChild(mComponent);
        FitComponent();
    } else if (!url.empty()) {
        LoadOutside();
    }
    Redraw();
}

void Loader::Clear() {
    if (mComponent) mComponent->Dispose();
    mComponent = nullptr;
    mPicture = {};
}

void Loader::LoadOutside() {
    onLoadStart.Raise();
    // Keeps the URL of this request, so that a late answer cannot replace newer content. Such an
    // answer raises no onLoadEnd either.
    const auto show = [this, url = mUrl](const ImagePart& part) {
        if (url != mUrl) return;  // the loader has been given another URL since
        if (part.image) SetPart(part);
        onLoadEnd.Raise();
    };
    OutsidePictures::Instance().Get(mUrl, Guard(this, show));
}

void Loader::SetImage(const std::shared_ptr<::Image>& image) { SetPart(image); }

void Loader::SetPart(const ImagePart& part) {
    mPicture = {part, {part.pixels.width, part.pixels.height}};
    Redraw();
}

void Loader::SetColor(const Color& color) {
    mColor = color;
    Redraw();
}

void Loader::SetFit(LoaderFit fit) {
    mFit = fit;
    FitComponent();
    Redraw();
}

Rect Loader::Place(const Vector2& contentSize, LoaderFit fit) const {
    // Content without a size takes the whole loader, which also avoids a division by zero. In a
    // loader of 200 x 100, content of 100 x 100 gets scale 1 and the corner (50, 0) for Inside,
    // but scale 2 and (0, -50) for Cover.
    if (fit == LoaderFit::Stretch || contentSize.x <= 0 || contentSize.y <= 0) return Bounds();
    const Vector2 ratio = Size() / contentSize;
    const float scale = fit == LoaderFit::None     ? 1
                        : fit == LoaderFit::Inside ? std::min(ratio.x, ratio.y)
                                                   : std::max(ratio.x, ratio.y);
    const Vector2 size = contentSize * scale, corner = (Size() - size) / 2.0f;
    return {corner.x, corner.y, size.x, size.y};
}

void Loader::FitComponent() {
    if (!mComponent || !mFit) return;
    // Measured by its source size, because an earlier Stretch may have changed its current size.
    const Vector2 source = mComponent->SourceSize();
    const Rect place = Place(source, *mFit);
    if (*mFit == LoaderFit::Stretch) mComponent->SetSize(Size());
    else if (source.x > 0) mComponent->SetScale(place.width / source.x);
    // Makes up for scaling around the pivot: 100 wide at scale 2 with pivot 0.5 grows 50 to the
    // left, so the position moves 100 * 0.5 = 50 to the right.
    const Vector2 grown = source * (mComponent->Scale() - 1.0f);
    mComponent->SetPosition(Vector2(place.x, place.y) + grown * mComponent->Pivot());
}

void Loader::OnSized() {
    Component::OnSized();
    FitComponent();
}

// Empty places in a component let touches through, unless the loader has listeners.
Object* Loader::HitTest(const Vector2& stagePoint) {
    if (Object* hit = Component::HitTest(stagePoint)) return hit;
    return mPicture.part.image || onClick.HasListeners() || onTouchBegin.HasListeners() ? Object::HitTest(stagePoint)
                                                                                        : nullptr;
}

void Loader::DrawContent(DrawList& list) {
    const LoaderFit fit = mFit.value_or(LoaderFit::Inside);
    if (mPicture.part.image && fit == LoaderFit::Cover) DrawPicture(list, Cropped(), Bounds(), mColor);
    else if (mPicture.part.image) DrawPicture(list, mPicture, Place(mPicture.size, fit), mColor);
    Component::DrawContent(list);
}

// The visible part of a picture that covers the whole loader.
Picture Loader::Cropped() const {
    Picture seen = mPicture;
    Rect place = Place(mPicture.size, LoaderFit::Cover);
    if (const auto keep = customData.find("keep"); keep != customData.end() && keep->second == "bottom")
        place.y = Height() - place.height;
    Rect& pixels = seen.part.pixels;
    // Picture pixels per unit of the loader. A picture of 100 x 100 covering 200 x 100 is placed
    // at y -50 with size 200, so this is 0.5 and the part seen is 100 x 50, starting 25 pixels
    // down. With "bottom", y is -100 and the part starts 50 down.
    const Vector2 fine{pixels.width / place.width, pixels.height / place.height};
    pixels = {pixels.x - place.x * fine.x, pixels.y - place.y * fine.y, Width() * fine.x, Height() * fine.y};
    return seen;
}

}  // namespace ui
