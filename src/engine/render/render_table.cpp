/*
 * Connects strings in content files with code: component names with their classes, and file
 * extensions with the functions that turn a file's bytes into an asset. Both go into shared
 * registries, TextTypes and Assets, so this has to run before the first text or asset that relies
 * on one of these strings is read.
 */
#include "engine/render/render_table.h"

#include "engine/assets/assets.h"
#include "engine/draw/image.h"
#include "engine/render/camera.h"
#include "engine/render/compute_shader.h"
#include "engine/render/effect_volume.h"
#include "engine/render/lens_flare.h"
#include "engine/render/light.h"
#include "engine/render/lightmaps.h"
#include "engine/render/material.h"
#include "engine/render/mesh_files.h"
#include "engine/render/particle_sheet.h"
#include "engine/render/particle_system.h"
#include "engine/render/renderer.h"
#include "engine/render/shape_mesh.h"
#include "engine/render/strips.h"
#include "engine/scene/prefab.h"

void AddRenderComponents() {
    TextTypes& types = TextTypes::Instance();
    types.AddComponent<Camera>("Camera");
    types.AddComponent<EffectVolume>("EffectVolume");
    types.AddComponent<LensFlare>("LensFlare");
    types.AddComponent<Light>("Light");
    types.AddComponent<Lightmapped>("Lightmapped");
    types.AddComponent<MeshRenderer>("MeshRenderer");
    types.AddComponent<ParticleSystem>("ParticleSystem");
    types.AddComponent<LineRenderer>("LineRenderer");
    types.AddComponent<TrailRenderer>("TrailRenderer");

    Assets& assets = Assets::Instance();
    // The three formats share one loader that ignores its second argument, so Image::FromBytes
    // gets only a view of the string's bytes.
    for (const char* extension : {".png", ".jpg", ".webp"})
        assets.AddLoader(extension, [](const std::string& bytes, const std::string&) {
            return Image::FromBytes({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
        });
    for (const char* extension : {".gltf", ".glb"}) assets.AddLoader(extension, ReadGltf);
    assets.AddLoader(".sheet", PaintParticleSheet);
    assets.AddLoader(".obj", ReadObj);
    assets.AddLoader(".mesh", ReadShapes);
    assets.AddLoader(".compute", LoadComputeShader);
    assets.AddLoader(".mat", LoadMaterial);
}
