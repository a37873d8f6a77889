/*
 * Draws the image of each camera from the renderers in RendererList and the meshes in LooseMeshes.
 * For an ordinary camera it draws shadows if the sun casts them, then the scene into an offscreen
 * target, which is finally copied or passed through effects into the camera's rectangle. Every
 * pass over the scene refills the shared list mItems, sorts it, hands over the places in the same
 * order and draws runs of equal neighbours together. An item's index is therefore also the index
 * of its place, and mItems must not be reordered between SetPlaces and drawing. The counter mFrame
 * shows which renderers were seen and which cached targets and shader variants are out of use.
 */
#include "engine/render/scene_renderer.h"

#include <GLES3/gl32.h>

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>
#include <tuple>

#include "base/clock.h"
#include "engine/draw/graphics_card.h"
#include "engine/draw/texture_cache.h"
#include "engine/render/effect_volume.h"
#include "engine/render/instances.h"
#include "engine/render/light.h"
#include "engine/render/loose_meshes.h"
#include "engine/render/render_settings.h"
#include "engine/render/renderer.h"
#include "engine/render/renderer_list.h"

namespace {

// Approximates the sRGB curve by a power: 0.5 becomes about 0.22. Negative parts are cut to 0,
// since their fractional power is not a number. `strength` scales the linear result, and `w`
// passes through unchanged to carry other data.
Vector4 ToLinear(const Color& color, float w = 1, float strength = 1) {
    const auto part = [&](float value) { return std::pow(std::max(value, 0.0f), 2.2f) * strength; };
    return {part(color.r), part(color.g), part(color.b), w};
}

void TintSkyAndFog(const Vector4& light, float fogShine, Vector4& sky, Vector4& fog) {
    // Light equal to this reference gives a factor of 1 and leaves the colours alone. With
    // `fogShine` 1 the fog keeps its colour and only the sky is tinted; with 0 the fog is tinted
    // fully and the sky becomes 0.6 of it. Both w values in the division are 1, so the fog mode in
    // fog.w survives.
    const Vector4 daylight = light / ToLinear({0.62f, 0.68f, 0.78f});
    fog *= glm::mix(daylight, Vector4(1), fogShine);
    sky = glm::mix(fog * 0.6f, sky * daylight, fogShine);
}

MeshCache::Placed PlacedAt(const Matrix& matrix) {
    // GLM stores columns, so the transposed matrix yields rows. The fourth row of a place is 0, 0,
    // 0, 1 and can be dropped.
    const Matrix rows = glm::transpose(matrix);
    return {{rows[0], rows[1], rows[2]}};
}

void SetPassState(DrawPass pass) {
    const bool blends = pass >= DrawPass::Water;
    blends ? glEnable(GL_BLEND) : glDisable(GL_BLEND);
    // Added items sum up on the image, while others cover it by their alpha. The last two factors
    // keep the alpha that the target already has.
    glBlendFuncSeparate(GL_SRC_ALPHA, pass == DrawPass::Added ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE);
    // Water blends, yet writes depth, so it hides transparent items behind it that are drawn
    // later.
    glDepthMask(pass == DrawPass::Opaque || pass == DrawPass::Water);
}

// Sets the OpenGL state that the UI and the screen passes expect.
void SetPlainState() {
    for (const unsigned test : {GL_BLEND, GL_CULL_FACE, GL_DEPTH_TEST}) glDisable(test);
    // Clearing the depth buffer obeys this mask, so leaving it off would make a later glClear do
    // nothing to the depth.
    glDepthMask(GL_TRUE);
    glBindVertexArray(0);
    glActiveTexture(GL_TEXTURE0);
}

// The mask keeps the shift within 32 bits: layer 33 tests bit 1.
bool SeesLayer(const Camera& camera, int layer) { return camera.layerMask >> (layer & 31) & 1; }

Vector3 EyeOf(const Camera& camera) { return Vector3(glm::inverse(camera.ViewMatrix())[3]); }

BoundingFrustum FrustumOf(const Matrix& viewProjection) {
    BoundingFrustum frustum;
    frustum.Update(viewProjection);
    return frustum;
}

}  // namespace

