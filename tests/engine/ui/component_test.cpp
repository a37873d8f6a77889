#include "engine/ui/component.h"

#include "engine/draw/image_atlas.h"
#include "engine/ui/graph.h"
#include "engine/ui/loader.h"
#include "engine/ui/outside_pictures.h"
#include "engine/ui/scroll_pane.h"
#include "engine/ui/ui_test.h"

using ComponentTest = UiTest;

namespace {

ui::Picture DotOfVisitor(const Pixel& ink) {
    const auto png = ::Image(4, 4, ink).ToPng();
    ui::Package& package =
        ui::Packages::Instance().Add("<package name='Visitor'><image name='Dot' file='Dot.png'/></package>",
                                     Unguarded([png](const std::string&) { return std::optional(png); }));
    return package.GetPicture(*package.Find("Dot"));
}

}  // namespace

TEST_F(ComponentTest, AReloadedPackageOnlyPacksChangedPictures) {
    const Rect first = DotOfVisitor({255, 0, 0}).part.pixels;
    EXPECT_EQ(DotOfVisitor({255, 0, 0}).part.pixels, first);
    EXPECT_NE(DotOfVisitor({0, 255, 0}).part.pixels, first);
}

TEST_F(ComponentTest, PicturesReloadAfterTheAtlasIsCleared) {
    const std::weak_ptr<::Image> page = DotOfVisitor({255, 0, 0}).part.image;
    ASSERT_FALSE(page.expired());
    ImageAtlas::Instance().Clear();
    EXPECT_TRUE(page.expired());
    ui::Package& package = *ui::Packages::Instance().Get("Visitor");
    EXPECT_TRUE(package.GetPicture(*package.Find("Dot")).part.image);
}

TEST_F(ComponentTest, APictureThatIsAlreadyShownIsNotLoadedAgain) {
    int loads = 0;
    ui::OutsidePictures::Instance().load =
        Unguarded([&](const std::string&, const Callback<void(std::shared_ptr<::Image>)>& onLoaded) {
            onLoaded(std::make_shared<::Image>(800, 400));
            ++loads;
        });
    for (int twice = 0; twice < 2; ++twice) {
        auto* loader = ui::Make<ui::Loader>();
        loader->SetUrl("news");
        EXPECT_EQ(loader->ContentSize(), Vector2(800, 400));
    }
    EXPECT_EQ(loads, 1);
}

TEST_F(ComponentTest, AddingAChildAgainOnlyMovesItToTheTop) {
    auto* window = ui::Make<ui::Component>();
    auto* a = ui::Make<ui::Object>();
    auto* b = ui::Make<ui::Object>();
    window->AddChild(a);
    window->AddChild(b);
    stage.Root().AddChild(window);
    int left = 0;
    a->onRemovedFromStage.Add(a, [&] { ++left; });
    window->AddChild(a);
    EXPECT_EQ(window->Children(), (std::vector<ui::Object*>{b, a}));
    EXPECT_EQ(left, 0);
    stage.Root().RemoveChild(window);  // also removes everything below from the stage
    EXPECT_EQ(left, 1);
}

TEST_F(ComponentTest, VisibleOnStageAndActiveAreDifferentStates) {
    auto* window = ui::Make<ui::Component>();
    auto* child = ui::Make<ui::Object>();
    window->AddChild(child);
    EXPECT_TRUE(child->Visible());
    EXPECT_FALSE(child->IsOnStage() || child->IsActiveInHierarchy());
    stage.Root().AddChild(window);
    EXPECT_TRUE(child->IsActiveInHierarchy());
    window->SetVisible(false);
    EXPECT_TRUE(child->Visible() && child->IsOnStage());
    EXPECT_FALSE(child->IsActiveInHierarchy());
}

TEST_F(ComponentTest, DisposingAWindowDisposesItsChildrenAndFreesThemLater) {
    auto* window = ui::Make<ui::Component>();
    Ref<ui::Object> child = ui::Make<ui::Object>();
    ui::Object* memory = child;
    window->AddChild(child);
    stage.Root().AddChild(window);
    window->Dispose();
    EXPECT_EQ(child, nullptr);
    EXPECT_EQ(stage.Root().ChildCount(), 0);
    EXPECT_TRUE(memory->IsDisposed());  // the memory is freed at the end of the frame
    Step(0.1f, 3);
}

