/*
 * Drives one child object, "Arm", by clips, named states, an animator and tweens, and reads its
 * position after each step. Clips are written as text into the scene's file source, so players can
 * use them as objects and controllers by file name. Most clips hold or slide a single x value,
 * which makes each blend a plain weighted mean. An event log on the parent records what the
 * players raise and can react from inside the event.
 */
#include "base/base64.h"
#include "engine/motion/animator.h"
#include "engine/motion/clip_player.h"
#include "engine/motion/named_state_player.h"
#include "engine/motion/object_tweens.h"
#include "engine/motion/skinned_mesh.h"
#include "engine/render/mesh_files.h"
#include "engine/text_scene.h"

namespace {

// The text is added before the callback runs, so a handler that changes the state finds its event
// already recorded. Tests that need no reaction leave the callback unset.
struct EventLog : Component, ClipEventReceiver {
    void OnClipEvent(const std::string& function, const std::string& parameter) override {
        heard += function + parameter + " ";
        then();
    }
    std::string heard;
    Callback<void()> then;
};

struct Clips : TextScene {
    // Moves the child "Arm" along x.
    std::shared_ptr<AnimationClip> Slide(const std::string& name, float from, float to, const std::string& more = "") {
        // Doubled braces stand for single ones in the result. The three open places take the extra
        // fields, the start and the end, in this order.
        return Load<AnimationClip>(name + ".asset", fmt::format(R"(AnimationClip {{ {}
            channels = [ {{ path = "Arm", between = Linear, keys = [ (0, {}, 0, 0), (1, {}, 0, 0) ] }} ] }})",
                                                                more, from, to));
    }
    float X() const { return arm.LocalPosition().x; }

    // The child names its parent on creation, so the parent has to be declared first.
    SceneObject& ship = SceneObject::Create("Ship");
    SceneObject& arm = SceneObject::Create("Arm", &ship);
    EventLog& log = ship.AddComponent<EventLog>();
};

TEST_F(Clips, KeysAreInterpolatedWithoutOvershoot) {
    auto& player = ship.AddComponent<ClipPlayer>();
    player.clip = Load<AnimationClip>("a.asset", R"(AnimationClip { channels = [
        { keys = [ (0, 0, 0, 0), (1, 10, 0, 0), (2, 10, 0, 0), (3, 0, 0, 0) ] }
        { property = Euler, between = Linear, keys = [ (0, 0, 0, 0), (3, 0, 540, 0) ] }
        { path = "Arm", property = Active, keys = [ (0, 1), (2, 0) ] }
        { path = "Missing", keys = [ (0, 1, 1, 1) ] } ] })");
    player.Sample("", 0.5f);
    // The curve is flat at both keys, so halfway in time is halfway in value. Between the two
    // equal keys it must stay at 10 and not swing above.
    EXPECT_AT(ship.Position(), 5, 0, 0);
    // The turn of 540 degrees in 3 s is interpolated as angles, 180 degrees per second, and not by
    // the shortest way: 90 degrees here and 270 at 1.5 s.
    EXPECT_AT(ship.Forward(), 1, 0, 0);
    player.Sample("a", 1.5f);
    EXPECT_AT(ship.Position(), 10, 0, 0);
    EXPECT_AT(ship.Forward(), -1, 0, 0);
    EXPECT_TRUE(arm.IsActive());
    // A time past the end gives the last pose. The channel for a missing child is skipped without
    // an error.
    player.Sample("", 9);
    EXPECT_FALSE(arm.IsActive());
    EXPECT_FALSE(player.Play("unknown"));
}

