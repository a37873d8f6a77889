// Tasks that require ships with certain crews, accessories, attributes or masteries.
#include "base/gathered.h"
#include "config/attributes.h"
#include "config/crews_info_raw.h"
#include "config/mastery_info_raw.h"
#include "config/ship_info_raw.h"
#include "config/value_compare.h"
#include "items/crew_item_data.h"
#include "items/ship_item_data.h"
#include "protocol/ship/ship.pb.h"
#include "services/crews/crew_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_hints.h"
#include "services/service_manager.h"
#include "services/tasks/client_tasks.h"
#include "services/tasks/task_data.h"

namespace {

using Ship = std::shared_ptr<ShipItemData>;
using Crew = std::shared_ptr<CrewItemData>;

// --- Requirements of the rows

// Compares the value with the limit. comparison: a TaskRarityCmpType. A limit of 0 accepts all values.
template <class Number>
bool IsWithin(int limit, int comparison, Number value) {
    // Negative limits pass as well, and comparison is not read then. Otherwise the limit takes the
    // type of the value, so a level from LevelOf is compared as float.
    return limit < 1 || ValueCompareUtil::CompareValue(TaskRarityCmpType(comparison), value, Number(limit));
}

// A ship without a row fails even if the task accepts any ship, so callers may read ShipInfoRaw()
// after a true result. Tag 99 accepts each ship with a row, tag 98 only those tagged 98.
bool HasTag(const ShipItemData& ship, int tag) {
    constexpr int kLastTag = 98;  // higher values mean that a task accepts any ship
    return ship.ShipInfoRaw() && (tag > kLastTag || ship.ShipInfoRaw()->tag == tag);
}

// Gives a shared empty list instead of null, so callers can loop without a check. It is static
// because the returned reference outlives the call.
const CrewList& CrewsOf(const ShipItemData& ship) {
    static const CrewList kNone;
    const CrewList* crews = Service<CrewService>().GetShipCrews(ship.Id());
    return crews ? *crews : kNone;
}

// A true result also promises a row, so tests placed behind it may read CrewsInfoRaw() unchecked.
bool IsSailor(const Crew& crew) { return !crew->IsAccessory() && crew->CrewsInfoRaw(); }

float LevelOf(const CrewItemData& crew) { return static_cast<float>(crew.CrewInfo().lv()); }

// Accessories and crew without a row are skipped rather than failed, so an empty list passes and
// callers have to reject it themselves.
template <class Asks>
bool AllSailors(const CrewList& crews, Asks asks) {
    return std::ranges::all_of(crews, [&](const Crew& crew) { return !IsSailor(crew) || asks(*crew); });
}

// --- Common base class

class ClientShipTask : public ClientTaskHandlerBase {
protected:
    // A subclass with further listeners calls this and removes them in UnregisterTaskEvent. One
    // that replaces it without the call no longer reacts to crews.
    void RegisterTaskEvent() override {
        mEventListener->OnShipCrewEquippedListener.Add(this, &ClientShipTask::OnShipCrewEquipped);
    }
    void UnregisterTaskEvent() override { mEventListener->OnShipCrewEquippedListener.Remove(this); }

    // The event brings only the crew, so the ship is looked up by its id. Finished tasks stop
    // here, before any counting or report.
    void OnShipCrewEquipped(const Crew& crew) {
        if (mTaskData->IsFinished() || !crew || !crew->CrewsInfoRaw()) return;
        if (const Ship ship = Service<ShipBagService>().GetShip(crew->ShipId())) CountWithCrew(*ship, *crew);
    }
    virtual void CountWithCrew(const ShipItemData& ship, const CrewItemData& crew) = 0;

    // CreateClientTaskHandler refuses tasks without a target row, which is why nothing is checked
    // here.
    const task_target_raw& Target() const { return *mTaskData->TaskTargetRaw(); }

    // Sends increases only: with 2 stored and 3 needed, a result of 2 or less sends nothing and 3
    // is sent as finished.
    void ReportMore(int progress) {
        if (progress > mTaskData->TaskProgressCount())
            OnUpdateClientTaskProgress(progress, progress >= Target().progress_count);
    }
};

// --- Tasks that count matching ships

class ClientShipCountTask : public ClientShipTask {
protected:
    virtual bool Passes(const ShipItemData& ship) const = 0;

    void OnShipChanged(const Ship& ship) {
        if (!mTaskData->IsFinished() && ship) CountFrom(*ship);
    }

