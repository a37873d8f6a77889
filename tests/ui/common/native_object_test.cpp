/*
 * Requests effect objects for a graph one after another and checks which of them its holder shows.
 * Loading takes time, so the requests overlap and only the last may win; the tell callback records
 * the names that really appeared. The later steps follow one object, Card_2, through being
 * replaced, reused and destroyed.
 */
#include "framework/scene/native_object.h"

#include <gtest/gtest.h>

#include "base/log_watch.h"
#include "engine/render/camera.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/graph.h"
#include "engine/ui/scene_holder.h"
#include "game_fixture.h"

namespace {

using NativeObject = GameTest;

const std::string kEffects = "Assets/InnerResources/Prefab/Effect/UIEffects/";

TEST_F(NativeObject, TheLastRequestedObjectIsShownAndEndsWithItsGraph) {
    ExpectError("Nonsense.prefab");
    auto* graph = ui::Make<ui::Graph>();
    graph->SetSize(200, 200);
    Board().AddChild(graph);
    std::vector<std::string> shown;
    const auto tell = Unguarded([&](SceneObject& object) { shown.push_back(object.Name()); });

    Utils::SetNativeObject(*graph, kEffects + "Nonsense", tell);
    Utils::SetNativeObject(*graph, kEffects + "Card_1", tell);
    Utils::SetNativeObject(*graph, kEffects + "Card_2", tell);
    EXPECT_TRUE(shown.empty());
    Step(0.2);
    EXPECT_EQ(shown, std::vector<std::string>{"Card_2"});

    // The reference turns false once the object is destroyed, so it can still be asked after the
    // graph is gone.
    const Ref<SceneObject> card = graph->Holder().Target();
    Utils::SetNativeObject(*graph, kEffects + "Card_2", tell);
    // The object is already shown, so the callback runs at once, without a Step, and nothing is
    // loaded again.
    EXPECT_EQ(shown.size(), 2u);
    EXPECT_EQ(graph->Holder().Target(), card);
    Utils::SetNativeObject(*graph, kEffects + "Card_3", tell);
    Step(0.2);
    EXPECT_EQ(shown.back(), "Card_3");
    EXPECT_FALSE(card->IsActive());
    // One camera after several objects shows that a replacement does not leave its predecessor's
    // camera behind.
    EXPECT_EQ(Camera::All().size(), 1u);

    // The replaced object is reused, and is destroyed with its new holder.
    Utils::SetNativeObject(*graph, kEffects + "Card_2", tell);
    Step(0.2);
    EXPECT_EQ(graph->Holder().Target(), card);
    EXPECT_TRUE(card->IsActive());

    graph->Dispose();
    Step(0.1);
    EXPECT_FALSE(card);
    EXPECT_TRUE(Camera::All().empty());
}

}  // namespace
