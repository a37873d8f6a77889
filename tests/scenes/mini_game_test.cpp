/*
 * Plays a small shooting game in steps of 0.02 seconds and checks what bullets hit, where they
 * bounce and when a game ends. Bullets come from the marine, who has two, or straight from the
 * manager through Fire; the manager lists those in flight in ButtleActive and takes them back into
 * ButtlePool. A listener appends the end of a game to results, so a report that comes twice is
 * seen. The last test needs none of this and checks a puzzle with ships in a grid.
 */
#include "engine/asset_types.h"
#include "engine/box_collider.h"
#include "engine/fingers.h"
#include "engine/physics/rigid_body.h"
#include "engine/random.h"
#include "engine/render/strips.h"
#include "engine/screen.h"
#include "engine/text_scene.h"
#include "engine/ui/graph.h"
#include "engine/ui/stage.h"
#include "scenes/mini_game/bullte_controller.h"
#include "scenes/mini_game/organ_controller.h"
#include "scenes/mini_game/sail_grid.h"
#include "scenes/mini_game/sail_ship_controller.h"
#include "scenes/mini_game/shooter_controller.h"
#include "scenes/mini_game/shooter_game_manager.h"
#include "scenes/mini_game/target_controller.h"

namespace {

// A level without visible models.
struct MiniGameTest : TextScene {
    MiniGameTest() {
        AddAssetTypes();
        Make(R"(object "Game" { PhysicsSpace { } ShooterGameManager { SelfHarm = true, ButtleBase = @Bullet }
            object "Bullet" { active = false, BullteController { } } })");
        // The marine stands 20 below the origin, out of the way of the shots fired around it.
        marine = &Make(R"(object "Marine" { position = (0, -20, 0), tag = "Player", layer = 29
            ShooterController { BulletCount = 2, BullteSpeed = 10, BullteLive = 2, LocalCenter = @, muzzle = @ } BoxCollider { } })");
        MiniGamePlayManager::Instance().OnGameOverListener =
            Guard(marine, [this](bool isVictory) { results += isVictory ? "won " : "lost "; });
    }

    TargetController& AddEnemy(const std::string& at) {
        return *Make(fmt::format(R"(object "Enemy" {{ position = {}, tag = "MiniGame_Enemy", layer = 29
            TargetController {{ }} BoxCollider {{ }} }})",
                                 at))
                    .GetComponent<TargetController>();
    }

    // SpwanBullte wants a point to aim at, not a direction, hence from + way. The new bullet is
    // the last in ButtleActive.
    BullteController& Fire(const Vector3& from, const Vector3& way) {
        game().SpwanBullte(from, from + way);
        return *game().ButtleActive.back();
    }

    static ShooterGameManager& game() { return *ShooterGameManager::Instance(); }

    SceneObject* marine;
    std::string results;
};

TEST_F(MiniGameTest, BulletsBounceAndKillEachEnemyOnce) {
    TargetController &first = AddEnemy("(10, 8, 0)"), &second = AddEnemy("(-9, 0, 3)");
    Make(
        R"(object "Wall" { position = (5.5, 4, 0), tag = "MiniGame_Wall", layer = 27, BoxCollider { size = (1, 20, 2) } })");
    Step(0.02, 3);
    EXPECT_EQ(game().EnemyLifeCount, 2);
    // Made at z = 3, but the game is flat: the enemy is pulled to z = 0, where the bullets fly.
    EXPECT_AT(second.Owner().Position(), -9, 0, 0);

    // The near side of the wall is at 5.5 - 0.5 = 5, so the diagonal shot meets it at (5, 5) and
    // only x turns round. The loop ends with the step in which that happens.
    BullteController& bullet = Fire({0, 0, 0}, {1, 1, 0});
    for (int i = 0; i < 50 && bullet.CurrentDir.x > 0; ++i) Step(0.02);
    EXPECT_AT(bullet.Owner().Position(), 5, 5, 0) << "at the wall, to the point";
    EXPECT_AT(bullet.CurrentDir, -0.7071f, 0.7071f, 0);
    Step(0.02, 120);
    EXPECT_EQ(game().ButtlePool.size(), size_t{ShooterGameManager::PoolCount}) << "its time was over";

    Fire({-5, 0, 0}, {-1, 0, 0});
    Step(0.02, 30);
    EXPECT_TRUE(second.death);
    second.Die(kRight, {});
    EXPECT_EQ(game().EnemyLifeCount, 1) << "two objects may hit an enemy at once";
    first.Die(kRight, {});
    Step(0.02, 2);
    EXPECT_EQ(results, "won ");

    MiniGamePlayManager::Instance().ResetGame();
    EXPECT_FALSE(first.death);
    EXPECT_EQ(game().EnemyLifeCount, 2);
    EXPECT_EQ(game().gameState, ShooterGameState::Playing);
}

