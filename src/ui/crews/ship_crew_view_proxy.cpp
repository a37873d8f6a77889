/*
 * Computes what the crews aboard a ship add to its attributes, and what they would add with a
 * candidate in place. SetData loads the ship's own attribute values, then Refresh rebuilds the
 * slots, the present bonuses and the comparison, in that order; successful server answers lead
 * back to Refresh. The results stay in mModel, where the getters turn a list of bonuses into one
 * figure per attribute. The events tell the page when slots, attributes or the selected slot need
 * redrawing.
 */
#include "ui/crews/ship_crew_view_proxy.h"

#include <algorithm>

#include "config/attribute_raw.h"
#include "config/crews_info_raw.h"
#include "framework/text/number_text.h"
#include "items/ship_item_data.h"
#include "items/ship_mastery_info_data.h"
#include "protocol/crew/crew.pb.h"
#include "services/crews/crew_service.h"
#include "services/hangar/ship_hints.h"
#include "services/service_manager.h"

namespace {

int SlotOf(const std::shared_ptr<CrewItemData>& crew) { return crew->CrewsInfoRaw()->slot; }

float GetAdditionalAttributeValue(const ShipCrewViewProxy::Attribute& shipAttr,
                                  const ShipCrewViewModel::Bonuses& bonuses) {
    float fixed = 0, percent = 0;
    for (const auto& bonus : bonuses)
        if (bonus.AttrType == shipAttr.AttrType) (bonus.Type == 0 ? fixed : percent) += bonus.Value;
    // A percentage bonus is a fraction of the ship's own value: fixed 50 and percent 0.1 on 1000
    // give 150. AdditionalAttr is added after rounding and is not scaled.
    return Utils::GetRoundToIntFloatValue(fixed + percent * shipAttr.Value, shipAttr.Type > 0) +
           shipAttr.AdditionalAttr;
}

}  // namespace

bool ShipCrewViewModel::CrewSlotItemModel::IsAccessorySlot() const { return Slot > crews_info_raw::CrewSlotCount; }

void ShipCrewViewProxy::RegisterMessageOnShow() {
    CrewService& crews = Service<CrewService>();
    const auto onFilled = [this](const auto& answer) {
        if (answer.ret() != protocol::RcOk) return;
        // Refresh comes first because SelectedLastUpdateCrew looks the crew up in the rebuilt slot
        // list.
        Refresh();
        SelectedLastUpdateCrew();
    };
    const auto onLeft = [this](const auto& answer) {
        if (answer.ret() == protocol::RcOk) Refresh();
    };
    const auto onImproved = [this, &crews](const auto& answer) {
        const CrewService::Crew& crew = crews.LastUpdateShipCrew();
        if (answer.ret() != protocol::RcOk || !Ship()) return;
        // If the ship has a crew in the improved crew's slot, reload everything; otherwise just
        // recompute the candidate, whose own values may have changed.
        if (crew && crews.GetShipSlotCrew(Ship()->Id(), SlotOf(crew))) Refresh();
        else if (mModel.Candidate) SetCompareCrewItemData(mModel.Candidate);
    };
    Listen(crews.OnEquipShipCrewAckMsgRsp, onFilled);
    Listen(crews.OnChangeEquipShipCrewAckMsgRsp, onFilled);
    Listen(crews.OnUnequipShipCrewAckMsgRsp, onLeft);
    Listen(crews.OnExchangeEquipShipCrewAckMsgRsp, onLeft);
    Listen(crews.OnCrewLvUpAckMsgRsp, onImproved);
    Listen(crews.OnCrewQuickLvUpAckMsgRsp, onImproved);
    Listen(crews.OnCrewEnchantAckMsgRsp, onImproved);
    // The crew is just stored here; the answer to equipping reads it when choosing the slot to
    // select.
    Listen(crews.OnUpdateShipCrewNtfMsgRsp,
           [this](const CrewService::Crew& crew) { mModel.LastUpdateSlotCrew = crew; });
}

void ShipCrewViewProxy::SetData(const std::shared_ptr<ShipItemData>& ship) {
    // std::exchange stores the new ship even when the method then returns, so null clears it.
    // After OnHide has cleared the ship, the same one loads afresh.
    if (std::exchange(mModel.Ship, ship) == ship || !ship) return;
    // BonusesOf walks the attributes that this loads, so it must precede Refresh.
    SetShipAttributes();
    Refresh();
}

void ShipCrewViewProxy::Refresh() {
    if (!Ship()) return;
    SetCrewSlot();
    mModel.CrewAttributeItemModels = BonusesOf(Aboard());
    // Checks the old candidate again: if it has just come aboard, it is dropped.
    SetCompareCrewItemData(mModel.Candidate);
}