// Must match the block "Frame" in common.glsl.
struct SceneRenderer::FrameValues {
    // Only matrices and four-part vectors are used, because they need no padding in a uniform
    // block. Spare w parts carry other values: shadow strength in sunDirection, the fog mode in
    // fogColor, the number of cascades in fogRange.
    Matrix viewProjection, shadowMatrix[ShadowMap::kMostCascades];
    Vector4 shadowOffset;
    Vector4 cameraPosition, sunDirection, sunColor;
    Vector4 ambientSky, ambientEquator, ambientGround;
    Vector4 skyColor, fogColor, fogRange, time, view;
};

SceneRenderer::SceneRenderer(GraphicsDevice& device)
    : mDevice(device), mPasses(device, mShaders), mDefaultSky([] {
          Material sky;
          sky.shader = "Sky";
          return sky;
      }()) {
    glGenBuffers(1, &mFrameBuffer);
    // Gives the buffer storage and binds it before any camera has been drawn.
    SetFrameValues({});
}

SceneRenderer::~SceneRenderer() { glDeleteBuffers(1, &mFrameBuffer); }

void SceneRenderer::Draw() {
    ++mFrame;
    // Cameras are inserted behind those of equal depth, so ties keep the order of Camera::All().
    mCameras.clear();
    for (Camera* camera : Camera::All())
        mCameras.emplace(std::ranges::upper_bound(mCameras, camera->depth, {}, [](Camera* one) { return one->depth; }),
                         camera);
    auto& loose = LooseMeshes::Instance().OfThisFrame();
    const size_t looseBefore = loose.size();
    // Handlers of OnBeginDraw run between cameras, so each entry is checked just before its turn.
    for (Camera* camera : mCameras)
        if (camera) Draw(*camera);
    // Removes the meshes added while drawing, because a redraw of this frame adds them again.
    loose.resize(looseBefore);

    UpdateVisibility();
    mMeshes.FreeUnused();
    mBuffers.FreeUnused();
    // Spares what was used in this frame or the one before: in frame 10, an entry last used in 8
    // goes and one from 9 stays.
    const auto isUnused = [this](const auto& entry) { return entry.second.usedInFrame < mFrame - 1; };
    std::erase_if(mTargets, isUnused);
    std::erase_if(mVariants, isUnused);
}

void SceneRenderer::Draw(Camera& camera) {
    // Raised before the size is read and items are collected, so handlers can still change the
    // camera or add loose meshes for it.
    CameraEvents::Instance().OnBeginDraw.Raise(camera, *this);
    const glm::ivec2 size(camera.TargetSize());
    if (size.x < 1 || size.y < 1) return;
    TakeUpSettings();
    // Compute work comes before any drawing for this camera, so that draws find its results in the
    // buffers.
    mCompute.Run(mBuffers);
    mBuffers.BindGlobal();
    if (camera.drawsDepthOnly) return DrawDepthOnly(camera);

    const EffectVolume* effects = camera.postProcessing ? EffectVolume::InForce() : nullptr;
    SceneTargets& targets = TargetsFor(camera, effects);
    FrameValues values = ValuesFor(camera, targets);
    // The w part is the shadow strength, 0 without sun or shadows. DrawShadows adds the cascades'
    // matrices to `values` and overwrites the uniform buffer with its own, so SetFrameValues must
    // follow it. It also draws to another target, hence Bind comes afterwards.
    if (values.sunDirection.w > 0) DrawShadows(camera, values);
    SetFrameValues(values);
    targets.Bind();
    Clear(camera);
    DrawScene(camera, targets, values.viewProjection);

    const auto& picture = camera.target ? camera.target : mDevice.FrameTarget();
    const unsigned framebuffer = mDevice.Textures().Framebuffer(picture);
    // The viewport's corner is a share of the picture: 0.5 of a width of 800 starts at pixel 400.
    const glm::ivec4 pixels(Vector2(camera.viewport) * Vector2(picture->Width(), picture->Height()), size);
    if (effects) mPasses.ApplyEffects(*effects, targets, framebuffer, pixels);
    else targets.CopyTo(framebuffer, pixels);
}

