/*
 * Shows a bulletin as a single picture that opens a link when clicked, and also plans when the
 * lobby pops up such windows. While the picture loads, `waiting` blocks both closing and clicking.
 * For the planning, a listener on OnPopUpsDue goes through the valid bulletin activities and
 * queues those with a pop-up rule; each queue entry carries the bulletin in the form that SetData
 * expects.
 */
#include "ui/bulletin/slap_face_bulletin_window.h"

#include <algorithm>

#include "protocol/operator_data/event_config.pb.h"
#include "services/activities/activity_service.h"
#include "services/service_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/jump/jump_ui.h"
#include "ui/lobby/UI_Component_Slapface_Bulletin_Transition.h"
#include "ui/pop_window/notification_pop_window_manager.h"

void UISlapFaceBulletinWindow::Init() {
    UIWindow::Init();
    mPicture = mMain->m_imageArea;
    HideOnClick({mComponent});
    mPicture->m_clickArea->onClick.Add(this, &UISlapFaceBulletinWindow::OnPictureClick);
    // Both load handlers are attached here, before SetData sets the address, so that the start of
    // the first load isn't missed.
    mPicture->m_loader->onLoadStart.Add(this, [this] { waiting = true; });
    mPicture->m_loader->onLoadEnd.Add(this, &UISlapFaceBulletinWindow::OnExternalLoaded);
}

void UISlapFaceBulletinWindow::SetData(std::any bulletinConfig) {
    const auto& bulletin = std::any_cast<const protocol::BulletinConfig&>(bulletinConfig);
    mJumpUrl = bulletin.jump_url();
    mPicture->m_loader->SetUrl(bulletin.picture_url());
}

void UISlapFaceBulletinWindow::OnExternalLoaded() {
    waiting = false;
    const Vector2 size = mPicture->m_loader->ContentSize();
    // Without a usable size the picture keeps its present one. This also keeps zero out of the
    // divisions below.
    if (size.x <= 0 || size.y <= 0) return;
    const Vector2 room = mComponent->Size() * 0.85f;
    // Shrinks the picture to fit 85% of the component but never enlarges it. In a component of
    // 1000 by 2000 the room is 850 by 1700, so a picture of 1700 by 1000 gets the factor min(1,
    // 0.5, 1.7) = 0.5 and becomes 850 by 500.
    mPicture->SetSize(size * std::min({1.0f, room.x / size.x, room.y / size.y}));
}

void UISlapFaceBulletinWindow::Hide() {
    if (!waiting) UIWindow::Hide();
}

void UISlapFaceBulletinWindow::OnPictureClick(ui::EventContext& context) {
    // Otherwise the click could go on to the component, whose click handler closes the window
    // without following the link.
    context.StopPropagation();
    if (waiting) return;
    if (mJumpUrl.empty()) return Hide();
    auto& queue = NotificationPopWindowManager::Instance();
    queue.Pause = true;  // the next bulletin would cover the screen that opens
    // If the jump fails, the window stays open and the queue is released again. After a successful
    // jump the pause outlasts this method.
    if (JumpUI::Exexute(mJumpUrl)) Hide();
    else queue.Pause = false;
}

// --- Opened automatically by the lobby

namespace {

constexpr uint32_t kBulletinThatPopsUp = 3;  // value of bulletin_type

NotiPopWindowShowTimesType HowOftenItPopsUp(const protocol::BulletinConfig& bulletin) {
    using enum NotiPopWindowShowTimesType;
    if (bulletin.bulletin_type() != kBulletinThatPopsUp) return None;
    switch (bulletin.pop_type()) {
        // Type 1 needs bulletin_pop as well: with 1 the bulletin pops up at the first login, with
        // another value not at all.
        case 1: return bulletin.bulletin_pop() == 1 ? OnlyFirstLogin : None;
        case 2: return EveryLogin;
        case 3: return EveryDayLogin;
        default: return None;
    }
}

void PlanBulletin(const protocol::BulletinConfig& bulletin) {
    auto& queue = NotificationPopWindowManager::Instance();
    const auto id = static_cast<int>(bulletin.activity_id());
    const NotiPopWindowShowTimesType times = HowOftenItPopsUp(bulletin);
    // The lookup by id keeps a bulletin that is already in the queue from being added again when
    // the event is raised once more.
    if (times == NotiPopWindowShowTimesType::None || queue.IsExistPopWindowInfo(id)) return;
    // The id is the activity id, which UILobbyBulletinWindow also uses to remove a bulletin from
    // the queue once it has been read there.
    queue.Add({.OrderType = NotiPopWindowOrderType::Bulletin,
               .SubOrder = id,
               .Id = id,
               .ShowTimesType = times,
               .Url = UISlapFaceBulletinWindow::Layout::kUrl,
               .Data = bulletin},
              true);
}

}  // namespace

GATHERED(ServiceManager&) {
    auto& activities = Service<ActivityService>();
    activities.OnPopUpsDue.Add(&activities, [&activities] {
        for (const auto type : {protocol::AtBulletin, protocol::AtNewBulletin})
            for (const auto* activity : activities.GetValidActivityInfos(type))
                if (const auto bulletin = ActivityService::FindConfig<protocol::BulletinConfigs>(type, activity->Id()))
                    PlanBulletin(*bulletin);
    });
}

WINDOW(UISlapFaceBulletinWindow, .layer = UILayerOrder::POP, .blurred = true)
