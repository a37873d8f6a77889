// Runs a whole battle automatically, from loading to the result.
#pragma once

#include "battle/battle_test.h"
#include "battle/rules/battle_state_controller.h"

// Ships of type 1 belong to the player, with 1000 hit points and speed 100. Type 2 has 500 and 50. Shots deal 250.
class BattleFlowTest : public BattleTest {
protected:
    void Prepare(const std::string& rows, int ownShips = 1) {
        Rows(
            "ship_info id=1 hp=1000 speed=100 rank=1 skill1=1 skill2=3\n ship_info id=2 hp=500 speed=50 rank=1 "
            "skill1=2\n"
            "skill_info id=1 skill_target=2 skill_components=1\n skill_component id=1 skill_action=1\n"
            "skill_action id=1 type=78 int_param1=250 action_time=0.2\n"
            "skill_info id=2 skill_target=2 skill_components=2\n"
            "skill_component id=2 skill_target=16 random_target_num=1 skill_action=1\n"
            "skill_info id=3 skill_target=3 skill_components=1 CD_turns=2 skill_tags=7");
        Rows("attribute id=1000 attr_name=hp\n attribute id=1003 attr_name=speed");
        Rows(rows);
        OpenRows();
        for (int i = 0; i < ownShips; ++i) info->PlayerShips.push_back(Ship(1));
    }
    static std::shared_ptr<ShipItemData> Ship(int kind) {
        return std::make_shared<ShipItemData>(0, ShipDevelopment(), ship_info_raw::GetData(kind), nullptr, false, true);
    }
    static std::string Npc(int id, int wave, const char* columns = "") {
        return fmt::format(
            "battle_npc id={0} battle_level_id=1 battle_mode=7 round_index={1} ship=2 ship_lv=1 ship_rank=1 "
            "formation_slot={0} {2}\n",
            id, wave, columns);
    }

    void Start(bool isAuto = true) {
        BattleManager::Initialize(info, stage).PostInitialize();
        if (isAuto) GamePlay().ToggleAutoPlay();
        Hub().OnShipHpChangedListener.Append(this, [this](ShipObject*, const DamageInfo& hit, const Vector3&, bool) {
            story += fmt::format("{}{}{} ", hit.Target->IsPlayerSide() ? "own" : "foe",
                                 hit.Target->SlotIndexOnBattleField, hit.IsHeal ? "+" : "");
        });
    }
    void Frames(int count) {
        for (; count > 0 && !info->BattleResult->IsBattleEnd; --count) {
            Step(0.25f);
            Battle().Update();
        }
    }
    const BattleResultBase& Finish() {
        Frames(5000);
        EXPECT_TRUE(info->BattleResult->IsBattleEnd);
        return *info->BattleResult;
    }

    std::string story;
};