    // The changed ship is tested first, and if it fails, the old count stands. It counts as 1, and
    // the loop over the bag leaves it out so that it is not counted twice. With 3 needed and two
    // other ships passing, the loop stops at 3.
    void CountFrom(const ShipItemData& changed) {
        if (!Passes(changed)) return;
        int count = 1;
        for (const Ship& ship : Service<ShipBagService>().GetAllShip()) {
            if (count >= Target().progress_count) break;
            if (ship->Id() != changed.Id() && Passes(*ship)) ++count;
        }
        // Reaching the goal is reported even if the stored count is already there, as with 3 of 3
        // in an unfinished task, where ReportMore would stay silent.
        if (count >= Target().progress_count) OnUpdateClientTaskProgress(count, true);
        else ReportMore(count);
    }

private:
    void CountWithCrew(const ShipItemData& ship, const CrewItemData&) override { CountFrom(ship); }
};

// A ship passes if each sailor meets the star and level limits and GetSetInfos finds at least
// int_param1 sets. Ships without crew are rejected first, because AllSailors accepts an empty
// list.
class ClientTaskEquipSetShipCount : public ClientShipCountTask {
    bool Passes(const ShipItemData& ship) const override {
        const task_target_raw& target = Target();
        const CrewList& crews = CrewsOf(ship);
        return !crews.empty() && AllSailors(crews, [&](const CrewItemData& crew) {
            return IsWithin(target.int_param6, target.int_param7, crew.CrewsInfoRaw()->star) &&
                   IsWithin(target.int_param4, target.int_param5, LevelOf(crew));
        }) && std::ssize(CrewItemData::GetSetInfos(crews)) >= target.int_param1;
    }
};

class ClientTaskEquipCrewCount : public ClientShipCountTask {
    bool Passes(const ShipItemData& ship) const override {
        const task_target_raw& target = Target();
        const CrewList* crews = Service<CrewService>().GetShipCrews(ship.Id());
        // The list includes accessories, so its length can only rule a ship out; the sailors are
        // counted below.
        if (!crews || std::ssize(*crews) < target.int_param3) return false;
        return std::ranges::count_if(*crews, [&](const Crew& crew) {
                   // Here a level limit below 1 matches no sailor, whereas IsWithin alone would
                   // accept them all.
                   return IsSailor(crew) && target.int_param4 >= 1 &&
                          IsWithin(target.int_param4, target.int_param5, LevelOf(*crew));
               }) >= target.int_param3;
    }
};

class ClientTaskEquipAccessoryCount : public ClientShipCountTask {
    bool Passes(const ShipItemData& ship) const override {
        const CrewList* crews = Service<CrewService>().GetShipCrews(ship.Id());
        return crews && std::ranges::count_if(*crews, [](const Crew& crew) { return crew->IsAccessory(); }) >=
                            Target().int_param1;
    }
};

// Listens to mastery unlocks in place of crew changes, since it does not call the base
// registration. With int_param1 2 and int_param2 3, unlocked masteries at row indexes 1, 3 and 4
// pass, as two of them reach 3.
class ClientTaskUnlockMasteryShipCount : public ClientShipCountTask {
    void RegisterTaskEvent() override {
        mEventListener->OnShipUnlockMasteryListener.Add(this, &ClientTaskUnlockMasteryShipCount::OnShipUnlockMastery);
    }
    void UnregisterTaskEvent() override { mEventListener->OnShipUnlockMasteryListener.Remove(this); }
    void OnShipUnlockMastery(const Ship& ship) { OnShipChanged(ship); }

    bool Passes(const ShipItemData& ship) const override {
        return ship.MasteryInfoData() &&
               std::ranges::count_if(ship.MasteryInfoData()->UnlockedMasterys(), [this](int id) {
                   return mastery_info_raw::GetMasteryRowIndex(id) >= Target().int_param2;
               }) >= Target().int_param1;
    }
};

class ClientTaskShipAttrCheck : public ClientShipCountTask {
    void RegisterTaskEvent() override {
        // Keeps the crew listener of the base class, so equipping a crew starts a check as well.
        ClientShipCountTask::RegisterTaskEvent();
        mEventListener->OnShipAttrChangedListener.Add(this,
                                                      &ClientTaskShipAttrCheck::CheckOnShipAddedOrShipAttrChanged);
        mEventListener->OnNewShipAddedListener.Add(this, &ClientTaskShipAttrCheck::CheckOnShipAddedOrShipAttrChanged);
    }
    void UnregisterTaskEvent() override {
        ClientShipCountTask::UnregisterTaskEvent();
        mEventListener->OnShipAttrChangedListener.Remove(this);
        mEventListener->OnNewShipAddedListener.Remove(this);
    }
    void CheckOnShipAddedOrShipAttrChanged(const Ship& ship) { OnShipChanged(ship); }

    // int_param1 and int_param3 are attribute ids, each followed by its minimum. Both must be
    // reached, but an id below 1 asks for nothing.
    bool Passes(const ShipItemData& ship) const override {
        return HasTag(ship, Target().int_param5) && Reaches(ship, Target().int_param1, Target().int_param2) &&
               Reaches(ship, Target().int_param3, Target().int_param4);
    }