TEST_F(Clips, EachEventIsRaisedOncePerLoopEvenInLongFrames) {
    // The events are out of order in the text and the second has no time, which means the start.
    // They must still be raised in the order of time.
    const std::string events = R"(events = [ { time = 1, function = "End" }, { function = "Go", parameter = "!" },
                                             { time = 0.5, function = "Mid" } ])";
    auto& player = ship.AddComponent<ClipPlayer>();
    player.clips = {Slide("Once", 0, 8, events), Slide("Loop", 0, 8, events + "looping = true")};
    player.Play("Once");
    Step(0.25, 8);
    EXPECT_EQ(std::exchange(log.heard, ""), "Go! Mid End ");
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(X(), 8);

    player.Play("Loop");
    EXPECT_EQ(X(), 0);  // the last pose of the previous clip is not drawn
    Clock::Instance().timeScale = 9;
    // The frame covers 0.25 * 9 = 2.25 s, so it holds two whole loops and a quarter of the third,
    // where x = 8 / 4 = 2.
    Step(0.25);
    EXPECT_EQ(log.heard, "Go! Mid End Go! Mid End Go! ");
    EXPECT_EQ(X(), 2);
}

TEST_F(Clips, StatesCrossFadeAndTellTheirEndOnce) {
    auto& player = ship.AddComponent<NamedStatePlayer>();
    NamedState& idle = player.AddState("idle", Slide("Idle", 4, 4, "looping = true"));
    NamedState& attack = player.AddState("attack", Slide("Attack", 20, 20));
    player.Play(idle);
    Step(0.125);
    EXPECT_EQ(X(), 4);

    int ends = 0;
    player.CrossFade(attack, 0.5f);
    attack.onEnd = Guard(&ship, [&] { ends += 100; });
    // This replaces the handler set above, so the 100 is never added. The handler starts the fade
    // back while the player is still reporting the end.
    attack.onEnd = Guard(&ship, [&] { ++ends, player.CrossFade(idle, 0.25f); });
    Step(0.125);
    // A quarter of the fade has passed, so x = 4 + (20 - 4) / 4 = 8.
    EXPECT_EQ(X(), 8);
    Step(0.125, 6);
    EXPECT_EQ(X(), 20);
    EXPECT_EQ(ends, 0);
    Step(0.125, 2);
    // The attack ended at the first of these two steps. The second is halfway through the fade of
    // 0.25 s, between 20 and 4.
    EXPECT_EQ(X(), 12);
    Step(0.125, 20);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(X(), 4);

    idle.SetNormalizedTime(0.75f);
    // The states are destroyed inside the handler of one of them, so the player has to survive
    // that. The reference to the idle state must not be used afterwards.
    idle.onEnd = Guard(&ship, [&] { ++ends, player.DestroyStates(); });
    Step(0.125);
    EXPECT_EQ(ends, 1);
    Step(0.125, 3);
    EXPECT_EQ(ends, 2);
    EXPECT_FALSE(player.HasState("idle"));
}

TEST_F(Clips, PartsThatTheNextStateDoesNotMoveReturnToRest) {
    // This has to come before the first Play, because the place found then is the one to which the
    // arm returns.
    arm.SetLocalPosition({2, 0, 0});
    auto& player = ship.AddComponent<NamedStatePlayer>();
    player.Play(player.AddState("out", Slide("Out", 10, 10)));
    Step(0.25);
    player.CrossFade(player.AddState("none", Load<AnimationClip>("b.asset", "AnimationClip { length = 1 }")), 0.5f);
    Step(0.25);
    // The new clip has no channel for the arm, so the fade leads to its rest place: halfway from
    // 10 to 2 is 6.
    EXPECT_EQ(X(), 6);
    Step(0.25);
    EXPECT_EQ(X(), 2);
    arm.SetLocalPosition({3, 0, 0});  // released by the player
    Step(0.25);
    EXPECT_EQ(X(), 3);
}

