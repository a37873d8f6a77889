/*
 * Builds the list of ship scenes from the config table and the player's ownership, then keeps the
 * entries' states in step with the server. Accepted requests to buy or use a scene refresh the
 * in-use mark, while a server notice unlocks an entry or inserts a missing one. Entries are shared
 * pointers, so their holders see a state change at once; the events tell them what to redraw.
 */
#include "ui/hangar/looks/ship_scene_window_proxy.h"

#include <algorithm>

#include "config/scene_info_raw.h"
#include "items/item_kinds.h"
#include "protocol/player/scene.pb.h"
#include "services/hangar/ship_scene_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"

namespace {

using SceneState = ShipSceneWindowModel::SceneItemType;

int SceneIdOf(const ShipSceneMainWindowProxy::Entry& entry) { return entry->SceneInfoRaw->id; }

}  // namespace

ShipSceneMainWindowProxy::ShipSceneMainWindowProxy(std::string name)
    : ViewProxy(std::move(name)), mShipSceneService(Service<ShipSceneService>()) {
    for (const scene_info_raw* scene : scene_info_raw::GetDataList()) {
        const bool isOwned = mShipSceneService.IsHasScene(scene->id);
        // A hidden scene is listed only if owned; one granted later is added by
        // OnGetNewSceneNtfMsgRsp.
        if (!isOwned && scene->ishide) continue;
        // The order of the tests sets the priority: a scene that is both new and in use gets
        // Using, not RedDot.
        if (scene->id == mShipSceneService.CurrentSelectedSceneId()) AddEntry(*scene, SceneState::Using);
        else if (mShipSceneService.IsNewScene(scene->id)) AddEntry(*scene, SceneState::RedDot);
        else AddEntry(*scene, isOwned ? SceneState::Normal : SceneState::Locked);
    }
    mShipSceneService.OnGetNewSceneNtfMsgRsp.Add(this, &ShipSceneMainWindowProxy::OnGetNewSceneNtfMsgRsp);
}

void ShipSceneMainWindowProxy::AddEntry(const scene_info_raw& scene, SceneState type) {
    const auto price = scene.consume_item > 0
                           ? std::make_shared<UniversalItemData>(scene.consume_item, scene.consume_item_num)
                           : nullptr;
    mModel.SceneItemModels.push_back(std::make_shared<Entry::element_type>(Entry::element_type{&scene, type, price}));
}

void ShipSceneMainWindowProxy::Hide() {
    mShipSceneService.ReadAllNewScene();
    for (const Entry& entry : mModel.SceneItemModels) ReadNewScene(entry);
    // With no current entry, a notice that arrives after hiding sets RedDot even on the scene
    // viewed last.
    mModel.CurrentItemModel = nullptr;
}

void ShipSceneMainWindowProxy::SetCurrentItemMode(const Entry& entry) {
    mModel.CurrentItemModel = entry;
    ReadNewScene(entry);
}

void ShipSceneMainWindowProxy::ReadNewScene(const Entry& entry) {
    mShipSceneService.ReadNewScene(SceneIdOf(entry));
    // Using and Locked are left alone. No event is raised here, so a caller that needs a redraw
    // must do it itself.
    if (entry->ItemType == SceneState::RedDot) entry->ItemType = SceneState::Normal;
}

void ShipSceneMainWindowProxy::UpdateCurrentUsingItemModel() {
    for (int i = 0; i < std::ssize(mModel.SceneItemModels); ++i) {
        const Entry entry = mModel.SceneItemModels[i];
        const bool isInUse = SceneIdOf(entry) == mShipSceneService.CurrentSelectedSceneId();
        // Skips entries that neither are nor were in use. If the selection moves from index 0 to
        // index 2, index 0 becomes Normal, index 2 becomes Using, and both are raised.
        if (!isInUse && entry->ItemType != SceneState::Using) continue;
        entry->ItemType = isInUse ? SceneState::Using : SceneState::Normal;
        OnUpdateSceneItemMode.Raise(i, entry);
    }
}

int ShipSceneMainWindowProxy::GetItemModelIndex(int sceneId) const {
    const auto found = std::ranges::find(mModel.SceneItemModels, sceneId, SceneIdOf);
    return found == mModel.SceneItemModels.end() ? -1 : static_cast<int>(found - mModel.SceneItemModels.begin());
}

// Takes the entry by value, so that it stays alive during the wait for the server.
Task<> ShipSceneMainWindowProxy::BuyScene(Entry entry) {
    if (co_await AskServer(mShipSceneService.SendBuySceneReqMsg(SceneIdOf(entry)))) UpdateCurrentUsingItemModel();
}

Task<> ShipSceneMainWindowProxy::UseScene(Entry entry) {
    if (co_await AskServer(mShipSceneService.SendSceneChgReqMsg(SceneIdOf(entry)))) UpdateCurrentUsingItemModel();
}

void ShipSceneMainWindowProxy::OnGetNewSceneNtfMsgRsp(const protocol::GetNewSceneNtfMsg& notice) {
    const int sceneId = static_cast<int>(notice.scene_id());
    if (const int index = GetItemModelIndex(sceneId); index >= 0) {
        const Entry entry = mModel.SceneItemModels[index];
        if (entry != mModel.CurrentItemModel) entry->ItemType = SceneState::RedDot;
        else if (entry->ItemType == SceneState::Locked) entry->ItemType = SceneState::Normal;
        OnUpdateSceneItemMode.Raise(index, entry);
    } else if (const scene_info_raw* scene = scene_info_raw::GetData(sceneId)) {
        AddEntry(*scene, SceneState::RedDot);
        // With ids 1, 2 and 5 listed, scene 3 is appended and then sorted to index 2, which moves
        // 5 to index 3. Since positions shift, the whole list is raised instead of one entry.
        std::ranges::sort(mModel.SceneItemModels, {}, SceneIdOf);
        OnUpdateSceneItemModeList.Raise(mModel.SceneItemModels);
    }
}
