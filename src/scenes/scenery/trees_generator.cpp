/*
 * Groups trees into kinds by mesh and material, culls each kind against the camera's view and
 * queues at most one instanced draw per kind and frame. Start turns the kinds into generators, and
 * LateUpdate passes them the object's current matrix. The generators of all components share one
 * input buffer, which is rebuilt when one is added, while each has its own buffer for the visible
 * trees. Join and AddTree must run before Start, because a generator keeps a reference to its
 * kind.
 */
#include "scenes/scenery/trees_generator.h"

#include "base/gathered.h"
#include "engine/draw/graphics_card.h"
#include "engine/render/renderer.h"
#include "engine/scene/prefab.h"

namespace {

const int TREE_MATRIX_BUFF_ID = ShaderPropertyId("treeMatrixBuff");
const int CULL_TREE_MATRIX_BUFF_ID = ShaderPropertyId("cullTreeMatrixBuff");
const int VP_MATRIX_ID = ShaderPropertyId("vpMatrix");
const int TREE_ARGS = ShaderPropertyId("treeArgs");
const int kLocalToWorldId = ShaderPropertyId("localToWorld");
const int kTreeReachId = ShaderPropertyId("treeReach");

float SizeOfTree(const Matrix& tree) {
    return std::sqrt(std::max({glm::length2(tree[0]), glm::length2(tree[1]), glm::length2(tree[2])}));
}

TreeDrawMeshInfo& KindOf(std::vector<TreeDrawMeshInfo>& kinds, const std::shared_ptr<Mesh>& mesh,
                         const std::shared_ptr<Material>& material) {
    const auto kind = std::ranges::find_if(kinds, [&](const TreeDrawMeshInfo& known) {
        return known.InstanceMesh == mesh && known.IntanceMaterial == material;
    });
    // Appends a missing kind, since `kind` is then the end. The returned reference only lasts
    // until another kind is added, because the vector may move its elements.
    return kind != kinds.end() ? *kind : *kinds.insert(kind, {{}, mesh, material});
}

void Plant(TreeDrawMeshInfo& kind, const Matrix& tree) {
    kind.TreeMatrixs.push_back(tree);
    kind.Bounds.Add(Vector3(tree[3]));
}

auto SettingsOf(const TreesGenerator& wood) {
    return std::tuple(wood.CastShadows, wood.ReceiveShadows, wood.SubMeshIndex, wood.Owner().layer);
}

}  // namespace

// --- The asset

void TreeDrawMeshInfo::Matrices::ReadText(const TextValue& text, const FieldReader& reader) {
    if (text.kind != TextValue::List) reader.Fail(text, "expected a list");
    clear();
    for (const TextValue& item : text.items) {
        const auto tree = reader.Numbers(item, 5, 5);
        push_back(Placement({tree[0], tree[1], tree[2]}, FromEuler({0, tree[3], 0}), Vector3(tree[4])));
    }
}

void TreesDrawMeshInfoData::OnLoaded() {
    // Bounds isn't among the FIELDS, so it has to be derived from the positions after loading.
    for (TreeDrawMeshInfo& group : Trees)
        for (const Matrix& tree : group.TreeMatrixs) group.Bounds.Add(Vector3(tree[3]));
}

void TreesDrawMeshInfoData::AddTree(const SceneObject& trans) {
    const auto* renderer = trans.GetComponent<MeshRenderer>();
    if (!renderer) return;
    const auto material = renderer->materials.empty() ? nullptr : renderer->materials[0];
    Plant(KindOf(Trees, renderer->mesh, material), trans.LocalToWorld());
}

// --- The component

void TreesGenerator::Join(const std::vector<TreesGenerator*>& woods) {
    for (TreesGenerator* wood : woods) {
        // Gives every wood new data, so that merging doesn't change the loaded asset. A wood that
        // isn't the first with its settings keeps this empty data, and Start then makes no
        // generators for it.
        const auto own = std::exchange(wood->DrawMeshInfoData, std::make_shared<TreesDrawMeshInfoData>());
        if (!own) continue;
        const TreesGenerator& first =
            **std::ranges::find(woods, SettingsOf(*wood), [](const auto* other) { return SettingsOf(*other); });
        // Leads from the wood's space through the world into the first wood's. Without rotation or
        // scale, a tree at x = 5 in a wood at x = 30 moves to x = 25 if the first wood is at x =
        // 10.
        const Matrix toFirst = first.Owner().WorldToLocal() * wood->Owner().LocalToWorld();
        for (const TreeDrawMeshInfo& kind : own->Trees) {
            TreeDrawMeshInfo& joined = KindOf(first.DrawMeshInfoData->Trees, kind.InstanceMesh, kind.IntanceMaterial);
            for (const Matrix& tree : kind.TreeMatrixs) Plant(joined, toFirst * tree);
        }
    }
}

