#include "battle/battle_test.h"

#include <sstream>

#include "battle/skills/conditions/skill_condition_base.h"
#include "config/attribute_raw.h"
#include "config/test_database.h"
#include "engine/asset_types.h"
#include "engine/assets/assets.h"

class TestFiles : public AssetSource {
public:
    std::optional<std::string> Read(const std::string& path) const override {
        const auto found = texts.find(path);
        return found == texts.end() ? std::nullopt : std::optional(found->second);
    }
    std::map<std::string, std::string> texts;
};

namespace {

constexpr int kIdOfAct = 999'999;

// Only creates the tables that the rules read: creating all would take longer than the test.
const std::string& TablesOfBattle() {
    static const std::string kTables = [] {
        std::string tables;
        for (const auto& file : std::filesystem::directory_iterator("src/config")) {
            const std::string text = file.path().extension() == ".sql" ? TextOfFile(file.path()) : "";
            for (size_t at = text.find("CREATE TABLE "); at != text.npos; at = text.find("CREATE TABLE ", at + 1)) {
                const std::string head = text.substr(at, text.find('(', at) - at);
                const auto words = {" skill_", " buff_",    "attribute",  " ship_", " battle_",
                                    " enemy_", " item_raw", "weather",    " time_", " maze_module",
                                    "_aura",   " mastery",  " raid_rank", " hall_", " crews_"};
                if (std::ranges::any_of(words, [&](const char* word) { return head.find(word) != head.npos; }))
                    tables += text.substr(at, text.find("\n);", at) + 3 - at);
            }
        }
        return tables;
    }();
    return kTables;
}

// The database stores lists in brackets.
std::string StoredValue(const std::string& table, const std::string& column, std::string value) {
    const std::string& tables = TablesOfBattle();
    const size_t at = tables.find(" " + column + " ", tables.find("TABLE " + table + "_raw "));
    const std::string declaration = at == tables.npos ? "" : tables.substr(at, tables.find('\n', at) - at);
    if (declaration.find("_LIST") == declaration.npos) return value;
    std::ranges::replace(value, ';', ',');
    return "[" + value + "]";
}

std::string InsertsOf(const std::string& lines) {
    std::string statements;
    std::istringstream text(lines);
    for (std::string line; std::getline(text, line);) {
        std::istringstream words(line);
        std::string table, columns, values;
        if (!(words >> table)) continue;
        for (std::string word; words >> word;) {
            const char* comma = columns.empty() ? "" : ",";
            const std::string column = word.substr(0, word.find('='));
            columns += fmt::format("{}\"{}\"", comma, column);
            values += fmt::format("{}'{}'", comma, StoredValue(table, column, word.substr(column.size() + 1)));
        }
        statements += fmt::format("insert into {}_raw ({}) values ({});", table, columns, values);
    }
    return statements;
}

void SetPlainConstants() {
    using C = SystemConfig;
    C::MaxTimeToActInBattle = 1000;
    C::ActionValueChangePercent = C::ChaosTriggerRate = C::TrueChaosTriggerRate = C::BattleAntiAirModifier = 1;
    C::MaxBuffCountOnShip = C::MaxDebuffCountOnShip = 10;
    C::MaxHpDecreasePercentLimit = 0.5f;
    C::BattleNpcShipMaxLevel = 100;
    C::RecoverPercentageOnBattleRoundEnd = C::StrongHitDamageIncreasePercent = C::WeakHitDamageDecreasePercent = 0;
    C::AffinityAdvantageDamageIncreasePercent = C::AffinityAdvantageCritRateIncrease =
        C::AffinityAdvantageStrongHitRate = 0;
    C::AffinityDisadvantageDamageDecreasePercent = C::AffinityDisadvantageCritRateDecrease =
        C::AffinityDisadvantageWeakHitRate = 0;
}

}  // namespace

BattleTest::BattleTest() : mFiles(std::make_shared<TestFiles>()) {
    AddAssetTypes();
    Assets::Instance().Open(mFiles);
}

BattleTest::~BattleTest() {
    BattleManager::Release();
    stage = nullptr;
    DestroySingletons();
}

void BattleTest::File(const std::string& path, const std::string& text) {
    mFiles->texts[path] = text;
    Assets::Instance().Forget();
}

void BattleTest::OpenRows() {
    BattleManager::Release();
    Rows(fmt::format(
        "skill_info id={0} skill_target=2 skill_components={0} damage_base=1001 attack_type=1 damage_type=1\n"
        "skill_component id={0}",
        kIdOfAct));
    OpenConfigDatabase(MakeDatabaseFile(TablesOfBattle() + InsertsOf(std::exchange(mRows, ""))));
    attribute_raw::ForceInit();
    battle_npc_raw::ForceInit();
    SetPlainConstants();
    Random::Instance().Seed(1);

    const auto level = std::make_shared<PveBattleLevelRaw>();
    level->id = 1;
    level->BattleModeType = protocol::BattleModeCampaign;
    info = std::make_shared<BattleInfoBase>();
    info->Level = level;
}

