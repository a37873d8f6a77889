// The lobby's button that shows one bulletin after the other, and opens the one that it shows.
#pragma once

#include "services/bulletin/bulletin_service.h"

namespace lobby {
class UI_Button_Bulletin;
}

class BulletinCarousel : public Tracked {
public:
    explicit BulletinCarousel(lobby::UI_Button_Bulletin& button);

    void SetBulletinButton();  // with the bulletins that there are now; it hides without any

private:
    static const BulletinService::Bulletins& List();  // whoever refreshes the service may shorten it
    size_t Index() const { return mCarouselBulletinIndex < List().size() ? mCarouselBulletinIndex : 0; }

    void InitAutoCarouselBulletin();
    void RefreshBulletinButton(const protocol::BulletinConfig& current, const protocol::BulletinConfig& next);
    void RefreshBulletinItem(size_t index);
    void StartAutoCarouselBulletin();
    std::pair<size_t, size_t> IncreaseCarouselBulletinInedex() const;  // the one that is shown, and the next
    void Slide();
    void OnBullettinClick();

    Ref<lobby::UI_Button_Bulletin> mButton;
    size_t mCarouselBulletinIndex = 0;
    bool hasAddTimerTask = false;  // it waits for the next slide, or slides
};
