/*
 * Packs small images into large pages, on horizontal shelves from top to bottom. Add copies a
 * picture's pixels to a place that Reserve found with FindShelf, then marks the written rows as
 * changed so that they are uploaded. Names hold weak references, so a name alone does not keep an
 * image in memory.
 */
#include "engine/draw/image_atlas.h"

namespace {
constexpr int kGap = 1;  // transparent pixels between images, so that filtering does not mix them
}

ImageAtlas::Shelf* ImageAtlas::FindShelf(Page& page, int width, int height, Fit fit) {
    // A height of 21 accepts shelves from 21 to 28 with Close, so that low images do not use up
    // tall shelves.
    const int highest = fit == Fit::Close ? height + height / 4 + 2 : kPageSize;
    Shelf* best = nullptr;
    for (Shelf& shelf : page.shelves) {
        const bool fits = shelf.height >= height && shelf.height <= highest && shelf.used + width <= kPageSize;
        if (fits && (!best || shelf.height < best->height)) best = &shelf;
    }
    // Null means that no shelf fits and the page has no height left for a new one.
    if (best || page.used + height > kPageSize) return best;
    page.shelves.push_back({page.used, height, kGap});
    page.used += height;
    return &page.shelves.back();
}

ImagePart ImageAtlas::Reserve(int width, int height) {
    if (std::max(width, height) + 2 * kGap > kPageSize) return std::make_shared<Image>(width, height);
    Shelf* shelf = nullptr;
    Page* page = nullptr;
    // Close also opens new shelves, so much taller ones are used just when no page has height
    // left. The newest page is tried first.
    for (const Fit fit : {Fit::Close, Fit::Any})
        for (auto candidate = mPages.rbegin(); !shelf && candidate != mPages.rend(); ++candidate) {
            page = &*candidate;
            shelf = FindShelf(*page, width + kGap, height + kGap, fit);
        }
    if (!shelf) {
        page = &mPages.emplace_back(Page{std::make_shared<Image>(kPageSize, kPageSize), {}, kGap});
        // A gap of one pixel would not keep neighbours apart in mipmaps.
        page->image->smaller = false;
        // Cannot fail: the check at the top leaves room for the image and both gaps on an empty
        // page.
        shelf = FindShelf(*page, width + kGap, height + kGap, Fit::Close);
    }
    const ImagePart part(page->image, {static_cast<float>(shelf->used), static_cast<float>(shelf->top),
                                       static_cast<float>(width), static_cast<float>(height)});
    shelf->used += width + kGap;
    return part;
}

ImagePart ImageAtlas::Add(const std::shared_ptr<Image>& picture) {
    // An image without pixels counts as a render target and is returned as it is.
    if (picture->IsRenderTarget() || picture->Width() > kLargestSide || picture->Height() > kLargestSide)
        return picture;
    const ImagePart part = Reserve(picture->Width(), picture->Height());
    const int left = static_cast<int>(part.pixels.x), top = static_cast<int>(part.pixels.y);
    for (int y = 0; y < picture->Height(); ++y)
        std::copy_n(&picture->At(0, y), picture->Width(), &part.image->At(left, top + y));
    part.image->Changed(top, top + picture->Height());
    return part;
}

ImagePart ImageAtlas::Add(const std::shared_ptr<Image>& picture, const std::string& name) {
    const ImagePart part = Add(picture);
    mNamed[name] = {part.image, part.pixels};
    return part;
}

void ImageAtlas::Clear() {
    mPages.clear();
    mNamed.clear();
    onClear.Raise();
}

ImagePart ImageAtlas::Find(const std::string& name) const {
    const auto found = mNamed.find(name);
    return found == mNamed.end() ? ImagePart() : ImagePart(found->second.image.lock(), found->second.pixels);
}
