// Functions that open the portal on a certain tab and pool.
#include "base/text.h"
#include "config/item_raw.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/event_gacha_panel_view.h"
#include "ui/gacha/fragments/fragment_panel_view.h"
#include "ui/gacha/gacha_panel_view.h"
#include "ui/gacha/portal_window.h"
#include "ui/lobby/UI_Portal_Main.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

// The callback captures the method pointer and the argument by value, so it needs nothing from
// this function's stack when the window manager runs it. The manager can pass null, in which case
// nothing is selected.
template <class Argument>
void GoToPortal(void (UIPortalWindow::*entry)(Argument), Argument argument) {
    const auto onShown = Unguarded([=](UIPortalWindow* portal) {
        if (portal) (portal->*entry)(argument);
    });
    UIWindowManager::Instance().NavToShowWindow<UIPortalWindow>(onShown);
}

// A missing key and an entry without a value both give "". Callers that must tell them apart ask
// the map directly, as OnUrlJump does for gacha_event.
std::string ValueInLink(const JumpUIDataMap& link, const std::string& key) {
    const JumpUIData* entry = link.Get(key);
    return entry ? entry->Value.value_or("") : "";
}

}  // namespace

void UIPortalWindow::Show(protocol::ITEM_SUB_TYPE itemSubType) {
    GoToPortal(&UIPortalWindow::ShowByShardItem, itemSubType);
}

void UIPortalWindow::ShowColorful(int itemId) { GoToPortal(&UIPortalWindow::ShowByColorfulItemId, itemId); }

void UIPortalWindow::ShowFragment(int itemId) { GoToPortal(&UIPortalWindow::ShowByFragmentItemId, itemId); }

void UIPortalWindow::ShowFirst() {
    // Until the gacha tutorial is completed, event pools are ignored and the Gacha tab opens
    // without selecting a pool.
    const bool knowsSummons = TutorialManager::Instance().IsTutorialCompleted(protocol::TutorialGacha);
    if (knowsSummons && HasEventPools()) return ShowEventGachaFirst();
    OpenTab(TabType::Gacha);
    if (knowsSummons) mGachaView->SelectFirst();
}

void UIPortalWindow::ShowEventGachaFirst() {
    // OnShow or onNoPoolLeft may have left the button hidden, so it is shown along with its tab.
    mMain->m_Button_Event->SetVisible(true);
    OpenTab(TabType::EventGacha);
    mEventGachaView->SelectFirst();
}

void UIPortalWindow::ShowEventGachaByConsumeItemId(int itemId) {
    // OpenTab has to come first here and in the functions below: it creates the page on first use,
    // and the pointer is null before that.
    OpenTab(TabType::EventGacha);
    mEventGachaView->SelectByConsumeItemId(itemId);
}

void UIPortalWindow::ShowEventGachaByActivityId(int activityId) {
    OpenTab(TabType::EventGacha);
    mEventGachaView->SelectByActivityId(activityId);
}

void UIPortalWindow::ShowEventGachaByShardItem(protocol::ITEM_SUB_TYPE itemSubType) {
    OpenTab(TabType::EventGacha);
    mEventGachaView->SelectGachaTab(itemSubType);
}

void UIPortalWindow::ShowByColorfulItemId(int itemId) {
    OpenTab(TabType::EventGacha);
    mEventGachaView->SelectColorfulGachaTab(itemId);
}

void UIPortalWindow::ShowByShardItem(protocol::ITEM_SUB_TYPE itemSubType) {
    // Relies on the numeric order of the enum: subtypes from Mystery to Sacred, both included,
    // belong to the ordinary pools and all others to the event pools.
    if (itemSubType < protocol::ItemSubMysteryShard || itemSubType > protocol::ItemSubSacredShard)
        return ShowEventGachaByShardItem(itemSubType);
    OpenTab(TabType::Gacha);
    mGachaView->SelectGachaTab(itemSubType);
}

void UIPortalWindow::ShowByFragmentItemId(int itemId) {
    // Once every fragment ship is built the current tab stays as it is. OnShow hides the tab's
    // button on the same condition.
    if (Service<ShipBagService>().IsAllFragmentShipBuilt()) return;
    OpenTab(TabType::Fragment);
    mFragmentView->SetSelectedTab(itemId);
}

void UIPortalWindow::OnUrlJump(const JumpUIDataMap& data) {
    const std::string page = ValueInLink(data, "page");
    if (page == "fusion") return ShowFusion();
    if (page == "fragment") return ShowFragment();
    // Both gacha pages continue identically from here: the type of the item, not the page name,
    // decides which tab opens.
    if (page != "gacha" && page != "event_gacha") return;
    const auto itemId = ToInt(ValueInLink(data, "gacha_item"));
    const item_raw* item = itemId ? item_raw::GetData(*itemId) : nullptr;
    if (!item) return;
    if (item->type == protocol::ITEM_TYPE_Money || item->type == protocol::ITEM_TYPE_ActivityColorGacha) {
        // The item picks the pool only when gacha_event is absent. If it is present but not a
        // number, the link does nothing instead of falling back to the item.
        if (!data.Get("gacha_event")) return ShowEventGachaByConsumeItemId(item->id);
        if (const auto activityId = ToInt(ValueInLink(data, "gacha_event"))) ShowEventGachaByActivityId(*activityId);
    } else if (item->type == protocol::ITEM_TYPE_Choukadaibi) {
        // The welfare shard is looked up by item id, the other shards by subtype, which may still
        // lead to the event tab.
        if (item->subtype == protocol::ItemSubWelfareShard) ShowEventGachaByConsumeItemId(item->id);
        else ShowByShardItem(static_cast<protocol::ITEM_SUB_TYPE>(item->subtype));
    }
}