// --- Values for a whole camera image

void SceneRenderer::TakeUpSettings() {
    const RenderQuality& quality = RenderSettings::Instance().quality;
    const int anisotropy = std::min(GraphicsCard::Instance().mostAnisotropy, 8);
    mDevice.Textures().detail = {quality.textureLimit, quality.anisotropy == Anisotropy::ForceEnable ? anisotropy : 1,
                                 quality.anisotropy != Anisotropy::Disable ? anisotropy : 1};
    // ShaderOf compares only a material's own name and keywords, so variants chosen with other
    // global keywords or shadow softness must be dropped here.
    const auto& keywords = GlobalShaderValues::Instance().keywords;
    if (keywords == mGlobalKeywords && quality.softShadows == mSoftShadows) return;
    mGlobalKeywords = keywords;
    mSoftShadows = quality.softShadows;
    mVariants.clear();
}

SceneTargets& SceneRenderer::TargetsFor(const Camera& camera, bool hasEffects) {
    const RenderSettings& settings = RenderSettings::Instance();
    const GraphicsCard& card = GraphicsCard::Instance();
    // A scale of 0.5 turns a width of 1920 into 960. The lower limit of 1 keeps tiny cameras from
    // asking for an empty texture.
    const glm::ivec2 size = glm::clamp(
        glm::ivec2(camera.TargetSize() * settings.quality.renderScale * settings.bufferScale), 1, card.largestTexture);
    const bool isFloat = hasEffects && settings.quality.hdr && card.mostFloatSamples > 0;
    // isFloat implies that mostFloatSamples is at least 1, which std::clamp needs for its upper
    // limit.
    const int samples = std::clamp(settings.quality.samples, 1, isFloat ? card.mostFloatSamples : card.mostSamples);
    const SceneTargets::Format format{size.x, size.y, samples, isFloat};
    // Cameras with the same format share a target. This works because each one's image is copied
    // out before the next camera draws.
    SceneTargets& targets = mTargets.try_emplace(format, format).first->second;
    targets.usedInFrame = mFrame;
    return targets;
}

SceneRenderer::FrameValues SceneRenderer::ValuesFor(const Camera& camera, const SceneTargets& targets) const {
    const RenderSettings& settings = RenderSettings::Instance();
    FrameValues values{};
    values.viewProjection = camera.ProjectionMatrix() * camera.ViewMatrix();
    values.cameraPosition = Vector4(EyeOf(camera), 1);

    const Light* sun = settings.quality.mainLight == LightMode::Disabled ? nullptr : Light::Main();
    const bool hasShadows = sun && settings.quality.castShadows && camera.rendersShadows;
    // Points towards the sun, against the direction of its light. Without a sun it points up, with
    // no shadow strength, and sunColor is 0.
    values.sunDirection =
        sun ? Vector4(-sun->Owner().Forward(), hasShadows ? sun->shadowStrength : 0) : Vector4(0, 1, 0, 0);
    values.sunColor = sun ? ToLinear(sun->color, 1, sun->intensity * 1.3f) : Vector4(0);

    const bool isFlat = settings.ambientMode == AmbientMode::Flat;
    values.ambientSky = ToLinear(isFlat ? settings.ambientLight : settings.ambientSky);
    values.ambientEquator = ToLinear(isFlat ? settings.ambientLight : settings.ambientEquator);
    values.ambientGround = ToLinear(isFlat ? settings.ambientLight : settings.ambientGround);
    values.skyColor = ToLinear(settings.skyColor);
    // Fog that is switched off is passed as mode 0, which no FogMode uses.
    values.fogColor = ToLinear(settings.fogColor, settings.fog ? static_cast<float>(settings.fogMode) : 0);
    if (isFlat) TintSkyAndFog(values.ambientSky, settings.fogColor.a, values.skyColor, values.fogColor);
    values.fogRange = {settings.fogStart, settings.fogEnd, settings.fogDensity, 0};
    values.time.x = static_cast<float>(Clock::Instance().game.Now());
    values.time.y = targets.format.isFloat;
    values.view = {camera.nearPlane, camera.farPlane, targets.format.width, targets.format.height};
    return values;
}

