/*
 * Shows the poster of a summoning event and takes the player to the event's pool on a click.
 * SetData keeps the activity's type and id, finds the poster in the config list for that type and
 * starts loading it. The loader's events set and clear mWaiting, and while it is set both Hide and
 * clicks on the poster do nothing. OnPosterClick looks the entry up again to find the pool.
 */
#include "ui/gacha/gacha_slapface_window.h"

#include "config/item_raw.h"
#include "services/activities/activity_service.h"
#include "services/gacha/gacha_service.h"
#include "services/operator_data/resident_backstage_data.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/portal_window.h"
#include "ui/lobby/UI_GachaSlapface_Main.h"
#include "ui/pop_window/notification_pop_window_manager.h"

namespace {

struct GachaPoster {
    // Tells why no poster was found, so that SetData can log the right reason. A default poster
    // has an unknown type.
    enum { UnknownType, NoList, NoEntry, Found } state = UnknownType;
    std::string url = "";
    uint32_t gachaId = 0, gachaItemId = 0;
};

// Works for config lists of different shapes. The state separates a type without a list from a
// list without this activity.
template <class List>
GachaPoster PosterInList(protocol::ActivityType type, int activityId) {
    if (!ActivityService::GetOneActivityConfig<List>(type)) return {GachaPoster::NoList};
    const auto entry = ActivityService::FindConfig<List>(type, activityId);
    if (!entry) return {GachaPoster::NoEntry};
    GachaPoster poster{GachaPoster::Found, entry->poster()};
    // The branch is chosen at compile time by the fields that the entry's type has: an item id, a
    // pool id, or else the pool of its first data row. With no rows, gachaId stays 0.
    if constexpr (requires { entry->gacha_item_id(); }) poster.gachaItemId = entry->gacha_item_id();
    else if constexpr (requires { entry->gacha_id(); }) poster.gachaId = entry->gacha_id();
    else if (!entry->datas().empty()) poster.gachaId = entry->datas(0).gacha_id();
    return poster;
}

GachaPoster PosterOfActivity(protocol::ActivityType type, int activityId) {
    using namespace protocol;
    switch (type) {
        case AtGachaBoost: return PosterInList<GachaActivityListConfig>(type, activityId);
        case AtGachaExtraShip: return PosterInList<GachaObtainShipActivityInfoConfigs>(type, activityId);
        case AtGachaExtraDraw: return PosterInList<GachaGainGiveActivityInfoConfigs>(type, activityId);
        case AtColorGacha: return PosterInList<ColorfulGachaActivityListConfig>(type, activityId);
        default: return {};
    }
}

}  // namespace

void UIGachaSlapfaceWindow::Init() {
    UIWindow::Init();
    mMain->m_Bg->onClick.Add(this, &UIGachaSlapfaceWindow::Hide);
    mMain->m_clickArea->onClick.Add(this, &UIGachaSlapfaceWindow::OnPosterClick);
    mMain->m_loader->onLoadStart.Add(this, [this] { SetWaiting(true); });
    mMain->m_loader->onLoadEnd.Add(this, &UIGachaSlapfaceWindow::OnPosterLoaded);
}

void UIGachaSlapfaceWindow::OnShow() {
    UIWindow::OnShow();
    mWaiting = true;
}

// Clicks on the background come here too, so the player cannot close the window before the poster
// has loaded.
void UIGachaSlapfaceWindow::Hide() {
    if (!mWaiting) UIWindow::Hide();
}

void UIGachaSlapfaceWindow::SetWaiting(bool waiting) {
    mWaiting = waiting;
    mMain->m_c_loading->SetSelectedIndex(waiting);
}

// The any must hold a non-const ActivityInfo*, and it must not be null. Only the type and id are
// kept, not the pointer.
void UIGachaSlapfaceWindow::SetData(std::any data) {
    const ActivityInfo& activity = *std::any_cast<ActivityInfo*>(data);
    mActivityType = activity.GetActivityType();
    mActivityId = activity.Id();
    const GachaPoster poster = PosterOfActivity(mActivityType, mActivityId);
    const std::string& type = protocol::ActivityType_Name(mActivityType);
    if (poster.state == GachaPoster::UnknownType) LogError("Activity type miss-match: {}", type);
    if (poster.state == GachaPoster::NoList) LogError("Activity not found: {}", type);
    if (poster.state == GachaPoster::NoEntry) LogError("Activity template not found: {}", mActivityId);
    // Must come before SetUrl: onLoadStart sets the flag again, and clearing it afterwards would
    // undo that.
    SetWaiting(false);  // without a poster, OnPosterLoaded is never called
    mMain->m_loader->SetUrl("");
    mMain->m_loader->SetUrl(poster.url);
}

// Gives the picture and its click area the poster's size and centres both. In a window 1000 wide,
// a poster 600 wide is placed at x = 200.
void UIGachaSlapfaceWindow::OnPosterLoaded() {
    SetWaiting(false);
    const Vector2 size = mMain->m_loader->ContentSize();
    for (ui::Object* area : std::initializer_list<ui::Object*>{mMain->m_loader, mMain->m_clickArea}) {
        area->SetSize(size);
        area->SetPosition((mMain->Size() - size) / 2.f);
    }
}

void UIGachaSlapfaceWindow::OnPosterClick() {
    if (mWaiting) return;
    NotificationPopWindowManager::Instance().Pause = true;
    // Looked up again because the window keeps no copy of the entry, so the state is checked here
    // once more.
    const GachaPoster poster = PosterOfActivity(mActivityType, mActivityId);
    if (poster.state == GachaPoster::UnknownType) return;
    if (poster.state != GachaPoster::Found) return LogError("Activity template not found: {}", mActivityId);
    // Colourful pools are opened by item id; the other types go through the pool to the subtype of
    // the item that it consumes.
    if (mActivityType == protocol::AtColorGacha) {
        UIPortalWindow::ShowColorful(static_cast<int>(poster.gachaItemId));
        return Hide();
    }
    const protocol::GachaInfoRaw* gacha = PublishedGachas().GetGachaInfoRaw(poster.gachaId);
    // A missing pool and a missing item both give null and end in the same error, leaving the
    // window open.
    const item_raw* item = gacha ? item_raw::GetData(static_cast<int>(gacha->consume_item_id())) : nullptr;
    if (!item) return LogError("Activity template error: {}", mActivityId);
    UIPortalWindow::Show(static_cast<protocol::ITEM_SUB_TYPE>(item->subtype));
    Hide();
}

WINDOW(UIGachaSlapfaceWindow, .layer = UILayerOrder::POP, .blurred = true)