TEST_F(Clips, TheAnimatorChangesStatesByTriggersAndBlendsByParameters) {
    // Only the files matter here; the controller below refers to them by name.
    Slide("Idle", 1, 1, "looping = true"), Slide("Hit", 10, 20), Slide("Up", 100, 100);
    auto& animator = ship.AddComponent<Animator>();
    animator.controller = Load<AnimatorController>("c.asset", R"(AnimatorController {
        states = [ { name = "Idle", clip = "Idle.asset" }, { name = "Hit", clip = "Hit.asset", speed = 2 }
                   { name = "Aim", parameter = "Blend", blend = [ { clip = "Idle.asset" }, { at = 1, clip = "Up.asset" } ] }
                   { name = "Choose", onEnter = "Pick" } ]
        transitions = [ { from = "Idle", to = "Hit", trigger = "Ouch" }, { from = "Hit", to = "Idle", seconds = 0.5 } ] })");
    animator.SetTrigger("Ouch");
    Step(0.25);
    // The change to "Hit" takes no time, and at double speed 0.25 s reaches the middle of the
    // clip, from 10 to 20.
    EXPECT_EQ(X(), 15);
    Step(0.25, 2);
    // "Hit" ended after 0.5 s and holds 20, and half of the fade to 1 gives 10.5.
    EXPECT_EQ(X(), 10.5f);
    Step(0.25, 8);
    EXPECT_EQ(animator.CurrentState(), "Idle");  // the trigger was consumed

    // The handler leaves "Choose" while that state is being entered, so "Aim" is what shows
    // afterwards.
    log.then = Guard(&ship, [&] { animator.Play("Aim"); });
    animator.SetFloat("Blend", 0.25f);
    animator.Play("Choose");
    animator.Advance(0);
    EXPECT_EQ(log.heard, "PickChoose ");
    // The weights are 0.75 and 0.25, so x = 0.75 * 1 + 0.25 * 100. Advancing by 0 applies the pose
    // without moving time.
    EXPECT_EQ(X(), 25.75f);
    animator.Rebind();
    // Rebind restores the arm's original place at once; the clip of "Idle" would give 1.
    EXPECT_EQ(X(), 0);
    EXPECT_EQ(animator.CurrentState(), "Idle");
}

