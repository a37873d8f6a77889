// Runs one action of the first own ship as the second step of a skill. The test sets the results of the first step.
#pragma once

#include "battle/battle_test.h"

class ActionTest : public BattleTest {
protected:
    using Texts = std::vector<std::string>;
    using Numbers = std::vector<float>;
    using Preparation = std::function<void()>;

    static constexpr int kRed = static_cast<int>(ShipColorType::ShipColorRed);
    static constexpr int kBlue = static_cast<int>(ShipColorType::ShipColorBlue);

    // Starts a battle. The action has id 1 and these columns; its skill has a cooldown of 4.
    void BeginWith(const std::string& action, const std::vector<TestShip>& own, const std::vector<TestShip>& foes);

    std::shared_ptr<SkillUse> use;
    SkillActionResult& LastResult() const { return use->components.front().ComponentActionResults; }
    void HitWeakly(ShipObject& blueShip);  // by a red host, which is weak itself afterwards

    // The next six rolls are between 0.1 and 0.9: debuffs land, unless the target has a high resistance.
    void Start(Ships targets);
    bool IsRunning() const { return mActions.IsRunning(); }
    const SkillActionResult& Run(Ships targets);  // until it ends
    Ships Foes() const { return Foe(0).OwnSide(); }

    // For each ship, starting with the own ones.
    static Texts BuffsOfAll();  // "id:turns id:turns"
    static Numbers BarsOfAll();

    std::string Hints() const;  // "0+BUFF_STEAL 3-BUFF_REMOVE": index of the ship, good or bad, key
    Texts failures;             // "3 debuff blocked"

private:
    Batch mActions;
    Texts mHints;
};
