/*
 * Turns a glTF file into a single mesh. ReadGltf parses the bytes, then GltfReader walks the nodes
 * of one scene and appends their triangles to the shared vertex and index lists. If the file has a
 * skin, visited nodes also become bones and vertices get joint influences; joints hold node
 * indices until FinishSkin replaces them with bone indices. Vertices, bones, bind matrices and
 * animation keys are all mirrored in x, and must stay so together. Bad data ends in an exception
 * that names the path.
 */
#define TINYGLTF_IMPLEMENTATION
#define TINYGLTF_NO_STB_IMAGE
#define TINYGLTF_NO_STB_IMAGE_WRITE
#define TINYGLTF_NO_EXTERNAL_IMAGE
#include <tiny_gltf.h>

#include <fmt/core.h>

#include "base/gathered.h"
#include "engine/assets/assets.h"
#include "engine/motion/skinned_mesh.h"
#include "engine/render/mesh.h"
#include "engine/render/mesh_files.h"

namespace {

class GltfReader {
public:
    GltfReader(const tinygltf::Model& model, const std::string& path) : mModel(model), mPath(path) {
        // One skin anywhere in the file makes the whole mesh skinned. Both pointers then share one
        // object, so code that fills mMesh also fills the skinned mesh.
        if (!model.skins.empty()) mMesh = mSkinned = std::make_shared<SkinnedMesh>();
    }

    std::shared_ptr<Mesh> Read() {
        // The default scene is -1 if the file names none; the first scene is used then.
        const int scene = std::max(0, mModel.defaultScene);
        if (scene >= static_cast<int>(mModel.scenes.size())) Fail("no scene");
        for (const int node : mModel.scenes[static_cast<size_t>(scene)].nodes) ReadNode(node, Matrix(1), -1, 0);
        if (mMesh->indices.empty()) Fail("no triangles");
        // Mirroring x turns triangles inside out, so corners 0, 1, 2 become 0, 2, 1. This must
        // come before FinishSkin, which duplicates the influences in index order and has to match
        // the order that Flatten sees.
        for (size_t i = 0; i + 2 < mMesh->indices.size(); i += 3)
            std::swap(mMesh->indices[i + 1], mMesh->indices[i + 2]);
        if (mSkinned) FinishSkin();
        if (!mHasNormals) mMesh->Flatten();
        mMesh->Update();
        return mMesh;
    }

private:
    [[noreturn]] void Fail(const char* what) const { throw std::runtime_error(fmt::format("{}: {}", mPath, what)); }

    static Matrix Placed(const tinygltf::Node& node) {
        Matrix matrix(1);
        if (node.matrix.size() == 16) {
            // Both glTF and glm store matrices by column: number 13 goes to matrix[3][1], the y of
            // the translation.
            for (int i = 0; i < 16; ++i) matrix[i / 4][i % 4] = static_cast<float>(node.matrix[static_cast<size_t>(i)]);
            return matrix;
        }
        const auto vector = [](const std::vector<double>& numbers, float otherwise) {
            return numbers.size() < 3 ? Vector3(otherwise) : Vector3(numbers[0], numbers[1], numbers[2]);
        };
        const auto& r = node.rotation;
        // The file stores x, y, z, w, but the constructor takes w first.
        const Quaternion rotation = r.size() == 4 ? Quaternion(static_cast<float>(r[3]), static_cast<float>(r[0]),
                                                               static_cast<float>(r[1]), static_cast<float>(r[2]))
                                                  : kNoRotation;
        return Placement(vector(node.translation, 0), rotation, vector(node.scale, 1));
    }

