#include "engine/render/scene_renderer.h"

#include <GLES3/gl32.h>

#include <algorithm>
#include <tuple>

#include "base/clock.h"
#include "engine/draw/texture_cache.h"
#include "engine/render/light.h"
#include "engine/render/render_settings.h"
#include "engine/render/renderer.h"
#include "engine/render/renderer_list.h"

namespace {

Vector4 ToLinear(const Color& color, float w = 1, float strength = 1) {
    const auto part = [&](float value) { return std::pow(std::max(value, 0.0f), 2.2f) * strength; };
    return {part(color.r), part(color.g), part(color.b), w};
}

MeshCache::Placed PlacedAt(const Matrix& matrix) {
    const Matrix rows = glm::transpose(matrix);
    return {{rows[0], rows[1], rows[2]}};
}

void SetPassState(DrawPass pass) {
    const bool blends = pass != DrawPass::Opaque;
    blends ? glEnable(GL_BLEND) : glDisable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, pass == DrawPass::Added ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE);
    glDepthMask(pass == DrawPass::Opaque || pass == DrawPass::Water);
}

}  // namespace

// As the block "Frame" in common.glsl.
struct SceneRenderer::FrameValues {
    Matrix viewProjection, shadowMatrix;
    Vector4 cameraPosition, sunDirection, sunColor;
    Vector4 ambientSky, ambientEquator, ambientGround;
    Vector4 skyColor, fogColor, fogRange, time, view;
};

SceneRenderer::SceneRenderer(GraphicsDevice& device)
    : mDevice(device), mDefaultSky([] {
          Material sky;
          sky.shader = "Sky";
          return sky;
      }()) {
    glGenBuffers(1, &mFrameBuffer);
    glGenVertexArrays(1, &mEmptyArray);
}

SceneRenderer::~SceneRenderer() {
    glDeleteBuffers(1, &mFrameBuffer);
    glDeleteVertexArrays(1, &mEmptyArray);
}

void SceneRenderer::Draw() {
    ++mFrame;
    std::vector<Ref<Camera>> cameras;
    for (Camera* camera : Camera::All()) cameras.emplace_back(camera);
    std::stable_sort(cameras.begin(), cameras.end(), [](auto& a, auto& b) { return a->depth < b->depth; });
    for (Camera* camera : cameras)
        if (camera) Draw(*camera);
    UpdateVisibility();
    mMeshes.FreeUnused();
}

void SceneRenderer::Draw(Camera& camera) {
    CameraEvents::Instance().OnBeginDraw.Raise(camera, *this);
    const RenderQuality& quality = RenderSettings::Instance().quality;
    const Vector2 size = camera.TargetSize();
    const auto width = static_cast<int>(size.x), height = static_cast<int>(size.y);
    const int sceneWidth = static_cast<int>(size.x * quality.renderScale),
              sceneHeight = static_cast<int>(size.y * quality.renderScale);
    if (sceneWidth < 1 || sceneHeight < 1) return;

    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glEnable(GL_CULL_FACE);
    glCullFace(GL_BACK);
    FrameValues values = ValuesFor(camera);
    if (values.sunDirection.w > 0) {
        DrawShadows(camera, Vector3(values.sunDirection));
        values.shadowMatrix = mShadowMap.ToTexture();
        values.fogRange.w = mShadowMap.TexelSize() * 1.5f;
    }
    SetFrameValues(values);

    SceneTargets& target = mTargets[{sceneWidth, sceneHeight}];
    target.Begin(sceneWidth, sceneHeight, quality.samples);
    glDepthMask(GL_TRUE);
    glClearColor(camera.background.r, camera.background.g, camera.background.b, camera.background.a);
    if (camera.clear == CameraClear::Sky || camera.clear == CameraClear::SolidColor)
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    else if (camera.clear == CameraClear::DepthOnly) glClear(GL_DEPTH_BUFFER_BIT);

    glFrontFace(camera.invertsCulling ? GL_CCW : GL_CW);
    glActiveTexture(GL_TEXTURE0 + Shader::kShadowMapUnit);
    glBindTexture(GL_TEXTURE_2D, mShadowMap.Texture());
    Collect(camera, Frustum(values.viewProjection));
    DrawItems(DrawPass::Opaque, DrawPass::Opaque);
    if (camera.clear == CameraClear::Sky) DrawSky(values.viewProjection);
    if (NeedsDepth()) target.CopyDepth();
    glActiveTexture(GL_TEXTURE0 + Shader::kSceneDepthUnit);
    glBindTexture(GL_TEXTURE_2D, target.DepthTexture());
    DrawItems(DrawPass::Water, DrawPass::Added);

    glDisable(GL_BLEND);
    glDisable(GL_CULL_FACE);
    glDisable(GL_DEPTH_TEST);
    glDepthMask(GL_TRUE);
    glBindVertexArray(0);
    const auto& picture = camera.target ? camera.target : mDevice.FrameTarget();
    target.CopyTo(mDevice.Textures().Framebuffer(picture),
                  static_cast<int>(camera.viewport.x * static_cast<float>(picture->Width())),
                  static_cast<int>(camera.viewport.y * static_cast<float>(picture->Height())), width, height);
}