    // Tasks specify the critical chance and damage in percent, ships as fractions.
    static bool Reaches(const ShipItemData& ship, int attributeId, int value) {
        if (attributeId < 1) return true;
        const EnumShipInfoAttr attribute = Attributes::IntToEnum(attributeId);
        const bool isChance = attribute == EnumShipInfoAttr::CRIT || attribute == EnumShipInfoAttr::CRIT_DMG;
        // A critical chance of 0.25 becomes 25 and meets a value of 25.
        return GetPlayerShipTotalAttributeValue(ship, attribute) * (isChance ? 100.0f : 1.0f) >=
               static_cast<float>(value);
    }
};

// --- Tasks that count on the ship that received the crew

class ClientTaskShipEquipCrewCount : public ClientShipTask {
    // Progress is the number of matching sailors on this one ship, counted afresh each time. Ships
    // are not added up: after 2 on one and 3 on another, the progress is 3.
    void CountWithCrew(const ShipItemData& ship, const CrewItemData&) override {
        const task_target_raw& target = Target();
        if (!HasTag(ship, target.int_param1)) return;
        if (target.int_param5 >= 1 && ship.ShipInfoRaw()->rarity != target.int_param5) return;
        ReportMore(static_cast<int>(std::ranges::count_if(CrewsOf(ship), [&](const Crew& crew) {
            return IsSailor(crew) && (target.int_param2 <= 0 || crew->CrewsInfoRaw()->set_type == target.int_param2) &&
                   IsWithin(target.int_param3, target.int_param4, LevelOf(*crew));
        })));
    }
};

class ClientTaskShipEquipSetCount : public ClientShipTask {
    void CountWithCrew(const ShipItemData& ship, const CrewItemData&) override {
        const task_target_raw& target = Target();
        const CrewList& crews = CrewsOf(ship);
        if (!HasTag(ship, target.int_param2) || crews.empty()) return;
        // A single sailor outside the limits keeps all sets of the ship from counting.
        const bool areGood = AllSailors(crews, [&](const CrewItemData& crew) {
            return IsWithin(target.int_param3, target.int_param4, crew.CrewsInfoRaw()->star) &&
                   IsWithin(target.int_param5, target.int_param6, crew.CrewsInfoRaw()->rarity);
        });
        if (areGood)
            ReportMore(
                static_cast<int>(std::ranges::count_if(CrewItemData::GetSetInfos(crews), [&](const CrewSetInfo& set) {
                    // With sets of types 5 and 7, an int_param1 of 5 counts one and 0 counts both.
                    return target.int_param1 == 0 || set.SetType == target.int_param1;
                })));
    }
};

// Counts ships whose slots 4, 5 and 6 each hold a matching sailor. One unsuitable sailor in these
// slots rejects the ship.
class ClientTaskShipEquipCrewSlot456ShipCount : public ClientShipTask {
    static bool IsInUpperSlot(const CrewItemData& crew) {
        return crew.CrewsInfoRaw()->slot >= 4 && crew.CrewsInfoRaw()->slot <= 6;
    }

    bool CheckCrew(const CrewItemData& crew) const {
        const task_target_raw& target = Target();
        return IsWithin(target.int_param3, target.int_param4, crew.CrewsInfoRaw()->star) &&
               IsWithin(target.int_param5, target.int_param6, LevelOf(crew)) &&
               std::ranges::count(crew.CrewInfo().main_attrs_type(), static_cast<uint32_t>(target.int_param2)) > 0;
    }

    bool CheckShip(const ShipItemData& ship) const {
        if (!HasTag(ship, Target().int_param1)) return false;
        std::set<int> slots;
        for (const Crew& crew : CrewsOf(ship)) {
            if (!IsSailor(crew) || !IsInUpperSlot(*crew)) continue;
            if (!CheckCrew(*crew)) return false;
            slots.insert(crew->CrewsInfoRaw()->slot);
        }
        // Only slots 4 to 6 get into the set, so three distinct values mean that all are filled.
        return slots.size() == 3;
    }

    void CountWithCrew(const ShipItemData& ship, const CrewItemData& crew) override {
        // The new crew is tested first, which spares the scan of all ships when it does not match.
        if (!HasTag(ship, Target().int_param1) || !IsInUpperSlot(crew) || !CheckCrew(crew)) return;
        int count = 0;
        for (const Ship& owned : Service<ShipBagService>().GetAllShip())
            if (count < Target().progress_count && CheckShip(*owned)) ++count;
        ReportMore(count);
    }
};

}  // namespace

// Add overwrites an earlier entry for the same type, so each type belongs to one class. The names
// of type and class do not always match.
GATHERED(ClientTaskKinds& kinds) {
    kinds.Add<ClientTaskShipEquipCrewCount>(ClientTaskTypes::ClientTaskShipEquipCrewCount);
    kinds.Add<ClientTaskShipEquipCrewSlot456ShipCount>(ClientTaskTypes::ClientTaskShipEquipShipCount);
    kinds.Add<ClientTaskShipEquipSetCount>(ClientTaskTypes::ClientTaskShipEquipSetCount);
    kinds.Add<ClientTaskShipAttrCheck>(ClientTaskTypes::ClientTaskShipAttr);
    kinds.Add<ClientTaskEquipSetShipCount>(ClientTaskTypes::ClientTaskEquipSetShipCount);
    kinds.Add<ClientTaskEquipCrewCount>(ClientTaskTypes::ClientTaskEquipCrewCount);
    kinds.Add<ClientTaskEquipAccessoryCount>(ClientTaskTypes::ClientTaskShipEquipAllAccessoriesShipCount);
    kinds.Add<ClientTaskUnlockMasteryShipCount>(ClientTaskTypes::ClientTaskShipUnlockMasteryShipCount);
}