    void ReadNode(int index, const Matrix& parent, int parentBone, int depth) {
        // Stops the recursion if a node is its own descendant. Roots have depth 0, so a genuine
        // hierarchy may have up to 65 levels.
        if (depth > 64) Fail("its nodes run in circles");
        const tinygltf::Node& node = mModel.nodes.at(static_cast<size_t>(index));
        const Matrix matrix = parent * Placed(node);
        // A node's bone is added before those of its children, so a parent's index is always lower
        // than its child's. Roots get the parent -1.
        const int bone = mSkinned ? AddBone(index, parentBone) : -1;
        if (node.mesh >= 0)
            for (const auto& primitive : mModel.meshes.at(static_cast<size_t>(node.mesh)).primitives) {
                if (primitive.mode != TINYGLTF_MODE_TRIANGLES && primitive.mode != -1) continue;
                // In glTF, a skinned mesh is placed by its joints; its node's matrix is ignored.
                ReadPart(primitive, node.skin >= 0 ? Matrix(1) : matrix);
                // In a skinned mesh, primitives without a skin need influences too, because pulls
                // must have one entry per vertex, in the same order.
                if (mSkinned) node.skin >= 0 ? ReadPulls(primitive, node.skin) : TieToNode(index, matrix);
            }
        for (const int child : node.children) ReadNode(child, matrix, bone, depth + 1);
    }

    // Expresses a transform in the mirrored space: a translation of (2, 3, 4) becomes (-2, 3, 4).
    // The mirror is its own inverse, so mirrored matrices multiply to the mirrored product, and
    // each bone can be converted on its own.
    static Matrix Mirrored(const Matrix& matrix) {
        const Matrix mirror = Placement(Vector3(0), kNoRotation, {-1, 1, 1});
        return mirror * matrix * mirror;
    }

    int AddBone(int index, int parent) {
        const tinygltf::Node& node = mModel.nodes[static_cast<size_t>(index)];
        const Matrix local = Mirrored(Placed(node));
        SkinnedMesh::Bone bone{node.name.empty() ? fmt::format("Node{}", index) : node.name, parent, Vector3(local[3])};
        // PathOf joins bone names with slashes, so a name must not contain one.
        std::ranges::replace(bone.name, '/', '_');
        glm::mat3 axes(local);
        for (int i = 0; i < 3; ++i) bone.scale[i] = glm::length(axes[i]), axes[i] = Normalized(axes[i]);
        // A quaternion cannot hold a reflection, so it is moved into the scale. A scale of (1, 1,
        // -1) becomes (-1, 1, 1) with a half turn around y, which gives the same matrix.
        if (glm::determinant(axes) < 0) bone.scale.x *= -1, axes[0] *= -1;
        bone.rotation = glm::quat_cast(axes);
        mSkinned->bones.push_back(bone);
        return mBoneOfNode[index] = static_cast<int>(mSkinned->bones.size()) - 1;
    }

    // Ties the vertices just read to one new joint that follows the node. ReadPart has already
    // moved them by the node's matrix, so the joint's bind matrix is the inverse: the two cancel
    // out until the node moves. The resize leaves earlier influences alone, and its joint index is
    // that of the joint pushed next.
    void TieToNode(int node, const Matrix& matrix) {
        mSkinned->pulls.resize(mMesh->vertices.size(), {{static_cast<uint32_t>(mSkinned->joints.size())}});
        mSkinned->joints.push_back({node, Mirrored(glm::inverse(matrix))});
    }

    // Appends a skin's joints on first use and returns where they start; later primitives with the
    // same skin share them. If 20 joints are stored already, the skin starts at 20 and its joint 3
    // is number 23.
    uint32_t FirstJointOf(int skinIndex) {
        const auto [first, isNew] = mFirstJoints.emplace(skinIndex, static_cast<uint32_t>(mSkinned->joints.size()));
        if (!isNew) return first->second;
        const tinygltf::Skin& skin = mModel.skins.at(static_cast<size_t>(skinIndex));
        const Items binds = skin.inverseBindMatrices >= 0 ? Open(skin.inverseBindMatrices) : Items();
        for (size_t i = 0; i < skin.joints.size(); ++i) {
            Matrix bind(1);
            // A joint without a bind matrix keeps the identity, which is glTF's default.
            if (i < binds.count && binds.numbers == 16)
                for (int n = 0; n < 16; ++n) bind[n / 4][n % 4] = static_cast<float>(binds.Number(i, n));
            mSkinned->joints.push_back({skin.joints[i], Mirrored(bind)});
        }
        return first->second;
    }

