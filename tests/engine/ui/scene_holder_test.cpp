/*
 * Draws a scene object into a graph of the user interface and reads the pixels back from a device
 * without a display. The holder of the graph gets the object as its target, and a camera renders
 * it to the image that the graph shows. The test then hides the graph, destroys the object and
 * disposes of the graph, in this order, to see that camera and target go away with them.
 */
#include "engine/ui/scene_holder.h"

#include "engine/asset_types.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/render/scene_renderer.h"
#include "engine/text_source.h"
#include "engine/ui/graph.h"
#include "engine/ui/ui_test.h"

using SceneHolderTest = UiTest;

TEST_F(SceneHolderTest, ASceneObjectIsDrawnOnlyInItsUiGraph) {
    // Declared outside the inner block, so that the scene renderer, which is built on the device,
    // is destroyed before it.
    const auto device = GraphicsDevice::WithoutDisplay(192, 108);
    {
        AddAssetTypes();
        const auto source = std::make_shared<TextSource>();
        source->files = {{"Box.mesh", R"(Mesh "Box" { box { size = (4, 1, 1) } })"},
                         {"Red.mat", "Material { shader = \"Unlit\", _BaseColor = (1, 0, 0) }"}};
        Assets::Instance().Open(source);
        SceneRenderer scenes(*device);
        stage.SetScreenSize(192, 108);
        auto* graph = ui::Make<ui::Graph>();
        graph->SetShape(ui::Shape::Rect, {0, 0, 1, 1});
        graph->SetSize(1000, 1000);
        stage.Root().AddChild(graph);

        SceneObject& ship = SceneObject::Create("Ship");
        auto& renderer = ship.AddComponent<MeshRenderer>();
        renderer.mesh = Assets::Instance().Load<Mesh>("Box.mesh");
        renderer.materials.push_back(Assets::Instance().Load<Material>("Red.mat"));
        graph->Holder().SetTarget(&ship);
        EXPECT_EQ(graph->Holder().Target(), &ship);

        // Steps first, so that the changes made since the last picture take effect. The scenes are
        // drawn before the stage, because the stage shows the image they produce.
        const auto draw = [&] {
            Step(0.016f);
            device->BeginFrame();
            scenes.Draw();
            device->Draw(stage.Draw());
            device->EndFrame();
            return device->ReadFrame();
        };
        const auto picture = draw();
        EXPECT_EQ(picture->At(50, 50), Pixel(255, 0, 0));
        EXPECT_EQ(picture->At(4, 50), Pixel(255, 0, 0));  // as wide as the graph
        // The box is four times as wide as it is high. Fitted to the width, it leaves the blue of
        // the graph visible above and below.
        EXPECT_EQ(picture->At(50, 20), Pixel(0, 0, 255));

        ASSERT_EQ(Camera::All().size(), 1u);
        graph->SetVisible(false);
        Step(0.016f);
        EXPECT_TRUE(Camera::All().empty());  // disabled, because its image is not visible
        ship.DestroyNow();
        EXPECT_EQ(graph->Holder().Target(), nullptr);
        graph->Dispose();
        Step(0.016f, 3);
        // The list of cameras was already empty while the graph was hidden, so this looks for the
        // camera's object by name.
        EXPECT_EQ(SceneObject::Find("UI camera"), nullptr);
    }
}