void TreesGenerator::Start() {
    const GraphicsCard& card = GraphicsCard::Instance();
    LogInfo("Current gpu support SSBO: {0}", card.hasComputeShaders && card.vertexBuffers != 0 ? "True" : "False");
    if (!MainCamera) MainCamera = Camera::Main();
    // Each generator is allocated on its own, because Init puts its address into the shared list
    // and the address must stay valid while this vector grows.
    for (const TreeDrawMeshInfo& group : Need(DrawMeshInfoData.get(), "trees").Trees)
        mTreesGenerator.emplace_back(std::make_unique<Generator>(*this, group))->Init();
}

void TreesGenerator::LateUpdate() {
    for (const auto& generator : mTreesGenerator) generator->Update(Owner().LocalToWorld());
}

// --- One kind

TreesGenerator::Generator::Generator(const TreesGenerator& settings, const TreeDrawMeshInfo& info)
    : DrawMeshInfo(info),
      ComputeShader(settings.ComputeShader),
      MainCamera(settings.MainCamera),
      SubMeshIndex(settings.SubMeshIndex),
      Layer(settings.Owner().layer),
      CastShadows(settings.CastShadows),
      ReceiveShadows(settings.ReceiveShadows) {}

void TreesGenerator::Generator::Init() {
    // The order matters: InitTrees makes the shared buffer that InitComputeShader binds and the
    // result buffer that InitBuffers hands to mInstances.
    InitTrees();
    InitComputeShader();
    InitBuffers();
}

// The data is released with the last generator.
std::shared_ptr<TreesGenerator::Generator::AllTrees> TreesGenerator::Generator::ShareAllTrees() {
    static std::weak_ptr<AllTrees> inUse;
    const auto all = inUse.expired() ? std::make_shared<AllTrees>() : inUse.lock();
    inUse = all;
    return all;
}

// Rebuilds the buffer that all generators share, because a new generator adds its trees.
void TreesGenerator::Generator::InitTrees() {
    mAllTrees = ShareAllTrees();
    auto& [sTreeBuffer, sTreeMatrices, generators] = *mAllTrees;
    generators.push_back(this);
    sTreeMatrices.clear();
    for (Generator* generator : generators) {
        const auto& trees = generator->DrawMeshInfo.TreeMatrixs;
        // For kinds of 100 and 40 trees, the ranges start at 0 and 100. Older generators get new
        // ranges too, since a disposed one may have left the list.
        generator->mTreeArgs[0] = static_cast<int>(sTreeMatrices.size());
        generator->mTreeArgs[1] = static_cast<int>(trees.size());
        sTreeMatrices.insert(sTreeMatrices.end(), trees.begin(), trees.end());
    }
    sTreeBuffer = std::make_shared<GraphicsBuffer>(sTreeMatrices.size(), sizeof(Matrix));
    sTreeBuffer->SetData(sTreeMatrices);
    mTreeCullResultBuffer = std::make_shared<GraphicsBuffer>(DrawMeshInfo.TreeMatrixs.size(), sizeof(Matrix));
}

void TreesGenerator::Generator::InitComputeShader() {
    mKernel = Need(ComputeShader.get(), "compute shader of the trees").FindKernel("CullTree");
    // InitTrees has just replaced the shared buffer, so the shaders of older generators must be
    // bound to the new one as well.
    for (const Generator* generator : mAllTrees->generators)
        if (generator->ComputeShader) generator->ComputeShader->Set(TREE_MATRIX_BUFF_ID, mAllTrees->sTreeBuffer);
    mTreeArgs[2] = 1;
}

void TreesGenerator::Generator::InitBuffers() {
    if (const auto& mesh = DrawMeshInfo.InstanceMesh; mesh && !mesh->submeshes.empty()) {
        SubMeshIndex = std::clamp(SubMeshIndex, 0, static_cast<int>(mesh->submeshes.size()) - 1);
        const Submesh& part = mesh->submeshes[SubMeshIndex];
        // Arguments of an indexed indirect draw: index count, instance count, first index, base
        // vertex, first instance. Without a usable mesh they stay 0, and Update draws nothing.
        mArgs = {part.indexCount, 0, part.firstIndex, 0, 0};
        // Takes the larger extent on each axis, so that the radius holds for every rotation.
        // Bounds from (-2, 0, -3) to (1, 6, 1) give (2, 6, 3), length 7 and a reach of 10.5.
        mTreeReach = 1.5f * glm::length(glm::max(glm::abs(mesh->bounds.least), glm::abs(mesh->bounds.most)));
    }
    mArgsBuffer = std::make_shared<GraphicsBuffer>(1, sizeof mArgs);
    mArgsBuffer->SetData(mArgs);

    // Bounds only covers positions, so it grows by the reach of the largest tree. Otherwise Update
    // could skip the whole kind while a tree at its edge is still in view.
    float reach = 0;
    for (const Matrix& tree : DrawMeshInfo.TreeMatrixs) reach = std::max(reach, mTreeReach * SizeOfTree(tree));
    mReached = {DrawMeshInfo.Bounds.least - reach, DrawMeshInfo.Bounds.most + reach};
    mInstances = std::make_shared<Instances>();
    mInstances->places = mTreeCullResultBuffer;
    mInstances->SetReceivesShadows(ReceiveShadows);
}

