/*
 * Checks how long an asset stays loaded for the objects made from it. The asset must follow the
 * life of the instance, even if that is destroyed directly, and a request can be destroyed before
 * or after it has finished.
 */
#include "spare/tools/instantiate_object.h"

#include "base/log_watch.h"
#include "framework/assets/bundled_asset.h"
#include "framework/assets/packed_content.h"

using InstantiateObjectTest = PackedContent;

TEST_F(InstantiateObjectTest, AnAssetStaysLoadedWhileItsInstanceExists) {
    Write("Prefab/Weapons/Gun.prefab", "object \"Gun\" { position = (1, 2, 3) }");
    Write("Prefab/Weapons/Broken.prefab", "object {");
    Pack(1, "readonly");
    Launch();
    // Announced before the load at the end of the test, which logs this error because the object
    // has no name.
    ExpectError("Broken.prefab, line 1");
    const std::string path = "Assets/InnerResources/Prefab/Weapons/Gun.prefab";
    const auto gun = InstantiateObject::InstantiateAsync(path);
    Finish(gun);
    ASSERT_TRUE(gun->result);
    EXPECT_EQ(gun->result->LocalPosition(), Vector3(1, 2, 3));
    const Ref<Asset> prefab = BundledAsset::Load(path)->asset.get();
    // Four seconds of frames give the unloading of unused assets time to happen, so a prefab that
    // is still there is really in use.
    for (int i = 0; i < 200; ++i) Frame::Instance().Step(0.02);
    EXPECT_TRUE(prefab);
    gun->result->Destroy();  // destroyed without InstantiateObject
    for (int i = 0; i < 200; ++i) Frame::Instance().Step(0.02);
    EXPECT_FALSE(prefab);

    const auto other = InstantiateObject::InstantiateAsync(path);
    Finish(other);
    other->Destroy();
    Frame::Instance().Step(0.02);
    EXPECT_FALSE(other->result);
    const auto cancelled = InstantiateObject::InstantiateAsync(path);
    // Destroyed before its first frame, the request still finishes, but with an error instead of
    // an object.
    cancelled->Destroy();
    Finish(cancelled);
    EXPECT_EQ(cancelled->error, "User Cancelled");
    const auto broken = InstantiateObject::InstantiateAsync("Assets/InnerResources/Prefab/Weapons/Broken.prefab");
    Finish(broken);
    EXPECT_FALSE(broken->IsOk());
}
