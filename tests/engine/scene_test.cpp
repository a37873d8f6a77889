/*
 * Checks that scene objects, prefabs and scenes follow the hook order, lifetime and reference
 * rules that game code relies on. The tests write small text files into an in-memory source, load
 * or build objects from them, and advance time by calling Frame(). The Gun component appends the
 * name of each hook to one global string, so a test can compare the whole sequence of calls. The
 * fixture clears that string and registers the component types before each test, and destroys the
 * singletons after it, so the tests do not depend on their order.
 */
#include <gtest/gtest.h>

#include "base/clock.h"
#include "base/log_watch.h"
#include "base/task.h"
#include "engine/asset_types.h"
#include "engine/scene/mono_singleton.h"
#include "engine/scene/object_tools.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scene_loop.h"
#include "engine/scene/scenes.h"
#include "engine/text_source.h"

namespace {

std::string calls;

// The value names are also the words used in files: "side = LeftSide" is read into Side::LeftSide,
// while a word that is not listed is reported as an unknown name.
ENUM(Side, BothSide, LeftSide)

struct Shell {
    float speed = 1;
    std::vector<Vector3> points;
    FIELDS(speed, points)
};

// The field types cover the kinds of values that a prefab file must fill in: an enum, a reference
// to an object, a list of references to components and a nested struct. A file can set only what
// FIELDS names, so "speed" is unknown here, although Shell has it.
struct Gun : Component {
    Side side = Side::BothSide;
    Ref<SceneObject> muzzle;
    std::vector<Ref<Gun>> others;
    Shell shell;
    FIELDS(side, muzzle, others, shell)

    void Awake() override { calls += "awake "; }
    void OnEnable() override { calls += "enable "; }
    void Start() override { calls += "start "; }
    void Update() override { calls += "update "; }
    void OnDisable() override { calls += "disable "; }
    void OnDestroy() override { calls += "destroy "; }
};

struct Only : MonoSingleton<Only> {};

class SceneTest : public testing::Test {
protected:
    // The types are registered again for each test, because the destructor destroys the singletons
    // that hold them. They must be known before a file that names them is loaded.
    SceneTest() {
        calls.clear();
        AddAssetTypes();
        TextTypes::Instance().AddComponent<Gun>("Gun");
        TextTypes::Instance().AddComponent<Only>("Only");
        Assets::Instance().Open(source);
    }
    ~SceneTest() override { DestroySingletons(); }

    // Runs one frame. FreeDestroyed() comes last, so an object that was given to Destroy() still
    // exists during both updates, and references to it become empty only at the end.
    static void Frame() {
        SceneLoop::Instance().Update();
        SceneLoop::Instance().LateUpdate();
        SceneLoop::Instance().FreeDestroyed();
    }

    std::shared_ptr<TextSource> source = std::make_shared<TextSource>();
};

TEST_F(SceneTest, APrefabIsCopiedWithItsInnerReferences) {
    source->files["Gun.prefab"] = R"(
        object "Turret" {                     # the root
            position = (1, 2, 3), euler = (0, 90, 0)
            Gun { side = LeftSide, muzzle = @Barrel/Exit, others = [ @Barrel ], shell = { speed = 2.5, points = [ (1, 0, 0) ] } }
            object "Barrel" { active = false, Gun { muzzle = @ } object "Exit" { position = (0, 0, 2) } }
        })";
    // Twin starts from the other prefab and states only the differences. Its "Barrel" must change
    // the inherited child of that name instead of adding a second one, and the speed of 2.5, which
    // it does not mention, must remain.
    source->files["Twin.prefab"] =
        R"(object "Twin" { from = "Gun.prefab" Gun { side = BothSide } object "Barrel" { active = true } })";
    const auto prefab = Assets::Instance().Load<Prefab>("Gun.prefab");
    ASSERT_TRUE(prefab);
    // A second load gives the same shared prefab, and loading must not run any hooks, because the
    // prefab is a template and not an object in a scene.
    EXPECT_EQ(prefab, Assets::Instance().Load<Prefab>("Gun.prefab"));
    EXPECT_EQ(calls, "");