TEST_F(MiniGameTest, TheLastBulletOfAnOldGameDoesNotLoseTheNewOne) {
    // Far from all shots, so the game can't be won while the test waits.
    AddEnemy("(50, 0, 0)");
    Step(0.02, 3);
    auto& shooter = *marine->GetComponent<ShooterController>();
    EXPECT_TRUE(shooter.GetBullet());
    EXPECT_TRUE(shooter.GetBullet());
    EXPECT_FALSE(shooter.GetBullet());
    // After 1 second both bullets, which live 2, are still flying when the game is reset. The 3
    // seconds afterwards outlast them; if their end counted, the new game would be lost without a
    // shot.
    Step(0.02, 50);
    MiniGamePlayManager::Instance().ResetGame();
    Step(0.02, 150);
    EXPECT_EQ(results, "") << "the new game has its own bullets";
    EXPECT_TRUE(shooter.GetBullet());
    EXPECT_TRUE(shooter.GetBullet());
    Step(0.02, 110);
    EXPECT_EQ(results, "lost ");
    Step(0.02, 2);
    // The game is already lost here; the death of the marine must not report that a second time.
    Fire(marine->Position() + Vector3(3, 0, 0), -kRight);
    Step(0.02, 30);
    EXPECT_TRUE(shooter.death) << "a shooter can be killed by its own bullets";
    EXPECT_EQ(results, "lost ");
}

TEST_F(MiniGameTest, AFingerThatIsLiftedOverAButtonFiresNothing) {
    AddEnemy("(50, 0, 0)");
    Screen::Instance().width = 960, Screen::Instance().height = 540;
    ui::Stage::Instance().SetScreenSize(960, 540);
    auto* button = ui::Make<ui::Graph>();
    button->SetSize({200, 200});
    ui::Stage::Instance().Root().AddChild(button);
    Step(0.02, 3);
    Fingers& fingers = Fingers::Instance();
    // Fingers count y from the bottom, the button from the top: (10, 530) is 540 - 530 = 10 below
    // the upper edge and so on the 200 by 200 button. (500, 300) is beside it and fires, leaving 1
    // of 2.
    for (const auto& [end, left] : {std::pair{Vector2(10, 530), 2}, {Vector2(500, 300), 1}}) {
        fingers.Down(1, {500, 100});
        fingers.Move(1, end);
        Step(0.02);
        fingers.Up(1, end);
        Step(0.02);
        EXPECT_EQ(marine->GetComponent<ShooterController>()->CurrentBulletCount, left);
    }
}

TEST_F(MiniGameTest, AFallingEnemyIsResetForEveryGame) {
    auto& enemy =
        *Make(R"(object "Enemy" { position = (20, 5, 0) TargetController { } RigidBody { } BoxCollider { } })")
             .GetComponent<TargetController>();
    // In 0.2 seconds a body falls about 0.2. The second round shows that neither Die nor the reset
    // keeps the enemy from falling again.
    for (int game = 0; game < 2; ++game) {
        Step(0.02, 10);
        EXPECT_LT(enemy.Owner().Position().y, 4.9f);
        enemy.Die(kRight, {});
        MiniGamePlayManager::Instance().ResetGame();
        EXPECT_AT(enemy.Owner().Position(), 20, 5, 0);
    }
}