void SceneRenderer::SetFrameValues(const FrameValues& values) {
    glBindBuffer(GL_UNIFORM_BUFFER, mFrameBuffer);
    // Replaces the whole storage, so draws already issued keep the values they were given.
    glBufferData(GL_UNIFORM_BUFFER, sizeof values, &values, GL_STREAM_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, mFrameBuffer);
}

// --- Items to draw

void SceneRenderer::Collect(const Camera& camera, const Matrix& viewProjection) {
    mItems.clear();
    const BoundingFrustum frustum = FrustumOf(viewProjection);
    const Vector3 eye = EyeOf(camera);
    for (Renderer* renderer : RendererList::Instance().all) {
        if (!renderer->DrawnMesh() || !SeesLayer(camera, renderer->Owner().layer)) continue;
        const Bounds bounds = renderer->WorldBounds();
        if (!frustum.IntersectsBox(bounds)) continue;
        // Only this method marks renderers as seen; shadow passes and depth-only cameras do not
        // make an object visible.
        renderer->mSeenInFrame = mFrame;
        AddItems(*renderer, glm::distance(bounds.Center(), eye) + renderer->sortingBias);
    }
    AddLooseItems(camera, frustum, false);
    // The order of these steps matters. Sharing gives equal materials one address, by which Sort
    // groups them; GroupSeenThrough needs the passes sorted; JoinEffects joins only neighbours;
    // SetPlaces must see the final list.
    ShareEqualMaterials();
    Sort();
    GroupSeenThrough(viewProjection);
    JoinEffects();
    SetPlaces();
}

void SceneRenderer::CollectSolid(const Camera& camera, const Matrix& viewProjection, bool forShadows) {
    mItems.clear();
    const BoundingFrustum frustum = FrustumOf(viewProjection);
    for (Renderer* renderer : RendererList::Instance().all)
        if ((renderer->castsShadows || !forShadows) && SeesLayer(camera, renderer->Owner().layer) &&
            renderer->DrawnMesh() && frustum.IntersectsBox(renderer->WorldBounds()))
            AddItems(*renderer, 0);
    AddLooseItems(camera, frustum, forShadows);
    // Items can be filtered only now, because the pass is known from the shader that AddItem looks
    // up.
    std::erase_if(mItems, [](const Item& item) { return item.pass != DrawPass::Opaque; });
    std::ranges::sort(mItems, {}, &Item::part);  // by mesh only, because materials do not affect the depth
    SetPlaces();
}

void SceneRenderer::AddItems(Renderer& renderer, float distance) {
    const auto& mesh = renderer.DrawnMesh();
    const auto& materials = renderer.materials;
    // Two parts with three materials give three items, the third drawing the last part again.
    // Three parts with one material use it for all three.
    for (size_t i = 0; i < std::max(mesh->submeshes.size(), materials.size()); ++i) {
        const Material* material = materials.empty() ? nullptr : materials[std::min(i, materials.size() - 1)].get();
        AddItem(mesh, i, material, renderer.DrawnPlace(), renderer.properties, distance);
    }
}

