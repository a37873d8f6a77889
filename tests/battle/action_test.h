// One action of the first own ship, as the second step of a skill: the test says what the use has done before.
#pragma once

#include "battle/battle_test.h"

class ActionTest : public BattleTest {
protected:
    using Texts = std::vector<std::string>;
    using Numbers = std::vector<float>;
    using Preparation = std::function<void()>;

    static constexpr int kRed = static_cast<int>(ShipColorType::ShipColorRed);
    static constexpr int kBlue = static_cast<int>(ShipColorType::ShipColorBlue);

    // Begins a battle. The action has the id 1 and these columns; its skill has a cooldown of 4.
    void BeginWith(const std::string& action, const std::vector<TestShip>& own, const std::vector<TestShip>& foes);

    std::shared_ptr<SkillUse> use;
    SkillActionResult& LastResult() const { return use->components.front().ComponentActionResults; }
    void HitWeakly(ShipObject& blueShip);  // by a red host, which is then weak itself

    // The next six rolls lie between 0.1 and 0.9: a debuff lands, unless its target has a high resistance.
    void Start(Ships targets);
    bool IsRunning() const { return mActions.IsRunning(); }
    const SkillActionResult& Run(Ships targets);  // to its end
    Ships Foes() const { return Foe(0).OwnSide(); }

    // For each ship, the own ones first.
    static Texts BuffsOfAll();  // "id:turns id:turns"
    static Numbers BarsOfAll();

    std::string Hints() const;  // "0+BUFF_STEAL 3-BUFF_REMOVE": the ship in that order, good or bad news, the key
    Texts failures;             // "3 debuff blocked"

private:
    Batch mActions;
    Texts mHints;
};
