// Commands for fighting manually. Ships are named like their bars: Ally_1, Enemy_3.
//
//     wait for the turn of Ally_2         until then, the player's other ships use their plain attacks
//     hit Ally_1 for 30                   percent of its hull, without an attacker
//     give Enemy_2 the buff 8             replaces its current buffs
//     expect Ally_1 to have a hull of 2747
#include "battle/battle.h"
#include "battle/rules/damage_info.h"
#include "client/script/command.h"
#include "client/script/waiting.h"
#include "ui/battle/battle_window.h"
#include "ui/framework/ui_window_manager.h"

namespace {

ShipObject& ShipNamed(const std::string& name) {
    for (ShipObject* ship : Need(BattleManager::sInstance, "battle").GamePlayController().AllShipsOnBattleField())
        if (UIShipOnHeadUICollector::NameOf(*ship) == name) return *ship;
    throw std::runtime_error("there is no such ship");
}

bool HasTheTurn(const ShipObject& ship) {
    if (!Need(UIWindowManager::Instance().GetWindow<UIBattleWindow>(), "battle").SkillPanel().IsVisible()) return false;
    ShipObject& actor = *GamePlay().CurrentActingShip();
    if (&actor != &ship) Hub().OnShipClicked(actor.SkillManager().PossibleTargetsForCurrentSkill().at(0));
    return &actor == &ship;
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.Add("wait for the turn of SHIP", [](const Arguments& say) {
        WaitUntil([&ship = ShipNamed(say[0])] { return HasTheTurn(ship); }, "it does not come", 120);
    });
    commands.Add("hit SHIP for PERCENT", [](const Arguments& say) {
        ShipObject& ship = ShipNamed(say[0]);
        DamageInfo blow{.Target = &ship, .IsHit = true};
        blow.SetDamage(static_cast<float>(say.Number(1)) / 100 * ship.GetRealMaxHp());
        ship.TakeHealOrDamage(blow, nullptr);
    });
    commands.Add("expect SHIP to have a hull of POINTS", [](const Arguments& say) {
        const long hull = std::lrint(ShipNamed(say[0]).GetRealMaxHp());
        if (hull != say.Whole(1)) throw std::runtime_error(fmt::format("it is {}", hull));
    });
    commands.Add("give SHIP the buff ID", [](const Arguments& say) {
        ShipObject& ship = ShipNamed(say[0]);
        ship.BuffManager().ClearAllBuff();
        // Try several times, because the ship may resist the buff by chance.
        for (int tries = 0; !ship.BuffManager().AddBuff(&ship, &ship, say.Whole(1), 3);)
            if (++tries == 20) throw std::runtime_error("the ship resists");
    });
}