void SceneRenderer::AddLooseItems(const Camera& camera, const BoundingFrustum& frustum, bool forShadows) {
    for (const LooseMesh& loose : LooseMeshes::Instance().OfThisFrame()) {
        // A loose mesh without a camera is meant for all of them.
        if (!loose.mesh || (loose.camera && loose.camera != &camera) || !SeesLayer(camera, loose.layer)) continue;
        const Instances* many = loose.instances.get();
        const Bounds bounds = many ? many->bounds : Transformed(loose.mesh->bounds, loose.place);
        // AddItem adds nothing for a mesh without parts. Such meshes must be skipped here, or the
        // line after the call would set `instances` on some other item, or on an empty list.
        if ((forShadows && !loose.castsShadows) || loose.mesh->submeshes.empty() || !frustum.IntersectsBox(bounds))
            continue;
        AddItem(loose.mesh, loose.submesh, loose.material.get(), loose.place,
                many ? many->properties : loose.properties, glm::distance(bounds.Center(), EyeOf(camera)));
        mItems.back().instances = many;
    }
}

void SceneRenderer::AddItem(const std::shared_ptr<Mesh>& mesh, size_t part, const Material* material,
                            const Matrix& place, const ShaderValues& properties, float distance) {
    if (mesh->submeshes.empty()) return;
    if (!material) material = &mDefaultMaterial;
    const Shader& shader = ShaderOf(*material);
    // Items hold pointers to the mesh, material, place and properties, so these must stay where
    // they are until drawing is done. The item's number records the order of adding and breaks
    // ties in Sort. Empty properties become null, so that items without any compare as equal.
    mItems.push_back({shader.pass, distance, mItems.size(), &shader, material, &mesh,
                      &mesh->submeshes[std::min(part, mesh->submeshes.size() - 1)], &place,
                      properties.IsEmpty() ? nullptr : &properties});
}

const Shader& SceneRenderer::ShaderOf(const Material& material) {
    Variant& variant = mVariants[&material];
    variant.usedInFrame = mFrame;
    // The address alone is not enough: a material's shader or keywords may change, or a new
    // material may take the address of an old one.
    if (variant.shader && variant.name == material.shader && variant.keywords == material.keywords)
        return *variant.shader;
    std::set<std::string> keywords = material.keywords;
    keywords.insert(mGlobalKeywords.begin(), mGlobalKeywords.end());
    if (mSoftShadows) keywords.insert("SOFT_SHADOWS");
    variant = {material.shader, material.keywords, &mShaders.Find(material.shader, keywords), mFrame};
    return *variant.shader;
}

// Sorts transparent items from back to front, and others by shader, material and mesh, to draw many at once.
void SceneRenderer::Sort() {
    const auto isBefore = [](const Item& a, const Item& b) {
        if (a.pass != b.pass) return a.pass < b.pass;
        // The distances are swapped between the two sides so that the farther item comes first; at
        // equal distance the one added earlier does.
        if (a.pass >= DrawPass::Transparent) return std::tie(b.distance, a.number) < std::tie(a.distance, b.number);
        // The order of addresses means nothing, but it puts equal ones side by side. The number
        // decides last, because std::sort does not keep the order of equal items.
        return std::tie(a.shader, a.material, a.part, a.number) < std::tie(b.shader, b.material, b.part, b.number);
    };
    std::sort(mItems.begin(), mItems.end(), isBefore);
}

void SceneRenderer::SetPlaces() {
    mPlaces.clear();
    for (const Item& item : mItems) mPlaces.push_back(PlacedAt(*item.place));
    mMeshes.SetPlaces(mPlaces);
}

// --- Drawing

void SceneRenderer::DrawShadows(const Camera& camera, FrameValues& values) {
    const RenderQuality& quality = RenderSettings::Instance().quality;
    mShadowMap.Fit(camera, Vector3(values.sunDirection), quality);
    mShadowMap.Begin();
    glEnable(GL_POLYGON_OFFSET_FILL);
    // Pushes the stored depth away from the light, so that lit surfaces do not shadow themselves.
    glPolygonOffset(1.5f * quality.shadowDepthBias, 2 * quality.shadowDepthBias);
    for (int i = 0; i < mShadowMap.Cascades(); ++i) {
        values.shadowMatrix[i] = mShadowMap.ViewProjection(i);
        values.shadowOffset[i] = mShadowMap.TexelSize(i) * 1.5f * quality.shadowNormalBias;
        mShadowMap.BeginCascade(i);
        // The cascade's matrix decides what lies inside, while the camera still decides which
        // layers count.
        CollectSolid(camera, values.shadowMatrix[i], true);
        DrawDepthOfItems(values.shadowMatrix[i]);
    }
    glDisable(GL_POLYGON_OFFSET_FILL);
    // Stays 0 if no shadows are drawn.
    values.fogRange.w = static_cast<float>(mShadowMap.Cascades());
}