CrewList ShipCrewViewProxy::Aboard() const {
    const CrewList* crews = Service<CrewService>().GetShipCrews(Ship()->Id());
    return crews ? *crews : CrewList{};
}

void ShipCrewViewProxy::SetCrewSlot() {
    mModel.CrewSlotList.clear();
    for (int number = 1; number <= crews_info_raw::MaximumSlotCount; ++number) {
        Slot slot{number, Service<CrewService>().GetShipSlotCrew(Ship()->Id(), number)};
        slot.IsLocked = slot.IsAccessorySlot() && !Ship()->IsAccessorySlotUnlock(number);
        mModel.CrewSlotList.push_back(slot);
    }
    OnCrewSlotListUpdate.Raise(mModel.CrewSlotList);
}

void ShipCrewViewProxy::SelectedLastUpdateCrew() {
    const auto& crew = mModel.LastUpdateSlotCrew;
    // The last update may concern another ship, whose slots are not on show.
    if (!crew || !Ship() || crew->ShipId() != Ship()->Id()) return;
    const auto& slots = mModel.CrewSlotList;
    const auto found =
        std::ranges::find_if(slots, [&](const Slot& slot) { return slot.Crew && slot.Slot == SlotOf(crew); });
    OnCrewSelected.Raise(found == slots.end() ? -1 : static_cast<int>(found - slots.begin()));
}

// --- Attributes

void ShipCrewViewProxy::SetShipAttributes() {
    mModel.ShipAttributeItemModels.clear();
    mModel.CrewAttributeItemModels.clear();
    mModel.Candidate = nullptr;
    for (const attribute_raw* row : attribute_raw::GetShowInShipViewAttrRawList()) {
        const EnumShipInfoAttr type = Attributes::IntToEnum(row->id);
        const float value = Ship()->GetShipBaseAttribute(type);
        mModel.ShipAttributeItemModels.push_back(
            {type, row->show_type, value, GetAdditionalAttrForUI(*Ship(), type, value, row->show_type > 0)});
    }
}

ShipCrewViewModel::Bonuses ShipCrewViewProxy::BonusesOf(const CrewList& crews) const {
    const std::vector<CrewSetInfo> sets = CrewItemData::GetSetInfos(crews);
    const ShipMasteryInfoData* masteries = Ship()->MasteryInfoData();
    const float setEnhancement = masteries ? masteries->GetCrewSetAttrPercentBonus() : 0;
    ShipCrewViewModel::Bonuses bonuses;
    for (const Attribute& attr : mModel.ShipAttributeItemModels)
        for (const int valueType : {0, 1}) {
            float ofSets = GetSetAttributeChange(attr.AttrType, valueType, sets);
            // The enhancement scales set bonuses alone: 10 with 0.2 becomes 12, and the crews' own
            // attributes are added afterwards unscaled.
            if (setEnhancement > 0.001f) ofSets += setEnhancement * ofSets;
            const float total = ofSets + CrewItemData::GetAttributeChange(attr.AttrType, valueType, crews);
            if (total > 0.0001f) bonuses.push_back({attr.AttrType, valueType, total});
        }
    return bonuses;
}

void ShipCrewViewProxy::SetCompareCrewItemData(std::shared_ptr<CrewItemData> crew) {
    CrewList crews = Ship() ? Aboard() : CrewList{};
    if (crew && std::ranges::count(crews, crew->Id(), &CrewItemData::Id) > 0) crew = nullptr;  // already on this ship
    mModel.Candidate = crew;
    mModel.CompareCrewAttributeItemModels.clear();
    if (crew && Ship()) {
        // The candidate replaces the crew in its slot, or joins the list if that slot is vacant,
        // so set bonuses gained or lost by the swap are counted too. The list is a copy, so the
        // real lineup stays untouched.
        const auto holder = std::ranges::find(crews, SlotOf(crew), SlotOf);
        (holder == crews.end() ? crews.emplace_back() : *holder) = crew;
        mModel.CompareCrewAttributeItemModels = BonusesOf(crews);
    }
    // Raised even without a candidate, so that old differences disappear.
    OnCrewAttrListUpdate.Raise();
}

float ShipCrewViewProxy::GetSlotCrewAttributeValue(const Attribute& shipAttr) const {
    return GetAdditionalAttributeValue(shipAttr, mModel.CrewAttributeItemModels);
}

float ShipCrewViewProxy::GetCompareCrewAttributeValue(const Attribute& shipAttr) const {
    return GetAdditionalAttributeValue(shipAttr, mModel.CompareCrewAttributeItemModels);
}