SceneRenderer::FrameValues SceneRenderer::ValuesFor(const Camera& camera) const {
    const RenderSettings& settings = RenderSettings::Instance();
    FrameValues values{};
    values.viewProjection = camera.ProjectionMatrix() * camera.ViewMatrix();
    values.cameraPosition = Vector4(Vector3(glm::inverse(camera.ViewMatrix())[3]), 1);

    const Light* sun = Light::Main();
    const bool hasShadows = sun && settings.quality.castShadows && camera.rendersShadows;
    values.sunDirection =
        sun ? Vector4(-sun->Owner().Forward(), hasShadows ? sun->shadowStrength : 0) : Vector4(0, 1, 0, 0);
    values.sunColor = sun ? ToLinear(sun->color, 1, sun->intensity * 1.3f) : Vector4(0);

    const bool isFlat = settings.ambientMode == AmbientMode::Flat;
    values.ambientSky = ToLinear(isFlat ? settings.ambientLight : settings.ambientSky);
    values.ambientEquator = ToLinear(isFlat ? settings.ambientLight : settings.ambientEquator);
    values.ambientGround = ToLinear(isFlat ? settings.ambientLight : settings.ambientGround);
    values.skyColor = ToLinear(settings.skyColor);
    values.fogColor = ToLinear(settings.fogColor, settings.fog ? static_cast<float>(settings.fogMode) : 0);
    values.fogRange = {settings.fogStart, settings.fogEnd, settings.fogDensity, 0};
    values.time.x = static_cast<float>(Clock::Instance().game.Now());
    const Vector2 size = glm::floor(camera.TargetSize() * settings.quality.renderScale);
    values.view = {camera.nearPlane, camera.farPlane, size.x, size.y};
    return values;
}

void SceneRenderer::SetFrameValues(const FrameValues& values) {
    glBindBuffer(GL_UNIFORM_BUFFER, mFrameBuffer);
    glBufferData(GL_UNIFORM_BUFFER, sizeof values, &values, GL_STREAM_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, mFrameBuffer);
}

const Shader& SceneRenderer::ShaderOf(const Material& material) {
    const Shader*& shader = mShaderOf[&material];
    if (!shader) {
        std::set<std::string> keywords = material.keywords;
        const auto& global = GlobalShaderValues::Instance().keywords;
        keywords.insert(global.begin(), global.end());
        if (RenderSettings::Instance().quality.softShadows) keywords.insert("SOFT_SHADOWS");
        shader = &mShaders.Find(material.shader, keywords);
    }
    return *shader;
}

void SceneRenderer::Collect(const Camera& camera, const Frustum& frustum) {
    mItems.clear();
    mShaderOf.clear();
    const Vector3 eye(glm::inverse(camera.ViewMatrix())[3]);
    for (Renderer* renderer : RendererList::Instance().all) {
        if (!renderer->DrawnMesh() || !(camera.layerMask >> (renderer->Owner().layer & 31) & 1)) continue;
        const Bounds bounds = renderer->WorldBounds();
        if (!frustum.Sees(bounds)) continue;
        renderer->mSeenInFrame = mFrame;
        AddItems(*renderer, glm::distance(bounds.Center(), eye) + renderer->sortingBias);
    }
    Sort();
}

void SceneRenderer::AddItems(Renderer& renderer, float distance) {
    const auto& mesh = renderer.DrawnMesh();
    const auto& materials = renderer.materials;
    if (mesh->submeshes.empty()) return;
    for (size_t i = 0; i < std::max(mesh->submeshes.size(), materials.size()); ++i) {
        // Parts without a material take the last one; materials without a part go over the last one.
        const Material* material = materials.empty() ? nullptr : materials[std::min(i, materials.size() - 1)].get();
        if (!material) material = &mDefaultMaterial;
        const Shader& shader = ShaderOf(*material);
        const Submesh& part = mesh->submeshes[std::min(i, mesh->submeshes.size() - 1)];
        mItems.push_back({shader.pass, distance, &shader, material, &mesh, &part, &renderer});
    }
}