void TreesGenerator::Generator::Update(const Matrix& localToWorld) {
    if (!MainCamera || !MainCamera->IsActiveAndEnabled()) MainCamera = Camera::Main();
    if (!MainCamera || !mInstances || mTreeArgs[1] == 0 || mArgs[0] == 0) return;
    const Matrix viewProjection = MainCamera->ProjectionMatrix() * MainCamera->ViewMatrix();
    BoundingFrustum frustum;  // in the trees' local space
    // With localToWorld included, the planes can be compared with the tree positions as stored,
    // without transforming each tree.
    frustum.Update(viewProjection * localToWorld);
    if (!frustum.IntersectsBox(mReached)) return;
    mInstances->bounds = Transformed(mReached, localToWorld);
    if (GraphicsCard::Instance().hasComputeShaders) CullOnTheCard(viewProjection, localToWorld);
    else CullHere(frustum, localToWorld);
    LooseMeshes::Instance().Draw({.mesh = DrawMeshInfo.InstanceMesh,
                                  .material = DrawMeshInfo.IntanceMaterial,
                                  .layer = Layer,
                                  .submesh = static_cast<size_t>(SubMeshIndex),
                                  .castsShadows = CastShadows != ShadowCastingMode::Off,
                                  .instances = mInstances});
}

void TreesGenerator::Generator::CullOnTheCard(const Matrix& viewProjection, const Matrix& localToWorld) {
    ComputeQueue& queue = ComputeQueue::Instance();
    ComputeShader->Set(VP_MATRIX_ID, viewProjection);
    ComputeShader->Set(kLocalToWorldId, localToWorld);
    ComputeShader->Set(kTreeReachId, Vector4(mTreeReach));
    queue.ResetCounter(mTreeCullResultBuffer);
    ComputeShader->Set(CULL_TREE_MATRIX_BUFF_ID, mTreeCullResultBuffer);
    ComputeShader->Set(TREE_ARGS, mTreeArgs);
    // Rounds up to whole groups: 130 trees need (130 + 63) / 64 = 3 groups.
    queue.Dispatch(ComputeShader, mKernel, static_cast<unsigned>((mTreeArgs[1] + THREAD_NUM - 1) / THREAD_NUM));
    // Byte 4 is the second number of mArgs, the instance count. The number of visible trees thus
    // reaches the draw without being read back by the CPU.
    queue.CopyCount(mTreeCullResultBuffer, mArgsBuffer, 4);
    mInstances->arguments = mArgsBuffer;
}

// Selects the visible trees on the CPU, with the same algorithm as the compute shader.
void TreesGenerator::Generator::CullHere(const BoundingFrustum& frustum, const Matrix& localToWorld) {
    mVisible.clear();
    for (const Matrix& tree : DrawMeshInfo.TreeMatrixs)
        if (frustum.IntersectsSphere(Vector3(tree[3]), mTreeReach * SizeOfTree(tree)))
            mVisible.push_back(glm::transpose(localToWorld * tree));
    mTreeCullResultBuffer->SetData(mVisible);
    mInstances->count = mVisible.size();
    mInstances->arguments = nullptr;
}

void TreesGenerator::Generator::Dispose() {
    // The list holds plain pointers, which the next InitTrees of any generator follows, so this
    // one must leave before it is destroyed. Its trees stay in the shared buffer until that
    // rebuild.
    if (mAllTrees) std::erase(mAllTrees->generators, this);
    mAllTrees = nullptr;
    mArgsBuffer = mTreeCullResultBuffer = nullptr;
    mInstances = nullptr;
}

GATHERED(TextTypes& types) {
    types.AddRecord<TreesDrawMeshInfoData>("TreesDrawMeshInfoData");
    types.AddComponent<TreesGenerator>("TreesGenerator");
}