TEST_F(ComponentTest, CoordinatesFollowPivotScaleAndRotation) {
    auto* outer = ui::Make<ui::Component>();
    outer->SetPosition(100, 50);
    outer->SetScale(2);
    auto* object = ui::Make<ui::Object>();
    object->SetSize(40, 20);
    object->SetPosition(10, 10);
    outer->AddChild(object);
    stage.Root().AddChild(outer);
    EXPECT_EQ(object->LocalToStage(Vector2{0, 0}), Vector2(120, 70));
    EXPECT_EQ(object->StageToLocal({200, 110}), Vector2(40, 20));
    EXPECT_FALSE(object->Contains({200, 110}));  // right and lower edges are outside
    EXPECT_TRUE(object->Contains({120, 70}));

    object->SetPivot(0.5f, 0.5f, true);  // x and y are now the position of the centre
    EXPECT_EQ(object->LocalToStage(Vector2{0, 0}), Vector2(80, 50));
    object->SetRotation(90);
    const Vector2 corner = object->LocalToStage(Vector2{0, 0});
    EXPECT_NEAR(corner.x, 140, 0.01);
    EXPECT_NEAR(corner.y, 30, 0.01);
}

TEST_F(ComponentTest, RelationsMoveAndResizeObjects) {
    auto* parent = ui::Make<ui::Component>();
    parent->SetSize(400, 300);
    auto add = [&](Vector2 place, Vector2 size, ui::Relation relation, ui::Object* target) {
        auto* object = ui::Make<ui::Object>();
        object->SetSize(size);
        object->SetPosition(place);
        object->AddRelation(target, relation);
        parent->AddChild(object);
        return object;
    };
    auto* background = add({0, 0}, {400, 300}, ui::Relation::Size, parent);
    auto* close = add({350, 0}, {50, 50}, ui::Relation::Right, parent);
    auto* middle = add({150, 0}, {100, 50}, ui::Relation::Center, parent);
    auto* label = add({400, 100}, {50, 20}, ui::Relation::LeftToRight, background);
    parent->SetSize(600, 500);
    EXPECT_EQ(background->Size(), Vector2(600, 500));
    EXPECT_EQ(close->X(), 550);
    EXPECT_EQ(middle->X(), 250);
    EXPECT_EQ(label->X(), 600);
    close->SetWidth(70);  // keeps its right edge
    EXPECT_EQ(close->X(), 530);
}

TEST_F(ComponentTest, TheScrollSizeIncludesObjectsAnchoredAtTheirCentre) {
    auto* view = ui::Make<ui::Component>();
    view->SetSize(100, 100);
    auto* child = ui::Make<ui::Graph>();
    child->SetSize(50, 50);
    child->SetPivot(0.5f, 0.5f, true);
    child->SetPosition(30, 120);
    ui::ScrollPane& pane = view->MakeScrollable();
    view->AddChild(child);
    EXPECT_TRUE(pane.IsInView(*child));
    EXPECT_EQ(pane.ContentSize(), Vector2(55, 145));
}

TEST_F(ComponentTest, MasksLimitDrawingAndTouches) {
    AddPackage(R"(
        <component name='Cut' size='400,400'>
            <graph name='dark' color='#000000' fill='yes'/>
            <graph name='box' xy='100,100' size='50,50'/> <graph name='circle' xy='100,100' size='50,50' shape='circle'/>
        </component>)");
    auto* component = Show("Cut");
    const auto drawnArea = [&] {
        const DrawList& list = stage.Draw();
        float area = 0;
        for (size_t i = 0; i < list.indices.size(); i += 3) {
            const auto corner = [&](size_t n) { return list.vertices[list.indices[i + n]].position; };
            const Vector2 a = corner(1) - corner(0), b = corner(2) - corner(0);
            area += std::abs(a.x * b.y - a.y * b.x) / 2;
        }
        return area;
    };
    const auto isHit = [&](Vector2 point) { return stage.Root().HitTest(point) != nullptr; };
    component->SetMask(component->GetChild("box"));
    EXPECT_NEAR(drawnArea(), 2500, 1);
    EXPECT_TRUE(isHit({101, 101}) && !isHit({50, 50}));
    component->SetMask(component->GetChild("box"), true);
    EXPECT_NEAR(drawnArea(), 160000 - 2500, 1);
    EXPECT_TRUE(!isHit({101, 101}) && isHit({50, 50}));
    component->SetMask(component->GetChild("circle"), true);
    EXPECT_NEAR(drawnArea(), 160000 - 3.1416 * 625, 10);
    EXPECT_TRUE(isHit({101, 101}) && !isHit({125, 125}));
}