TEST_F(MiniGameTest, ATrapDecidesWhetherABulletBouncesStopsOrFliesOn) {
    AddEnemy("(50, 0, 0)");
    // Whatever happens to the bullet, the hit also switches off the lamp, and Reset has to bring
    // it back.
    for (const auto& [name, flies, back] :
         {std::tuple{"Rebound", true, true}, {"Disappear", false, false}, {"Explode", true, false}}) {
        SceneObject& trap = Make(fmt::format(R"(object "Trap" {{ position = (3, 0, 0), tag = "Organ", layer = 27
            OrganController {{ bullteCallBack = {}, organDatas = [ {{ organType = ActiveFalse, TriggerTarget = @Lamp }}
                                                                  {{ organType = ColliderDisable, TriggerTarget = @ }} ] }}
            BoxCollider {{ }} object "Lamp" {{ }} }})",
                                             name));
        Step(0.02, 3);
        const BullteController& bullet = Fire({0, 0, 0}, kRight);
        Step(0.02, 20);
        EXPECT_FALSE(trap.FindChild("Lamp")->IsActive()) << name;
        EXPECT_EQ(bullet.flying, flies) << name;
        EXPECT_EQ(bullet.CurrentDir.x < 0, back) << name;
        trap.GetComponent<OrganController>()->Reset();
        EXPECT_TRUE(trap.FindChild("Lamp")->IsActive()) << name;
        trap.DestroyNow();
        // Three seconds, so the last bullet is gone before the next trap is made.
        Step(0.02, 150);
    }
    Make(R"(object "Crate" { position = (3, 0, 0), tag = "Organ", layer = 28, BoxCollider { } })");
    const BullteController& bullet = Fire({0, 0, 0}, kRight);
    Step(0.02, 20);
    EXPECT_LT(bullet.CurrentDir.x, 0) << "what traps only move is hard";
}

TEST_F(MiniGameTest, FallingCratesKillEnemiesAndTriggerTraps) {
    // Both conditions count: a crate needs the Organ tag and layer 28. The other two cases change
    // one of them each, and the crate falls without effect.
    for (const auto& [tag, layer, kills, triggers] :
         {std::tuple{"Organ", 28, true, true}, {"Organ", 27, false, false}, {"MiniGame_Wall", 28, false, false}}) {
        TargetController& enemy = AddEnemy("(20, 0, 0)");
        SceneObject& trap = Make(R"(object "Trap" { position = (30, 0, 0), tag = "Organ", layer = 27
            OrganController { organDatas = [ { organType = ActiveFalse, TriggerTarget = @Lamp } ] } BoxCollider { } object "Lamp" { } })");
        std::vector<SceneObject*> crates;
        for (const char* x : {"20", "30"})
            crates.push_back(&Make(fmt::format(R"(object "Crate" {{ position = ({}, 2, 0), tag = "{}", layer = {}
                RigidBody {{ isFlat = true }} BoxCollider {{ }} }})",
                                               x, tag, layer)));
        Step(0.02, 60);
        EXPECT_EQ(enemy.death, kills) << tag << layer;
        EXPECT_EQ(!trap.FindChild("Lamp")->IsActive(), triggers) << tag << layer;
        for (SceneObject* crate : crates) crate->DestroyNow();
        trap.DestroyNow();
        enemy.Owner().DestroyNow();
    }
}

TEST(MiniGameSailGridTest, ShipsInARowNeverFaceEachOther) {
    SceneObject& ship = SceneObject::Create("Ship");
    ship.AddComponent<SailShipController>();
    auto& grid = SceneObject::Create("Grid").AddComponent<SailGrid>();
    grid.shipBase = &ship;
    grid.RowNum = 12;
    grid.ColumnNum = 8;
    grid.ShipNum = 10;
    // A fixed seed, so that a failure in one of the 50 levels can be repeated.
    Random::Instance().Seed(1);
    for (int level = 0; level < 50; ++level) {
        grid.Refresh();
        grid.ReSpwan(true);
        std::vector<std::pair<Vector3, Vector3>> places;
        for (const auto& each : grid.ships) places.emplace_back(each->Position(), each->Forward());
        for (int y = 1; y < grid.ColumnNum - 2; ++y) {
            const SceneObject* last = nullptr;
            for (const SceneObject* each : grid.GetSameRowShip(y)) {
                // Ships that lie across the row are skipped without becoming last, so two ships
                // with such a one between them are still compared.
                if (std::abs(each->Forward().x) < 0.5f) continue;
                EXPECT_FALSE(last && each->Forward().x > 0 && last->Forward().x < 0) << level;
                last = each;
            }
        }
        // With false the same level is laid out again: each ship must return to its place and
        // direction, in the same order.
        grid.ReSpwan(false);
        for (size_t i = 0; i < places.size(); ++i) {
            EXPECT_AT(grid.ships[i]->Position(), places[i].first);
            EXPECT_AT(grid.ships[i]->Forward(), places[i].second);
        }
    }
    EXPECT_FALSE(grid.CheckVictory());
    DestroySingletons();
}

}  // namespace
