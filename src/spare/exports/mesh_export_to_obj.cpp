/*
 * Walks a scene tree and turns its static meshes into OBJ text. DoExport collects a subtree in one
 * ObjText, which calls MeshToString for each mesh and keeps the running vertex count that the face
 * numbers need. SplitExport walks the tree itself and calls DoExport for each active static object
 * that has a renderer.
 */
#include "spare/exports/mesh_export_to_obj.h"

#include <fmt/format.h>

#include "engine/files.h"
#include "engine/render/renderer.h"

namespace {

class ObjText {
public:
    explicit ObjText(bool makeSubmeshes) : mMakeSubmeshes(makeSubmeshes) {}

    std::string text = "#type mesh\n";

    void Add(const SceneObject& object) {
        text += fmt::format("#{}\n#-------\n", object.Name());
        const auto* renderer = object.GetComponent<MeshRenderer>();
        if (object.isStatic && mMakeSubmeshes) text += fmt::format("g {}\n", object.Name());
        if (object.isStatic && renderer && renderer->mesh) Add(*renderer->mesh, object);
        // A child that is inactive or not static is skipped with its whole subtree, even if it has
        // static descendants.
        for (const auto& child : object.Children())
            if (child->isStatic && child->IsActive()) Add(*child);
    }

private:
    void Add(const Mesh& mesh, const SceneObject& place) {
        // Pass the count before it grows: after a mesh of 4 vertices, index 0 of the next one
        // becomes 0 + 4 + 1 = 5.
        text += MeshExportToObj::MeshToString(mesh, place, mVertexCount);
        mVertexCount += mesh.vertices.size();  // the file numbers the vertices of all meshes consecutively
    }

    const bool mMakeSubmeshes;
    size_t mVertexCount = 0;
};

// The recursion shares the counter, which grows only when a file is written, so the file numbers
// have no gaps. Unlike ObjText, this walk continues below inactive and non-static objects.
void SplitExport(const SceneObject& object, const std::filesystem::path& folder, int& fileCount) {
    if (object.isStatic && object.IsActive() && object.GetComponent<MeshRenderer>())
        MeshExportToObj::DoExport(object, folder / fmt::format("{}.obj", fileCount++), true);
    for (const auto& child : object.Children()) SplitExport(*child, folder, fileCount);
}

}  // namespace

std::string MeshExportToObj::MeshToString(const Mesh& mesh, const SceneObject& place, size_t verticesBefore) {
    std::string text;
    for (const MeshVertex& vertex : mesh.vertices) {
        const Vector3 point = place.PointToWorld(vertex.position);
        text += fmt::format("v {:.5f} {:.5f} {:.5f}\n", point.x, point.y, point.z);
    }
    text += "\n";
    for (const MeshVertex& vertex : mesh.vertices) {
        const Vector3 normal = place.DirectionToWorld(vertex.normal);
        text += fmt::format("vn {} {} {}\n", normal.x, normal.y, normal.z);
    }
    text += "\n";
    for (const MeshVertex& vertex : mesh.vertices) text += fmt::format("vt {} {}\n", vertex.uv.x, vertex.uv.y);
    for (const Submesh& part : mesh.submeshes) {
        text += "\n";
        // Drops an incomplete last triangle: firstIndex 6 with indexCount 7 gives triangles at 6
        // and 9 and leaves out index 12.
        for (uint32_t i = part.firstIndex; i + 2 < part.firstIndex + part.indexCount; i += 3) {
            text += "f";
            // OBJ counts from 1. One number serves position, uv and normal, because the loops
            // above write one of each per vertex, in the same order.
            for (int corner = 0; corner < 3; ++corner)
                text += fmt::format(" {0}/{0}/{0}", verticesBefore + mesh.indices[i + corner] + 1);
            text += "\n";
        }
    }
    return text;
}

void MeshExportToObj::DoExport(const SceneObject& target, const std::filesystem::path& file, bool makeSubmeshes) {
    ObjText obj(makeSubmeshes);
    if (!makeSubmeshes) obj.text += fmt::format("g {}\n", target.Name());
    obj.Add(target);
    WriteFile(file, obj.text);
    LogInfo("Exported Mesh: {}", file.string());
}

void MeshExportToObj::SplitExport(const SceneObject& target, const std::filesystem::path& folder) {
    int fileCount = 0;
    ::SplitExport(target, folder, fileCount);
}