    SceneObject& turret = SceneObject::Instantiate(*prefab->root);
    EXPECT_EQ(calls, "awake enable ");  // the barrel is inactive
    const Gun& gun = *turret.GetComponent<Gun>();
    EXPECT_EQ(gun.side, Side::LeftSide);
    // References must lead into the copy. If they still pointed into the prefab, these comparisons
    // with the children of the turret would fail.
    EXPECT_EQ(gun.muzzle, turret.FindChild("Barrel/Exit"));
    // The file names an object, but the field holds a Gun, so the reader has to look up that
    // component on the barrel.
    EXPECT_EQ(gun.others[0], turret.Child(0).GetComponent<Gun>());
    EXPECT_EQ(gun.shell.points[0], Vector3(1, 0, 0));
    // The exit lies 2 units along the z axis of the turret. The turn by 90 degrees about y maps z
    // to x, so (1, 2, 3) + (2, 0, 0) = (3, 2, 3).
    EXPECT_NEAR(glm::distance(gun.muzzle->Position(), Vector3(3, 2, 3)), 0, 1e-5);  // although it is inactive

    const auto twin = Assets::Instance().Load<Prefab>("Twin.prefab");
    ASSERT_TRUE(twin);
    EXPECT_TRUE(twin->root->Child(0).IsActiveSelf());
    EXPECT_EQ(twin->root->GetComponent<Gun>()->side, Side::BothSide);
    EXPECT_EQ(twin->root->GetComponent<Gun>()->shell.speed, 2.5f);
}

TEST_F(SceneTest, HooksRunInOrder) {
    SceneObject& object = SceneObject::Create("gun");
    Gun& gun = object.AddComponent<Gun>();
    Frame();
    gun.SetEnabled(false);
    Frame();
    // The gun is already disabled, so switching off its object calls nothing, and enabling it on
    // an inactive object calls nothing either. Only SetActive(true) leads to the second "enable".
    object.SetActive(false);
    gun.SetEnabled(true);
    object.SetActive(true);
    Frame();
    const Ref<Gun> kept = &gun;
    object.Destroy();
    // Destroy() merely marks the object. The gun gets one more update in the next frame, and then
    // "disable" and "destroy" when it is freed.
    EXPECT_TRUE(kept);
    Frame();
    EXPECT_FALSE(kept);
    // By step: "awake enable" on adding, "start update" in the first frame, "disable", nothing in
    // the second frame, "enable", "update" without another start, and finally "update disable
    // destroy".
    EXPECT_EQ(calls, "awake enable start update disable enable update update disable destroy ");
}

TEST_F(SceneTest, ASingleLoadReplacesAllObjectsExceptKeptOnes) {
    // The error has to be announced before the load that logs it, which is the additive one at the
    // end of this test.
    ExpectError("A/Missing.scene");
    source->files["A/Port.scene"] = R"(object "One" { Only { } } object "Sea" { })";
    SceneObject::Create("launcher").KeepOnLoad();
    SceneObject::Create("old").AddComponent<Only>();
    std::string seen;
    Tracked listener;
    Scenes::Instance().OnActiveSceneChanged.Add(
        &listener, [&](Scene* old, Scene& now) { seen += old ? "old " : "none ", seen += now.Name(); });
    Scenes::Instance().OnSceneUnloaded.Add(
        &listener, [&](Scene& scene) { seen += fmt::format("{} leaves, ", scene.Roots().size()); });

    const auto load = Scenes::Instance().LoadAsync("A/Port.scene", LoadSceneMode::Single);
    // Holds the load back just before the switch of scenes. However many frames pass, progress
    // stays at 0.9 and the old objects live on.
    load->allowActivation = false;
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_EQ(load->progress, 0.9f);
    EXPECT_TRUE(SceneObject::Find("old"));
    load->allowActivation = true;
    Frame();
    EXPECT_TRUE(load->isDone);
    EXPECT_FALSE(SceneObject::Find("old"));
    EXPECT_TRUE(SceneObject::Find("launcher"));
    EXPECT_TRUE(SceneObject::Find("One"));  // the old instance was destroyed before it woke
    // The unloaded scene had one root, "old", because the launcher no longer belonged to it. It
    // was unloaded before the new scene became active, so the second listener call got a null old
    // scene.
    EXPECT_EQ(seen, "1 leaves, none Port");

    const auto missing = Scenes::Instance().LoadAsync("A/Missing.scene", LoadSceneMode::Additive);
    for (int i = 0; i < 3; ++i) Frame();
    // A failed load still finishes, so whoever waits for isDone does not hang. The null scene is
    // the sign of failure.
    EXPECT_TRUE(missing->isDone);
    EXPECT_FALSE(missing->scene);
}

