// Packs glyphs and small pictures into few large images, so that a whole screen is drawn in few batches.
#pragma once

#include <string>
#include <unordered_map>

#include "base/event.h"
#include "base/singleton.h"
#include "engine/draw/draw_list.h"

class ImageAtlas : public Singleton<ImageAtlas> {
public:
    static constexpr int kPageSize = 2048;
    static constexpr int kLargestSide = 512;  // of a picture that Add packs

    // The picture's copy in the atlas, or the picture itself when it is too large or changes.
    ImagePart Add(const std::shared_ptr<Image>& picture);
    // Under a name it is found again for as long as somebody shows it, or its page lives.
    ImagePart Add(const std::shared_ptr<Image>& picture, const std::string& name);
    ImagePart Find(const std::string& name) const;  // without an image when it is not there
    // Room for a picture, to be filled by the caller, who then tells the page what changed.
    ImagePart Reserve(int width, int height);

    size_t PageCount() const { return mPages.size(); }
    // Starts with an empty page. The old ones live on as long as somebody shows a part of them, so who only keeps some
    // for later lets go of them now.
    void Clear();
    Event<> onClear;

private:
    struct Shelf {  // pictures of about the same height, side by side
        int top, height, used;
    };
    struct Page {
        std::shared_ptr<Image> image;
        std::vector<Shelf> shelves;
        int used = 0;  // from the top
    };

    struct Named {
        std::weak_ptr<Image> image;
        Rect pixels;
    };

    enum class Fit { Close, Any };  // any is better than another page
    static Shelf* FindShelf(Page& page, int width, int height, Fit fit);

    std::vector<Page> mPages;
    std::unordered_map<std::string, Named> mNamed;
};