// Solid things by what they share, so that many are drawn at once; others from the back to the front.
void SceneRenderer::Sort() {
    const auto isBefore = [](const Item& a, const Item& b) {
        if (a.pass != b.pass) return a.pass < b.pass;
        if (a.pass >= DrawPass::Transparent) return a.distance > b.distance;
        return std::tie(a.shader, a.material, a.part, a.renderer) < std::tie(b.shader, b.material, b.part, b.renderer);
    };
    std::sort(mItems.begin(), mItems.end(), isBefore);
    mPlaces.clear();
    for (const Item& item : mItems) mPlaces.push_back(PlacedAt(item.renderer->DrawnPlace()));
}

bool SceneRenderer::NeedsDepth() const {
    return std::any_of(mItems.begin(), mItems.end(), [](const Item& item) { return item.shader->readsDepth; });
}

void SceneRenderer::DrawItems(DrawPass first, DrawPass last) {
    static const int cull = ShaderPropertyId("_Cull");
    mMeshes.SetPlaces(mPlaces);
    const Item* before = nullptr;
    for (size_t i = 0; i < mItems.size();) {
        const Item& item = mItems[i];
        size_t end = i + 1;
        if (item.renderer->properties.IsEmpty())
            while (end < mItems.size() && mItems[end].part == item.part && mItems[end].material == item.material &&
                   mItems[end].renderer->properties.IsEmpty())
                ++end;
        if (item.pass >= first && item.pass <= last) {
            if (!before || before->pass != item.pass) SetPassState(item.pass);
            if (!before || before->shader != item.shader) item.shader->program.Use();
            if (!before || before->material != item.material || !item.renderer->properties.IsEmpty() ||
                !before->renderer->properties.IsEmpty()) {
                item.shader->Apply({&item.renderer->properties, item.material, &GlobalShaderValues::Instance()},
                                   mDevice.Textures());
                item.material->Has(cull) && item.material->GetFloat(cull) == 0 ? glDisable(GL_CULL_FACE)
                                                                               : glEnable(GL_CULL_FACE);
            }
            mMeshes.Draw(*item.mesh, *item.part, i, end - i);
            mDevice.Count(item.part->indexCount / 3 * (end - i));
            before = &item;
        }
        i = end;
    }
}

void SceneRenderer::DrawShadows(const Camera& camera, const Vector3& toSun) {
    const RenderQuality& quality = RenderSettings::Instance().quality;
    mShadowMap.Fit(camera, toSun, quality.shadowDistance, quality.shadowResolution);
    const Frustum frustum(mShadowMap.ViewProjection());
    mItems.clear();
    mShaderOf.clear();
    for (Renderer* renderer : RendererList::Instance().all)
        if (renderer->castsShadows && renderer->DrawnMesh() && frustum.Sees(renderer->WorldBounds()))
            AddItems(*renderer, 0);
    std::erase_if(mItems, [](const Item& item) { return item.pass != DrawPass::Opaque; });
    Sort();

    FrameValues values{};
    values.viewProjection = mShadowMap.ViewProjection();
    SetFrameValues(values);
    mShadowMap.Begin();
    mShaders.Find("Shadow", {}).program.Use();
    glFrontFace(GL_CW);
    glDisable(GL_BLEND);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 2);
    mMeshes.SetPlaces(mPlaces);
    for (size_t i = 0; i < mItems.size();) {
        size_t end = i + 1;
        while (end < mItems.size() && mItems[end].part == mItems[i].part) ++end;
        mMeshes.Draw(*mItems[i].mesh, *mItems[i].part, i, end - i);
        mDevice.Count(mItems[i].part->indexCount / 3 * (end - i));
        i = end;
    }
    glDisable(GL_POLYGON_OFFSET_FILL);
}

void SceneRenderer::DrawSky(const Matrix& viewProjection) {
    const auto& own = RenderSettings::Instance().skybox;
    const Material& material = own ? *own : mDefaultSky;
    const Shader& shader = ShaderOf(material);
    shader.program.Use();
    shader.Apply({&material, &GlobalShaderValues::Instance()}, mDevice.Textures());
    glUniformMatrix4fv(shader.program.Location("screenToWorld"), 1, false, &glm::inverse(viewProjection)[0].x);
    SetPassState(DrawPass::Opaque);
    glDepthMask(GL_FALSE);
    glDisable(GL_CULL_FACE);
    glBindVertexArray(mEmptyArray);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glEnable(GL_CULL_FACE);
    mDevice.Count(1);
}

void SceneRenderer::UpdateVisibility() {
    std::vector<Ref<Renderer>> changed;  // the hooks may create and destroy renderers
    for (Renderer* renderer : RendererList::Instance().all)
        if (renderer->mVisible != (renderer->mSeenInFrame == mFrame)) changed.emplace_back(renderer);
    for (Renderer* renderer : changed)
        if (renderer) renderer->SetVisible(!renderer->mVisible);
}
