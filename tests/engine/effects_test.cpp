/*
 * Runs particle systems, trails, lines and object pools for a few frames and checks particle
 * counts, the vertices of the drawn meshes and the reuse of pooled objects. Objects are made from
 * texts, the clock is advanced with Step, and then DrawnMesh or WorldBounds is read. The camera of
 * the fixture matters to the results, because strips turn towards it and particles are sorted by
 * their distance from it.
 */
#include "engine/render/particle_system.h"
#include "engine/render/strips.h"
#include "engine/scene/spawn_pool.h"
#include "engine/text_scene.h"

namespace {

struct Effects : TextScene {
    // With rate 0 and no speed, particles come only from bursts or Emit and stay where they were
    // emitted. The fields of the test are appended to these.
    ParticleSystem& Particles(const std::string& fields) {
        return *Make("object \"P\" { ParticleSystem { rate = 0, shape = Point, startSpeed = 0, startAngle = 0, " +
                     fields + "} }")
                    .GetComponent<ParticleSystem>();
    }
    SceneObject& eye = Make(R"(object "Eye" { position = (0, 0, -50), tag = "MainCamera", Camera { } })");
};

TEST_F(Effects, ABurstAtTheStartComesInEveryCycle) {
    for (const double frame : {0.25, 0.07, 0.33}) {
        // Cycles start at 0.1, 0.35 and so on up to 1.85 seconds, and the ninth would start at
        // 2.1. The runs last 2, 1.96 and 1.98 seconds, so 8 bursts of 3 (3.7 cut down) give 24. A
        // frame of 0.33 is longer than a cycle and must not lose one.
        auto& system = Particles("duration = 0.25, startLifetime = 99, startDelay = 0.1, bursts = [ { count = 3.7 } ]");
        const int frames = static_cast<int>(2 / frame);  // 8 cycles have started by then
        Step(frame, frames);
        EXPECT_EQ(system.Count(), 24u) << frame;
    }
}

TEST_F(Effects, ParticlesLieFlatSpinFlipAndFade) {
    auto& system = Particles(R"(facing = Flat, spin = 180, columns = 2, rows = 2, startSize = [ (0, 2), (1, 9) ]
                                colorsOverLife = [ (0, 1, 1, 1, 1), (0.25, 1, 0, 0, 1), (1, 1, 0, 0, 0) ])");
    system.Emit(1);
    // After 0.625 seconds the spin is 180 * 0.625 = 112.5 degrees. Size 2, the value at the start
    // of the curve, puts the corner 1 from the centre. The third of the four tiles is shown, and
    // alpha is halfway between the keys at 0.25 and 1.
    Step(0.0125, 50);
    const MeshVertex& corner = system.DrawnMesh()->vertices.at(0);
    EXPECT_AT(corner.position, FromEuler({0, -112.5f, 0}) * Vector3(-1, 0, 1));
    EXPECT_EQ(corner.uv, Vector2(0, 0.5f));
    EXPECT_EQ(corner.color.g, 0);
    EXPECT_NEAR(corner.color.a, 127.5f, 1);
}

TEST_F(Effects, ParticlesAreDrawnFromBackToFront) {
    auto& system = Particles("");
    for (const float z : {3, -7, 20, 4}) system.Emit(1, {.position = Vector3(0, 0, z)});
    Step(0.1);
    const Mesh& mesh = *system.DrawnMesh();
    std::vector<float> depths;
    // Six indices make one particle, so the first index of each group tells its depth.
    for (size_t i = 0; i < mesh.indices.size(); i += 6) depths.push_back(mesh.vertices[mesh.indices[i]].position.z);
    EXPECT_EQ(depths, (std::vector<float>{20, 4, 3, -7}));
}

TEST_F(Effects, ATrailLastsForItsTimeAndStartsAnewWhenReused) {
    auto& pool = SceneObject::Create("Pools").AddComponent<SpawnPool>();
    const auto prefab =
        Load<Prefab>("s.prefab", R"(object "Shell" { TrailRenderer { time = 0.625, widthMultiplier = 2 } })");
    // The second round reuses the shell 30 units higher. A point left from the first round would
    // pull the lower bound far below y - 1 and fail the check after each step.
    for (const float y : {0, 30}) {
        SceneObject& shell = pool.Spawn(*prefab->root, {0, y, 0}, kNoRotation);
        eye.SetPosition({0, y, -50});
        const auto& trail = *shell.GetComponent<TrailRenderer>();
        for (int x = 0; x <= 10; x += 2) {
            shell.SetPosition({x, y, 0});
            Step(0.25);
            EXPECT_GT(trail.WorldBounds().least.y, y - 1.01f);
        }
        // The shell moves 2 units in 0.25 seconds, so 0.625 seconds are worth 5 units: the tail is
        // cut at x = 5, between the points at 4 and 6.
        EXPECT_AT(trail.WorldBounds().least, 5, y - 1, 0);
        EXPECT_AT(trail.WorldBounds().most, 10, y + 1, 0);
        // Standing still for 0.75 seconds outlasts the trail. The first round skips this, so that
        // the shell goes back to the pool with a trail still on it.
        if (y > 0) Step(0.25, 3);
        EXPECT_EQ(trail.DrawnMesh()->indices.empty(), y > 0);
        pool.Despawn(shell);
    }
}

TEST_F(Effects, ALineFacesTheCameraAndMayBeClosed) {
    auto& line = *Make(R"(object "L" { position = (0, 5, 0), LineRenderer { worldSpace = false, widthMultiplier = 0.01
                          points = [ (0, 0, 0), (4, 0, 0), (4, 0, 0), (4, 3, 0) ] } })")
                      .GetComponent<LineRenderer>();
    for (const bool closed : {false, true}) {
        line.closed = closed;
        Step(0.1);
        const Mesh& mesh = *line.DrawnMesh();
        // The repeated point adds no segment: two segments of 6 indices when open, three when
        // closed.
        ASSERT_EQ(mesh.indices.size(), closed ? 18u : 12u);
        EXPECT_NEAR(mesh.bounds.most.y, 8, 0.01f);
        const auto corner = [&](size_t i) { return mesh.vertices[mesh.indices[i]].position; };
        for (size_t i = 0; i < mesh.indices.size(); i += 3)
            EXPECT_LT(glm::cross(corner(i + 1) - corner(i), corner(i + 2) - corner(i)).z, 0) << i;
    }
}