    void ReadPulls(const tinygltf::Primitive& primitive, int skin) {
        const uint32_t first = FirstJointOf(skin);
        const auto count = static_cast<float>(mModel.skins[static_cast<size_t>(skin)].joints.size());
        const auto joints = ReadNumbers(primitive, "JOINTS_0", 4), weights = ReadNumbers(primitive, "WEIGHTS_0", 4);
        // Here i counts within the primitive, while the condition looks at the whole mesh. Earlier
        // primitives have already filled their influences, so the loop runs once per new vertex.
        for (size_t i = 0; mSkinned->pulls.size() < mMesh->vertices.size(); ++i) {
            if (i >= joints.size() || i >= weights.size()) Fail("a corner without joints");
            SkinnedMesh::Pull& pull = mSkinned->pulls.emplace_back();
            // Makes the weights add up to 1: (2, 1, 1, 0) becomes (0.5, 0.25, 0.25, 0). The lower
            // limit avoids a division by zero if all are 0.
            pull.weights = weights[i] / std::max(glm::dot(weights[i], Vector4(1)), 1e-6f);
            for (int n = 0; n < 4; ++n) {
                // The negated form also rejects NaN, which fails both comparisons. It has to come
                // before the cast, which is undefined for numbers out of range.
                if (!(joints[i][n] >= 0 && joints[i][n] < count)) Fail("a joint that does not exist");
                pull.joints[n] = first + static_cast<uint32_t>(joints[i][n]);
            }
        }
    }

    void FinishSkin() {
        // This has to wait until all nodes are read, because a joint's node may come after the
        // mesh that uses it.
        for (SkinnedMesh::Joint& joint : mSkinned->joints) {
            if (!mBoneOfNode.contains(joint.bone)) Fail("a joint outside of its scene");
            joint.bone = mBoneOfNode[joint.bone];
        }
        // Mesh::Flatten will duplicate shared vertices, so their joint influences are duplicated here.
        if (!mHasNormals) {
            const auto shared = std::exchange(mSkinned->pulls, {});
            for (const uint32_t index : mMesh->indices) mSkinned->pulls.push_back(shared[index]);
        }
        // Channels for nodes outside the scene and for morph weights are left out. Animations with
        // the same name add to the same take.
        for (const tinygltf::Animation& animation : mModel.animations)
            for (const tinygltf::AnimationChannel& channel : animation.channels)
                if (mBoneOfNode.contains(channel.target_node) && channel.target_path != "weights")
                    mSkinned->takes[animation.name].push_back(
                        ReadChannel(channel, animation.samplers.at(static_cast<size_t>(channel.sampler))));
    }

    // Joins the names from the root down, such as "Hips/Spine/Head". The recursion ends at the
    // bone whose parent is -1.
    std::string PathOf(int bone) const {
        const SkinnedMesh::Bone& own = mSkinned->bones[static_cast<size_t>(bone)];
        return own.parent < 0 ? own.name : PathOf(own.parent) + "/" + own.name;
    }

    ClipChannel ReadChannel(const tinygltf::AnimationChannel& source, const tinygltf::AnimationSampler& sampler) const {
        ClipChannel channel;
        channel.path = PathOf(mBoneOfNode.at(source.target_node));
        // Mirroring x negates the x of a translation. For a rotation it keeps x and w but negates
        // y and z, since turns around those axes reverse; a scale stays as it is.
        Vector4 mirror(-1, 1, 1, 1);
        if (source.target_path == "rotation") channel.property = ClipProperty::Rotation, mirror = {1, -1, -1, 1};
        if (source.target_path == "scale") channel.property = ClipProperty::Scale, mirror = Vector4(1);
        // With CUBICSPLINE, the file stores two tangents with each value, which are not used.
        const bool hasSlopes = sampler.interpolation == "CUBICSPLINE";
        if (!hasSlopes) channel.between = sampler.interpolation == "STEP" ? KeyBlend::Step : KeyBlend::Linear;
        const Items times = Open(sampler.input), values = Open(sampler.output);
        // A spline has three items per key, with the value in the middle, so key 2 reads item 7.
        // Ten such keys need 30 items; this check keeps the reads below within the values.
        if (values.count < times.count * (hasSlopes ? 3 : 1)) Fail("keys without values");
        for (size_t i = 0; i < times.count; ++i) {
            ClipKey& key = channel.keys.emplace_back();
            key.time = static_cast<float>(times.Number(i, 0));
            for (int n = 0; n < std::min(4, values.numbers); ++n)
                key.value[n] = static_cast<float>(values.Number(hasSlopes ? i * 3 + 1 : i, n)) * mirror[n];
        }
        return channel;
    }