TEST_F(SceneTest, OnlyTheFirstInstanceOfASingletonComponentStays) {
    SceneObject& first = SceneObject::Create("first");
    Only& only = first.AddComponent<Only>();
    const Ref<SceneObject> second = &SceneObject::Create("second");
    // The surplus component takes its whole object with it at once, without waiting for a frame.
    // The reference returned here must therefore not be used, and the test holds the object
    // through a Ref.
    second->AddComponent<Only>();
    EXPECT_FALSE(second);
    EXPECT_EQ(Only::Instance(), &only);
    first.DestroyNow();
    // Destroying the accepted instance clears the pointer, so that a later component can take its
    // place instead of being removed as a duplicate.
    EXPECT_EQ(Only::Instance(), nullptr);
    Only& next = SceneObject::Create("third").AddComponent<Only>();
    EXPECT_EQ(Only::Instance(), &next);
}

TEST_F(SceneTest, OperationsOnWholeSubtrees) {
    SceneObject& root = SceneObject::Create("root");
    SceneObject& child = SceneObject::Create("child", &root);
    const Ref<SceneObject> grandchild = &SceneObject::Create("grandchild", &child);
    SetLayerRecursively(root, 9);
    EXPECT_EQ(grandchild->layer, 9);
    EXPECT_EQ(FindChildByRecursion(root, "grandchild"), grandchild);
    // The search covers the descendants but not the starting object itself.
    EXPECT_EQ(FindChildByRecursion(root, "root"), nullptr);
    DeleteChildren(root);
    // DeleteChildren() waits for the end of the frame like Destroy(), whereas
    // DeleteChildrenImmediate() below needs no frame.
    EXPECT_TRUE(grandchild);
    Frame();
    EXPECT_FALSE(grandchild);
    SceneObject::Create("another", &root);
    DeleteChildrenImmediate(root);
    EXPECT_EQ(root.ChildCount(), 0);
}

TEST_F(SceneTest, PositionsRelativeToParents) {
    SceneObject& parent = SceneObject::Create("parent");
    parent.SetPosition({10, 0, 0});
    parent.SetEulerAngles({0, 90, 0});
    parent.SetLocalScale({2, 2, 2});
    SceneObject& child = SceneObject::Create("child");
    child.SetPosition({1, 2, 3});
    // KeepPlace::World recalculates the local values, so the child stays at (1, 2, 3) with a world
    // scale of 1 under a parent that is moved, turned and doubled in size. Moving the parent by 1
    // along x then takes the child from x = 1 to x = 2.
    child.SetParent(&parent, KeepPlace::World);
    EXPECT_NEAR(glm::distance(child.Position(), Vector3(1, 2, 3)), 0, 1e-5);
    EXPECT_NEAR(child.LossyScale().x, 1, 1e-5);
    parent.SetPosition({11, 0, 0});
    EXPECT_NEAR(child.Position().x, 2, 1e-5);
    // A parent below its own child would form a cycle.
    EXPECT_THROW(parent.SetParent(&child, KeepPlace::World), std::logic_error);
    // Angles must come back as they were set: 330 and not -30, and also at a pitch of 90, where
    // yaw and roll turn about the same axis and the split between them is ambiguous. The tolerance
    // is wider because precision is poor near that pitch.
    for (const Vector3 angles : {Vector3(30, 200, 0), Vector3(330, 10, 40), Vector3(90, 45, 0)}) {
        child.SetLocalEulerAngles(angles);
        EXPECT_NEAR(glm::distance(child.LocalEulerAngles(), angles), 0, 0.05);
    }
    child.LookAt(child.Position() + Vector3(0, 0, -1));
    EXPECT_NEAR(child.EulerAngles().y, 180, 1e-3);
}

TEST_F(SceneTest, MistakesInFilesAreNamed) {
    const std::pair<const char*, const char*> cases[] = {
        {"object \"A\" {\n Gun { side = UpSide } }", "a.prefab, line 2: unknown name UpSide"},
        {"object \"A\" { Gun { muzzle = @Nowhere } }", "no object Nowhere"},
        {"object \"A\" { Cannon { } }", "unknown component Cannon"},
        {"object \"A\" { Gun { speed = 1 } }", "unknown field speed"},
        {"object \"A\" { ", "expected"},
        {"object \"A", "expected a closing quote"},
    };
    // All cases use the same file name, so a failed load must not be remembered, or the next text
    // would never be read. Each expected message is checked and then forgotten, to keep it from
    // counting for the next case.
    for (const auto& [text, message] : cases) {
        source->files["a.prefab"] = text;
        ExpectError(message);
        EXPECT_FALSE(Assets::Instance().Load<Prefab>("a.prefab"));
        EXPECT_EQ(TakeMissedErrors(), "") << text;
        ForgetWatchedLog();
    }
}

}  // namespace
