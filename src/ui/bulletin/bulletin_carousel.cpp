/*
 * Rotates the bulletins on the lobby's button, which has one icon and title for the current
 * bulletin and another pair for the next. A one-shot timer calls Slide, which fills both pairs and
 * plays the transition; when that ends, InitAutoCarouselBulletin shows the new current bulletin
 * and starts the next timer. mCarouselBulletinIndex also decides which bulletin a click opens.
 */
#include "ui/bulletin/bulletin_carousel.h"

#include "config/system_config.h"
#include "framework/time_manager.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/service_manager.h"
#include "ui/bulletin/lobby_bulletin_window.h"
#include "ui/bulletin/slap_face_bulletin_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_BulletinBarItem.h"
#include "ui/lobby/UI_Button_Bulletin.h"

BulletinCarousel::BulletinCarousel(lobby::UI_Button_Bulletin& button) : mButton(&button) {
    button.onClick.Add(this, &BulletinCarousel::OnBullettinClick);
}

const BulletinService::Bulletins& BulletinCarousel::List() {
    return Service<BulletinService>().SortedCarouselBulletinList();
}

void BulletinCarousel::SetBulletinButton() {
    Service<BulletinService>().RefreshBulletinData();
    InitAutoCarouselBulletin();
}

void BulletinCarousel::InitAutoCarouselBulletin() {
    if (!mButton) return;
    // Visibility depends on the activity and system lists, but the slides come from the carousel
    // list. The button can thus be visible while there is nothing to rotate.
    mButton->SetVisible(!Service<BulletinService>().ActivityBulletinList().empty() ||
                        !Service<BulletinService>().SystemBulletinList().empty());
    // Nothing is lost by returning during the transition, because its end callback calls this
    // method again.
    if (List().empty() || mButton->m_t0->IsPlaying()) return;
    const auto [current, next] = IncreaseCarouselBulletinInedex();
    // Index() has already replaced an index beyond the end, so a list that shrank starts over:
    // index 4 in a list of 3 becomes 0.
    mCarouselBulletinIndex = current;
    RefreshBulletinButton(*List()[current], *List()[next]);
    RefreshBulletinItem(current);
    if (List().size() > 1 && !hasAddTimerTask) StartAutoCarouselBulletin();
}

void BulletinCarousel::RefreshBulletinButton(const protocol::BulletinConfig& current,
                                             const protocol::BulletinConfig& next) {
    mButton->m_icon0->SetUrl(current.bulletin_icon());
    mButton->m_title0->SetText(FindPublishedText(current.bulletin_title()));
    mButton->m_icon1->SetUrl(next.bulletin_icon());
    mButton->m_title1->SetText(FindPublishedText(next.bulletin_title()));
    mButton->m_RedPoint->SetVisible(!Service<BulletinService>().IsReadBulletin(current.activity_id()));
}

void BulletinCarousel::RefreshBulletinItem(size_t index) {
    mButton->m_BarList->Fill<lobby::UI_BulletinBarItem>(
        List(), Unguarded([shown = List()[index]](lobby::UI_BulletinBarItem& bar, const protocol::BulletinConfig* own) {
            bar.m_c1->SetSelectedIndex(own == shown);
        }));
}

void BulletinCarousel::StartAutoCarouselBulletin() {
    // Keeps a second timer from being started while one is running, for example when
    // SetBulletinButton is called repeatedly.
    hasAddTimerTask = true;
    TimeManager::Instance().DoOnce(SystemConfig::BulletinCarouselTime * 1000, Guard(this, &BulletinCarousel::Slide));
}

std::pair<size_t, size_t> BulletinCarousel::IncreaseCarouselBulletinInedex() const {
    // With three bulletins, index 0 gives 0 and 1, and index 2 wraps to 2 and 0. A single bulletin
    // is its own successor. The list must not be empty, because its size is the divisor.
    return {Index(), (Index() + 1) % List().size()};
}

void BulletinCarousel::Slide() {
    // Has to be cleared before the early return below, or InitAutoCarouselBulletin would not start
    // another timer.
    hasAddTimerTask = false;
    if (!mButton || List().size() < 2) return InitAutoCarouselBulletin();
    // Load no pictures while the button is hidden, because this would slow down battles.
    if (!mButton->IsActiveInHierarchy()) return StartAutoCarouselBulletin();
    const auto [current, next] = IncreaseCarouselBulletinInedex();
    RefreshBulletinButton(*List()[current], *List()[next]);
    mButton->m_RedPoint->SetVisible(false);
    // Advanced before the animation starts, so that a click during the slide opens the incoming
    // bulletin and the end callback displays that same one.
    mCarouselBulletinIndex = next;
    mButton->m_t0->Play(Guard(this, [this] {
        mButton->m_t0->Play();  // Play followed by Stop rewinds the animation
        mButton->m_t0->Stop();
        InitAutoCarouselBulletin();
    }));
}

void BulletinCarousel::OnBullettinClick() {
    if (List().empty()) return;
    const protocol::BulletinConfig& bulletin = *List()[Index()];
    if (bulletin.bulletin_type() == protocol::BtSlapFace)
        UIWindowManager::Instance().ShowWindow<UISlapFaceBulletinWindow>(bulletin);
    else UIWindowManager::Instance().ShowWindow<UILobbyBulletinWindow>(bulletin);
}