    // Reverses x and the winding order, because files are right-handed with counter-clockwise front faces.
    void ReadPart(const tinygltf::Primitive& primitive, const Matrix& matrix) {
        const auto positions = ReadNumbers(primitive, "POSITION", 3);
        const auto normals = ReadNumbers(primitive, "NORMAL", 3), uvs = ReadNumbers(primitive, "TEXCOORD_0", 2);
        const auto colors = ReadNumbers(primitive, "COLOR_0", 4);
        // The inverse transpose keeps normals perpendicular under uneven scale. With x doubled,
        // the surface direction (1, 1, 0) becomes (2, 1, 0) and its normal (1, -1, 0) becomes
        // (0.5, -1, 0); their dot product is still 0.
        const glm::mat3 turned = glm::transpose(glm::inverse(glm::mat3(matrix)));
        const Pixel base = BaseColor(primitive.material);
        const auto start = static_cast<uint32_t>(mMesh->vertices.size());
        mHasNormals = mHasNormals || !normals.empty();
        for (size_t i = 0; i < positions.size(); ++i) {
            MeshVertex vertex;
            vertex.position = Vector3(matrix * Vector4(Vector3(positions[i]), 1)) * Vector3(-1, 1, 1);
            if (i < normals.size()) vertex.normal = Normalized(turned * Vector3(normals[i])) * Vector3(-1, 1, 1);
            if (i < uvs.size()) vertex.uv = {uvs[i].x, uvs[i].y};
            // Vertex colours replace the material's base colour; the two are not multiplied.
            vertex.color = i < colors.size() ? Pixel(Color{colors[i].x, colors[i].y, colors[i].z, colors[i].w}) : base;
            mMesh->vertices.push_back(vertex);
        }
        const Submesh part{static_cast<uint32_t>(mMesh->indices.size()), 0};
        ReadIndices(primitive, start, positions.size());
        mMesh->submeshes.push_back({part.firstIndex, static_cast<uint32_t>(mMesh->indices.size()) - part.firstIndex});
    }

    Color BaseColor(int material) const {
        if (material < 0) return {};
        const auto& factor = mModel.materials.at(static_cast<size_t>(material)).pbrMetallicRoughness.baseColorFactor;
        if (factor.size() != 4) return {};
        // Converts the file's linear colour to sRGB.
        const auto part = [&](size_t i) { return std::pow(static_cast<float>(factor[i]), 1 / 2.2f); };
        return {part(0), part(1), part(2), static_cast<float>(factor[3])};
    }

    // Numbers in the file's buffer. Open has checked that they are inside it.
    struct Items {
        const uint8_t* start = nullptr;
        size_t count = 0, stride = 0;
        int kind = 0, numbers = 0;
        bool normalized = false;

        double Number(size_t item, int index) const {
            const uint8_t* place = start + item * stride;
            // The argument only selects the type. The bytes are copied because they may not be
            // aligned for it. Normalized integers are divided by their type's maximum, so an
            // unsigned byte of 51 gives 0.2. A double holds every uint32_t exactly, so large
            // indices survive.
            const auto read = [&]<class T>(T value) {
                std::memcpy(&value, place + static_cast<size_t>(index) * sizeof(T), sizeof(T));
                const double number = static_cast<double>(value);
                return normalized && std::is_integral_v<T> ? number / std::numeric_limits<T>::max() : number;
            };
            switch (kind) {
                case TINYGLTF_COMPONENT_TYPE_BYTE: return read(int8_t());
                case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE: return read(uint8_t());
                case TINYGLTF_COMPONENT_TYPE_SHORT: return read(int16_t());
                case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT: return read(uint16_t());
                case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT: return read(uint32_t());
                default: return read(float());
            }
        }
    };

