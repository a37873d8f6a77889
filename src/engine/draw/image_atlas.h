// Packs glyphs and small images into a few large ones, called pages, to draw a screen in few batches.
#pragma once

#include <string>
#include <unordered_map>

#include "base/event.h"
#include "base/singleton.h"
#include "engine/draw/draw_list.h"

class ImageAtlas : public Singleton<ImageAtlas> {
public:
    static constexpr int kPageSize = 2048;
    static constexpr int kLargestSide = 512;  // maximum width and height of packed images

    // Returns the image itself if it is too large or a render target.
    ImagePart Add(const std::shared_ptr<Image>& picture);
    ImagePart Add(const std::shared_ptr<Image>& picture, const std::string& name);
    ImagePart Find(const std::string& name) const;  // the result's image is null if the name is unknown
    // The caller fills the reserved part and calls Changed on its image.
    ImagePart Reserve(int width, int height);

    size_t PageCount() const { return mPages.size(); }
    // Starts an empty page. Old pages stay in memory while a part of them is in use, so listeners of onClear must
    // release cached parts.
    void Clear();
    Event<> onClear;

private:
    struct Shelf {  // images of similar height, side by side
        int top, height, used;
    };
    struct Page {
        std::shared_ptr<Image> image;
        std::vector<Shelf> shelves;
        int used = 0;  // total height of all shelves
    };

    struct Named {
        std::weak_ptr<Image> image;
        Rect pixels;
    };

    enum class Fit { Close, Any };
    static Shelf* FindShelf(Page& page, int width, int height, Fit fit);

    std::vector<Page> mPages;
    std::unordered_map<std::string, Named> mNamed;
};