void SceneRenderer::DrawDepthOnly(const Camera& camera) {
    const Image& target = Need(camera.target.get(), "target of a camera that draws the depth only");
    glBindFramebuffer(GL_FRAMEBUFFER, mDevice.Textures().DepthFramebuffer(camera.target));
    glViewport(0, 0, target.Width(), target.Height());
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
    const Matrix viewProjection = camera.ProjectionMatrix() * camera.ViewMatrix();
    CollectSolid(camera, viewProjection, false);
    DrawDepthOfItems(viewProjection);
}

void SceneRenderer::DrawDepthOfItems(const Matrix& viewProjection) {
    // All values but the matrix are 0 during this pass, so the caller has to set its own again
    // before drawing in colour.
    FrameValues values{};
    values.viewProjection = viewProjection;
    SetFrameValues(values);
    mShaders.Find("Shadow", {}).program.Use();
    SetPassState(DrawPass::Opaque);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glEnable(GL_CULL_FACE);
    glFrontFace(GL_CW);
    for (size_t i = 0; i < mItems.size();) {
        // Neighbours need only share the mesh part here, as one shader draws them all.
        size_t end = i + 1;
        while (end < mItems.size() && mItems[end].part == mItems[i].part) ++end;
        DrawRun(i, end);
        i = end;
    }
    SetPlainState();
}

void SceneRenderer::Clear(const Camera& camera) {
    glDepthMask(GL_TRUE);
    if (camera.clear != CameraClear::Nothing) glClear(GL_DEPTH_BUFFER_BIT);
    if (camera.clear == CameraClear::Sky || camera.clear == CameraClear::SolidColor) {
        glClearColor(camera.background.r, camera.background.g, camera.background.b, camera.background.a);
        glClear(GL_COLOR_BUFFER_BIT);
    } else {
        // The target may still hold another camera's image, so what the picture already shows is
        // brought in as the background.
        mPasses.Paste(camera.target ? camera.target : mDevice.FrameTarget(), camera.viewport);
    }
}

void SceneRenderer::DrawScene(const Camera& camera, SceneTargets& targets, const Matrix& viewProjection) {
    Collect(camera, viewProjection);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    // A mirrored view reverses the winding of triangles, so front and back must be swapped.
    glFrontFace(camera.invertsCulling ? GL_CCW : GL_CW);
    glActiveTexture(GL_TEXTURE0 + Shader::kShadowMapUnit);
    glBindTexture(GL_TEXTURE_2D, mShadowMap.Texture());
    // Opaque items come first, so that the depth test spares the sky the pixels they cover. A dome
    // among the items replaces the sky.
    DrawItems(DrawPass::Opaque, DrawPass::Opaque);
    const bool hasDome = std::ranges::count(mItems, DrawPass::Dome, &Item::pass) > 0;
    if (camera.clear == CameraClear::Sky && !hasDome) DrawSky(camera);
    DrawItems(DrawPass::Dome, DrawPass::Dome);

    // The copy is made after everything solid and before water, because a shader cannot reliably
    // read the depth buffer that is being written. It is skipped if no item needs it.
    if (std::ranges::any_of(mItems, [](const Item& item) { return item.shader->readsDepth; })) targets.CopyDepth();
    glActiveTexture(GL_TEXTURE0 + Shader::kSceneDepthUnit);
    glBindTexture(GL_TEXTURE_2D, targets.DepthTexture());
    DrawItems(DrawPass::Water, DrawPass::Added);
    SetPlainState();
}