    Items Open(int index) const {
        const tinygltf::Accessor& accessor = mModel.accessors.at(static_cast<size_t>(index));
        if (accessor.bufferView < 0) Fail("items without a buffer");
        const tinygltf::BufferView& view = mModel.bufferViews.at(static_cast<size_t>(accessor.bufferView));
        const auto& bytes = mModel.buffers.at(static_cast<size_t>(view.buffer)).data;
        const int stride = accessor.ByteStride(view);
        Items items;
        items.count = accessor.count;
        items.kind = accessor.componentType;
        items.numbers = tinygltf::GetNumComponentsInType(static_cast<uint32_t>(accessor.type));
        items.normalized = accessor.normalized;
        const int size =
            tinygltf::GetComponentSizeInBytes(static_cast<uint32_t>(accessor.componentType)) * items.numbers;
        if (stride < size || size <= 0) Fail("items of an unknown kind");
        items.stride = static_cast<size_t>(stride);
        const size_t start = view.byteOffset + accessor.byteOffset;
        // The count is limited first, to keep an absurd one from overflowing the multiplication.
        // The last item needs only its own size, not a full stride: three items of 12 bytes with a
        // stride of 16 need 2 * 16 + 12 = 44 bytes.
        if (items.count > bytes.size() ||
            start + (items.count ? (items.count - 1) * items.stride : 0) + static_cast<size_t>(size) > bytes.size())
            Fail("items beyond the end of its buffer");
        items.start = bytes.data() + start;
        return items;
    }

    std::vector<Vector4> ReadNumbers(const tinygltf::Primitive& primitive, const char* name, int numbers) const {
        const auto found = primitive.attributes.find(name);
        if (found == primitive.attributes.end()) return {};
        const Items items = Open(found->second);
        // Components that the file lacks stay 1, so a colour with three numbers is opaque.
        std::vector<Vector4> result(items.count, Vector4(1));
        for (size_t i = 0; i < items.count; ++i)
            for (int n = 0; n < std::min(numbers, items.numbers); ++n)
                result[i][n] = static_cast<float>(items.Number(i, n));
        return result;
    }

    // The file counts corners from the primitive's own first vertex, so start is added: with 100
    // vertices before it, corner 2 becomes 102. Without indices, every three vertices in a row
    // form a triangle.
    void ReadIndices(const tinygltf::Primitive& primitive, uint32_t start, size_t vertexCount) {
        if (primitive.indices < 0) {
            for (uint32_t i = 0; i < vertexCount; ++i) mMesh->indices.push_back(start + i);
            if (vertexCount % 3) Fail("a triangle that ends too soon");
            return;
        }
        const Items items = Open(primitive.indices);
        for (size_t i = 0; i < items.count; ++i) {
            const auto index = static_cast<uint32_t>(items.Number(i, 0));
            // Compared before start is added, so a primitive cannot reach the vertices of another.
            if (index >= vertexCount) Fail("a corner that does not exist");
            mMesh->indices.push_back(start + index);
        }
    }

    // The model and path are only referenced and must outlive the reader.
    const tinygltf::Model& mModel;
    const std::string& mPath;
    bool mHasNormals = false;
    std::shared_ptr<Mesh> mMesh = std::make_shared<Mesh>();
    std::shared_ptr<SkinnedMesh> mSkinned;  // the same object as mMesh; null if the file has no skin
    std::map<int, int> mBoneOfNode;
    std::map<int, uint32_t> mFirstJoints;
};

}  // namespace

std::shared_ptr<Mesh> ReadGltf(const std::string& bytes, const std::string& path) {
    tinygltf::TinyGLTF loader;
    // Accepts images without decoding them, since only the geometry, base colours and animations
    // are used.
    loader.SetImageLoader([](auto...) { return true; }, nullptr);
    tinygltf::Model model;
    std::string error, warning;
    const auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
    const auto size = static_cast<unsigned>(bytes.size());
    // The format is recognised by its first bytes, not by the file's extension.
    const bool read = bytes.starts_with("glTF")
                          ? loader.LoadBinaryFromMemory(&model, &error, &warning, data, size)
                          : loader.LoadASCIIFromString(&model, &error, &warning, bytes.data(), size, "");
    if (!read) throw std::runtime_error(fmt::format("{} cannot be read: {}", path, error));
    return GltfReader(model, path).Read();
}

GATHERED(Assets& assets) {
    for (const char* extension : {".gltf", ".glb"}) assets.AddLoader(extension, ReadGltf);
}