// A triangle at x = 1 in the file. Its top vertex is attached to a bone at (1, 1, 0) that an animation rotates about z.
std::string SkinnedGltf(uint8_t topJoint) {
    const float half = std::sqrt(0.5f);
    // The byte offsets in the accessors follow this layout: 9 floats of vertices end at 36, 12
    // weights at 84, two matrices at 212, two times at 220 and two rotations at 252. The 12 joint
    // bytes added below make it 264. A change here has to be repeated there.
    const std::vector<float> numbers = {1, 0, 0, 2, 0, 0, 1, 2, 0,                              // vertices
                                        1, 0, 0, 0, 1, 0, 0, 0, 1,    0,   0, 0,                // weights
                                        1, 0, 0, 0, 0, 1, 0, 0, 0,    0,   1, 0, -1, 0,  0, 1,  // mesh to "Hip"
                                        1, 0, 0, 0, 0, 1, 0, 0, 0,    0,   1, 0, -1, -1, 0, 1,  // mesh to "Arm"
                                        0, 1, 0, 0, 0, 1, 0, 0, half, half};                    // times, rotations
    std::string bytes(reinterpret_cast<const char*>(numbers.data()), numbers.size() * 4);
    // Each vertex has four joint bytes. The first two vertices use joint 0, and only the top one
    // uses the joint passed in.
    bytes += std::string(8, 0) + static_cast<char>(topJoint) + std::string(3, 0);
    return R"({"asset":{"version":"2.0"},"scenes":[{"nodes":[0,1]}],
        "nodes":[{"mesh":0,"skin":0},{"name":"Hip","translation":[1,0,0],"children":[2]},{"name":"Arm","translation":[0,1,0]}],
        "skins":[{"joints":[1,2],"inverseBindMatrices":2}],
        "meshes":[{"primitives":[{"attributes":{"POSITION":0,"WEIGHTS_0":1,"JOINTS_0":5}}]}],
        "animations":[{"name":"Wave","samplers":[{"input":3,"output":4}],"channels":[{"sampler":0,"target":{"node":2,"path":"rotation"}}]}],
        "bufferViews":[{"buffer":0,"byteLength":264}],
        "accessors":[{"bufferView":0,"componentType":5126,"count":3,"type":"VEC3"},
                     {"bufferView":0,"byteOffset":36,"componentType":5126,"count":3,"type":"VEC4"},
                     {"bufferView":0,"byteOffset":84,"componentType":5126,"count":2,"type":"MAT4"},
                     {"bufferView":0,"byteOffset":212,"componentType":5126,"count":2,"type":"SCALAR"},
                     {"bufferView":0,"byteOffset":220,"componentType":5126,"count":2,"type":"VEC4"},
                     {"bufferView":0,"byteOffset":252,"componentType":5121,"count":3,"type":"VEC4"}],
        "buffers":[{"byteLength":264,"uri":"data:application/octet-stream;base64,)" +
           ToBase64(bytes) + "\"}]}";
}

TEST_F(Clips, ASkinnedMeshFollowsTheAnimationOfItsFile) {
    source->files["a.gltf"] = SkinnedGltf(1);
    source->files["Wave.asset"] = R"(AnimationClip { model = "a.gltf", take = "Wave" })";
    SceneObject& man = Make(R"(object "Man" { position = (0, 0, 7), ClipPlayer { clip = "Wave.asset" }
                                              object "Skin" { SkinnedMeshRenderer { mesh = "a.gltf" } } })");
    const Renderer& skin = *man.GetComponentInChildren<Renderer>(Inactive::Skip);
    // Reading mirrors x, so 1 to 2 in the file becomes -2 to -1, moved by the object's z of 7.
    EXPECT_AT(skin.WorldBounds().least, -2, 0, 7);
    EXPECT_AT(skin.WorldBounds().most, -1, 2, 7);
    EXPECT_AT(man.FindChild("Hip/Arm")->Position(), -1, 1, 7);
    Step(0.25, 4);
    EXPECT_AT(skin.WorldBounds().least, -2, 0, 7);
    // After 1 s the bone has turned by 90 degrees, which takes the top vertex from (1, 2) to (0,
    // 1) in the file's space.
    EXPECT_AT(skin.WorldBounds().most, 0, 1, 7);
    // The skin has only joints 0 and 1, so a vertex that names joint 2 must be refused.
    EXPECT_THROW(ReadGltf(SkinnedGltf(2), "b.gltf"), std::runtime_error);
}

TEST_F(Clips, TweensStartFromWhereTheObjectIsAfterTheirDelay) {
    ship.SetPosition({0, 0, 100});
    TweenPosition(arm, {8, 0, 0}, 1).SetEase(Ease::Linear).SetDelay(0.5f);
    TweenLocalRotation(arm, FromEuler({0, 270, 0}), 1.5f).SetEase(Ease::Linear);
    Step(0.25);
    arm.SetPosition({4, 0, 0});
    Step(0.25, 2);
    // The move began at 0.5 s, from the 4 set during the delay, and has done a quarter of the way
    // to 8. The rotation takes the short way, -90 degrees, and half of that is 315.
    EXPECT_AT(arm.Position(), 5, 0, 0);
    EXPECT_NEAR(arm.EulerAngles().y, 315, 0.01f);
    Tweens::Instance().KillAllOf(&arm);

    TweenShake(arm, {.strength = {2, 1, 0}}, 1);
    Vector3 widest(0);
    // The 51 steps last 1.02 s, just past the end of the shake, so the arm must be back where it
    // started.
    for (int i = 0; i < 51; ++i) {
        Step(0.02);
        widest = glm::max(widest, glm::abs(arm.Position() - Vector3(5, 0, 0)));
    }
    EXPECT_TRUE(widest.x > 0.3f && widest.x <= 2 && widest.y <= 1 && widest.z < 0.001f) << Written(widest);
    EXPECT_AT(arm.Position(), 5, 0, 0);

    TweenLocalPosition(arm, {1, 1, 1}, 1);
    arm.DestroyNow();
    // The tween is still running, and these steps must not touch the destroyed object.
    Step(0.25, 2);
}

}  // namespace