// Logs the x position at the moment of enabling, which shows whether the pool places an object
// before it switches it on.
struct HookLog : Component {
    void Awake() override { calls += "awake "; }
    void OnEnable() override { calls += fmt::format("on{} ", Owner().Position().x); }
    std::string calls;
};

TEST_F(Effects, PooledObjectsAreReusedAtTheirNewPlace) {
    TextTypes::Instance().AddComponent<HookLog>("HookLog");
    source->files["s.prefab"] = R"(object "Shot" { HookLog { } })";
    auto& pool = *Make(R"(object "Pools" { SpawnPool { contents = [ { prefab = "s.prefab", count = 1 } ] } })")
                      .GetComponent<SpawnPool>();
    SceneObject& original = *pool.FindTemplate("Shot");
    SceneObject& ship = Make(R"(object "Ship" { position = (100, 0, 0), scale = (2, 2, 2) })");
    SceneObject& shot = pool.Spawn(original, {1, 0, 0}, kNoRotation, &ship);
    pool.DespawnAfter(0.5f, shot);
    pool.Despawn(shot);
    // The second call must have no effect. If the shot were in the pool twice, the later Spawn for
    // "other" would return it while it is in use.
    pool.Despawn(shot);
    EXPECT_EQ(&pool.Spawn(original, {2, 0, 0}, kNoRotation), &shot);
    EXPECT_EQ(shot.GetComponent<HookLog>()->calls, "awake on1 on2 ");
    // The scale of the ship, its former parent, must not stick to the shot.
    EXPECT_AT(shot.LossyScale(), 1, 1, 1);
    Step(0.25, 3);
    EXPECT_TRUE(pool.IsSpawned(shot));  // the timer of its last use was cancelled

    const Ref<SceneObject> other = &pool.Spawn(original, {}, kNoRotation, &ship);
    EXPECT_NE(other, &shot);
    pool.Despawn(shot);
    // A pooled object may be destroyed from outside; the next Spawn has to pass over it.
    shot.DestroyNow();
    Step(0.1);
    EXPECT_TRUE(pool.Spawn(original, {}, kNoRotation).IsActive());
    // Destroying the pool also ends "other", although that was spawned under the ship.
    pool.Owner().Destroy();
    Step(0.1, 2);
    EXPECT_FALSE(other);
}

}  // namespace
