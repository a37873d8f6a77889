// Data for the window in which the player selects or buys the scene that surrounds their ships.
#pragma once

#include <memory>

#include "base/task.h"
#include "ui/framework/while_shown.h"

class ShipSceneService;
class UniversalItemData;
struct scene_info_raw;

namespace protocol {
class GetNewSceneNtfMsg;
}

struct ShipSceneWindowModel {
    enum class SceneItemType { Normal, Using, Locked, RedDot };

    struct SceneItemModel {
        const scene_info_raw* SceneInfoRaw = nullptr;
        SceneItemType ItemType = SceneItemType::Normal;
        std::shared_ptr<UniversalItemData> ConsumeItem;  // the price; null if the scene cannot be bought
    };

    std::vector<std::shared_ptr<SceneItemModel>> SceneItemModels;
    std::shared_ptr<SceneItemModel> CurrentItemModel;
};

class ShipSceneMainWindowProxy : public ViewProxy {
public:
    using Entry = std::shared_ptr<ShipSceneWindowModel::SceneItemModel>;

    explicit ShipSceneMainWindowProxy(std::string name);

    Event<int, const Entry&> OnUpdateSceneItemMode;  // passes the scene and its index
    Event<const std::vector<Entry>&> OnUpdateSceneItemModeList;

    void Show() { OnUpdateSceneItemModeList.Raise(mModel.SceneItemModels); }
    void Hide();  // marks all scenes as seen
    void SetCurrentItemMode(const Entry& entry);
    void ReadNewScene(const Entry& entry);
    void UpdateCurrentUsingItemModel();
    int GetItemModelIndex(int sceneId) const;  // -1 if the scene is not listed

    Task<> BuyScene(Entry entry);
    Task<> UseScene(Entry entry);

private:
    void AddEntry(const scene_info_raw& scene, ShipSceneWindowModel::SceneItemType type);
    void OnGetNewSceneNtfMsgRsp(const protocol::GetNewSceneNtfMsg& notice);

    ShipSceneWindowModel mModel;
    ShipSceneService& mShipSceneService;
};