void BattleTest::Begin(const std::vector<TestShip>& own, const std::vector<TestShip>& foes) {
    OpenRows();
    BattleManager& battle = BattleManager::Initialize(info, stage);
    battle.InitializePveBattleLevel(static_cast<PveBattleLevelRaw&>(*info->Level));
    GamePlay().Init();
    hints.clear();
    Hub().OnShipSkillEffectHintListener.Append(
        this, [this](ShipObject*, const std::string& key, BattleInfoTextColorType) { hints.push_back(key); });

    ShipGroup& ours = battle.SetShipGroup(true, MakeShips(own, 1), "");
    ShipGroup& theirs = battle.SetShipGroup(false, MakeShips(foes, 101), "");
    for (const Task<>& load : {ours.LoadForInit(), theirs.LoadForInit()})
        while (!load.IsDone()) Step();
    ours.TryDisableSkill();
    theirs.TryDisableSkill();
    ours.SetUpAuraAttribute(theirs);
    theirs.SetUpAuraAttribute(ours);
    Hub().OnBattleRoundInit();
    Hub().OnBattleRoundBegin();
    NextTurn(Own(0));
    GamePlay().CurrentSelectedActionTarget = theirs.GetShipAt(0);
}

FleetData BattleTest::MakeShips(const std::vector<TestShip>& ships, int firstId) {
    FleetData list;
    for (const TestShip& ship : ships) {
        const int slot = static_cast<int>(list.size());
        ship_info_raw& row = mShipRows.emplace_back();
        row.id = ship.id != 0 ? ship.id : firstId + slot;
        std::tie(row.hp, row.attack, row.defense, row.speed) = std::tie(ship.hp, ship.attack, ship.defense, ship.speed);
        std::tie(row.color_type, row.ship_type, row.nation, row.rarity) =
            std::tie(ship.color, ship.shipType, ship.nation, ship.rarity);
        row.accuracy = 1;
        row.crit_dmg = 1.5f;

        BattleShipData& data = *list.emplace_back(std::make_unique<BattleShipData>(row));
        for (const auto& [attr, value] : ship.attributes) data.SetShipBasicAttribute(attr, value);
        for (const int id : ship.skills) {
            Need(skill_info_raw::GetData(id), "skill of a test ship");
            data.SkillDataList.push_back(ShipSkillData::CreateShipSkillData(id, ship.skillLevel, 0));
        }
        if (!ship.enemyClass && ship.summonGroup == 0) continue;
        battle_npc_raw& npc = mNpcRows.emplace_back();
        npc.enemy_type = static_cast<int>(ship.enemyClass.value_or(EnemyClass::Normal));
        npc.summmon_group = ship.summonGroup;
        data.SetPveEnemyShipInfo({&npc, slot});
    }
    return list;
}

BattleSkillData& BattleTest::SkillOf(const ShipObject& ship, int skillId) {
    return Need(FirstOf(ship.SkillManager().BattleSkills(), [=](auto* skill) { return skill->Id() == skillId; }),
                "skill of the ship");
}

std::vector<float> BattleTest::HpOf(const Ships& ships) {
    std::vector<float> values;
    for (const ShipObject* ship : ships) values.push_back(ship->GetCurrentHp());
    return values;
}

SharedResult BattleTest::Use(BattleSkillData& skill, SkillUseRequest request) {
    const auto result = std::make_shared<SharedResult>();
    skill.UseSkill(std::move(request), Unguarded([result](SharedResult done) {
                       EXPECT_FALSE(*result) << "the skill has completed twice";
                       *result = done;
                   }));
    for (int frame = 0; frame < 10'000 && !*result; ++frame) Step();
    Need(result->get(), "end of the skill");
    return *result;
}

SharedResult BattleTest::Use(ShipObject& ship, int skillId, SkillUseRequest request) {
    BattleSkillData* skill =
        FirstOf(ship.SkillManager().BattleSkills(), [=](auto* each) { return each->Id() == skillId; });
    if (!skill) skill = BattleSkillData::CreateBattleSkill(skillId, &ship.SkillManager());
    return Use(Need(skill, "row of the skill"), std::move(request));
}

SharedResult BattleTest::Act(const std::vector<int>& actionIds, ShipObject& host, Ships targets, SharedResult trigger) {
    skill_component_raw::GetData(kIdOfAct)->skill_action = actionIds;
    return Use(host, kIdOfAct, {.targets = std::move(targets), .actionResultForTrigger = std::move(trigger)});
}

bool BattleTest::Ask(int conditionId, ShipObject& host, std::optional<Ships>& targets, const PassiveMoment& moment) {
    const auto& row = Need(skill_condition_raw::GetData(conditionId), "row of the condition");
    const auto condition = SkillConditionBase::CreateSkillCondition(row, nullptr, nullptr, &host);
    return Need(condition.get(), "condition").Ask(targets, moment);
}

DamageInfo BattleTest::Hit(ShipObject& target, float damage, ShipObject* attacker) {
    DamageInfo hit{.Target = &target, .IsHit = true, .IsDirectlyAttacked = true};
    hit.SetDamage(damage);
    target.ResetTotalDirectDamageBySingleAttacker();
    target.OnDirectlyHit(hit, attacker, kIdOfAct);
    Hub().OnShipHpChanged(attacker, hit, true);
    return hit;
}

BattleBuff* BattleTest::Give(ShipObject& ship, int buffId, int duration, int shield) {
    return ship.BuffManager().AddBuff(&ship, &ship, buffId, duration, shield);
}

void BattleTest::NextTurn(ShipObject& acting) {
    GamePlay().UpdateToNextTurn();
    GamePlay().SetCurrentActingShip(&acting);
}

void BattleTest::Step(float seconds) {
    Clock::Instance().StepFrame(seconds);
    Tasks::Instance().StopAllOfDeadObjects();
}

void BattleTest::Pass(float seconds) {
    for (long frames = std::lrint(seconds * 10); frames > 0; --frames) Step();
}
