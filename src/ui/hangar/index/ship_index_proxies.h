// Data of the ship index: the nations, and their ships by rarity, without hidden ones.
#pragma once

#include <memory>
#include <vector>

#include "base/event.h"
#include "ui/framework/game_proxy.h"

class ShipItemData;
struct ship_info_raw;

// Sets not_in_index for the ships that the operators have hidden or shown, and returns shipList.
const std::vector<ship_info_raw*>& GetShipAtlasState(const std::vector<ship_info_raw*>& shipList);

struct ShipIndexWindowModel {
    struct NationItemModel {
        int Nation = 0;
        int UnlockShipCount = 0, TotalShipCount = 0;
        bool ShowRedPoint = false;
    };
    std::vector<NationItemModel> NationItemModels;
};

class ShipIndexWindowProxy : public GameProxy {
public:
    using GameProxy::GameProxy;

    void SetNations();
    Event<const std::vector<ShipIndexWindowModel::NationItemModel>&> OnNationItemModelListUpdate;

private:
    ShipIndexWindowModel mModel;
};

struct ShipNationIndexWindowModel {
    enum class ShipItemState { Normal, New, Locked };
    struct ShipItemModel {
        int Index = 0;
        std::shared_ptr<ShipItemData> Ship;  // with all properties at their maximum
        ShipItemState State = ShipItemState::Locked;
    };
    using Ships = std::vector<std::shared_ptr<ShipItemModel>>;
    struct RarityItemModel {
        int Rarity = 0;
        Ships ShipItemDataList;
    };

    std::vector<RarityItemModel> RarityItemModelList;  // rarest first
    Ships AllShipInNationList;

    void Clear() { *this = {}; }
};

class ShipNationIndexWindowProxy : public GameProxy {
public:
    using Model = ShipNationIndexWindowModel;
    using GameProxy::GameProxy;

    void SetRarityItemList(int nation);
    void RefreshReadNewState();
    Event<const std::vector<Model::RarityItemModel>&> OnRarityItemModelListUpdate;
    const Model::Ships& AllShipInNationList() const { return mModel.AllShipInNationList; }

    static void ReadNewShip(Model::ShipItemModel& card);
    static void SaveReadNewShip();
    void Clear() { mModel.Clear(); }

private:
    Model mModel;
};