void SceneRenderer::DrawSky(const Camera& camera) {
    const auto& own = RenderSettings::Instance().skybox;
    const Material& material = own ? *own : mDefaultSky;
    const Shader& shader = ShaderOf(material);
    shader.program.Use();
    shader.Apply({&material, &GlobalShaderValues::Instance()}, mDevice.Textures());
    // Undoes Camera::ObliqueProjection, which mirrored views use and the sky's shader does not support.
    Matrix projection = camera.ProjectionMatrix();
    if (!camera.isOrthographic) {
        const Matrix plain = glm::perspectiveLH_NO(1.0f, 1.0f, camera.nearPlane, camera.farPlane);
        // Index 2 within a column is the row that yields depth. In a perspective matrix it depends
        // only on the near and far planes, so the field of view and aspect of 1 given above do not
        // matter.
        for (int column = 0; column < 4; ++column) projection[column][2] = plain[column][2];
    }
    const Matrix screenToWorld = glm::inverse(projection * camera.ViewMatrix());
    glUniformMatrix4fv(shader.program.Location("screenToWorld"), 1, false, &screenToWorld[0].x);
    SetPassState(DrawPass::Dome);
    glDisable(GL_CULL_FACE);
    mPasses.DrawTriangle();
}

void SceneRenderer::DrawItems(DrawPass first, DrawPass last) {
    // The last item drawn. State is set only where the next one differs from it, so nothing else
    // may change this state within the loop.
    const Item* before = nullptr;
    for (size_t i = 0; i < mItems.size();) {
        const Item& item = mItems[i];
        size_t end = i + 1;
        while (end < mItems.size() && mItems[end].part == item.part && mItems[end].material == item.material &&
               mItems[end].properties == item.properties)
            ++end;
        if (item.pass >= first && item.pass <= last) {
            if (!before || before->pass != item.pass) SetPassState(item.pass);
            if (!before || before->shader != item.shader) item.shader->program.Use();
            if (!before || before->material != item.material || before->properties != item.properties) {
                item.shader->Apply({item.properties, item.material, &GlobalShaderValues::Instance()},
                                   mDevice.Textures());
                item.Culls() ? glEnable(GL_CULL_FACE) : glDisable(GL_CULL_FACE);
            }
            DrawRun(i, end);
            before = &item;
        }
        i = end;
    }
}

void SceneRenderer::DrawRun(size_t first, size_t end) {
    const Item& item = mItems[first];
    const size_t triangles = item.part->indexCount / 3;
    // Items with Instances get a call of their own, and those between them are drawn together,
    // with `i` as their first place. If the run is 5 to 8 and item 7 has instances, this draws 5
    // and 6, then 7, then 8.
    for (size_t i = first, next = 0; i < end; i = next) {
        next = i + 1;
        if (const Instances* many = mItems[i].instances) {
            mMeshes.DrawAt(*item.mesh, *item.part, mBuffers.Rows(many->places), many->places->stride, many->count,
                           many->arguments ? mBuffers.Rows(many->arguments) : 0);
            mDevice.Count(triangles * many->count);
        } else {
            while (next < end && !mItems[next].instances) ++next;
            mMeshes.Draw(*item.mesh, *item.part, i, next - i);
            mDevice.Count(triangles * (next - i));
        }
    }
}

void SceneRenderer::UpdateVisibility() {
    std::vector<Ref<Renderer>> changed;  // a copy, because SetVisible calls code that may change RendererList
    // Picks renderers whose state differs from whether a camera saw them in this frame.
    for (Renderer* renderer : RendererList::Instance().all)
        if (renderer->mVisible != (renderer->mSeenInFrame == mFrame)) changed.emplace_back(renderer);
    // A callback may destroy a renderer further on in the list, so each is checked before its
    // turn.
    for (Renderer* renderer : changed)
        if (renderer) renderer->SetVisible(!renderer->mVisible);
}
