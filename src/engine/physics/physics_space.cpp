/*
 * Mirrors the scene's active colliders in a Bullet world, runs one Bullet step per fixed update
 * and writes the result back. TakeOver builds or reuses one Body per RigidBody or static object,
 * and TakeOverJoints then connects them, so it must run second. After the step, GiveBack copies
 * poses and speeds to the scene, and ReportCollisions tells receivers about new contacts. They
 * share the World in mWorld, and each Bullet body's user pointer leads back to its Body. Ray casts
 * also begin with TakeOver and so see the current scene.
 */
#include "engine/physics/physics_space.h"

#include <btBulletDynamicsCommon.h>

#include <algorithm>

#include "base/gathered.h"
#include "engine/box_collider.h"
#include "engine/frame.h"
#include "engine/physics/rigid_body.h"
#include "engine/round_colliders.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scenes.h"

namespace {

constexpr float kTornOff = 0.05f;  // maximum distance of a body from its joint, if the joint has usesProjection

btVector3 ToBullet(const Vector3& vector) { return {vector.x, vector.y, vector.z}; }
btQuaternion ToBullet(const Quaternion& turn) { return {turn.x, turn.y, turn.z, turn.w}; }
btTransform Place(const Quaternion& turn, const Vector3& position) {
    return btTransform(ToBullet(turn), ToBullet(position));
}
Vector3 FromBullet(const btVector3& vector) { return {vector.x(), vector.y(), vector.z()}; }
Quaternion FromBullet(const btQuaternion& turn) { return {turn.w(), turn.x(), turn.y(), turn.z()}; }

struct Pose {
    Vector3 position;
    Quaternion rotation;
    // Compares exactly. This works because GiveBack stores the pose as read back from the object,
    // with its rounding included.
    bool operator==(const Pose&) const = default;
};

Pose PoseOf(const SceneObject& object) { return {object.Position(), object.Rotation()}; }

// One collider in its body's unscaled space. TakeOver compares new pieces with the previous ones
// to decide whether a Body can be kept.
struct Piece {
    Ref<Collider> collider;
    Vector3 center;
    Quaternion rotation;
    Vector3 size;  // box: its size; sphere: the radius; capsule: radius, height and direction

    // Pieces are recalculated from world poses, so rounding must not count as a change. A
    // quaternion and its negative are the same rotation, hence std::abs; 0.99999 allows about half
    // a degree.
    bool IsSame(const Piece& other) const {
        constexpr float kTolerance = 1e-3f;
        return collider == other.collider && glm::distance(center, other.center) < kTolerance &&
               glm::distance(size, other.size) < kTolerance && std::abs(glm::dot(rotation, other.rotation)) > 0.99999f;
    }
};

// Applies the scale here, because the poses given to Bullet have none. Radii use the largest axis
// to stay round: a capsule with radius 0.5, height 2 and direction 1 at scale (1, 3, 2) gives
// (1.5, 6, 1).
Vector3 SizeOf(const Collider& collider) {
    const Vector3 scale = glm::abs(collider.Owner().LossyScale());
    const float most = std::max({scale.x, scale.y, scale.z});
    if (const auto* box = dynamic_cast<const BoxCollider*>(&collider)) return box->size * scale;
    if (const auto* ball = dynamic_cast<const SphereCollider*>(&collider)) return Vector3(ball->radius * most);
    const auto& capsule = dynamic_cast<const CapsuleCollider&>(collider);
    return {capsule.radius * most, capsule.height * scale[capsule.direction], static_cast<float>(capsule.direction)};
}

Piece PieceOf(Collider& collider, const Pose& body) {
    const Quaternion back = glm::inverse(body.rotation);
    return {&collider, back * (collider.Owner().PointToWorld(collider.center) - body.position),
            back * collider.Owner().Rotation(), SizeOf(collider)};
}

// Bullet takes half sizes for boxes, and for capsules the length between the centres of the round
// ends. Height 6 and radius 1.5 leave 6 - 3 = 3; a capsule lower than twice its radius gets 0 and
// acts as a ball.
std::unique_ptr<btCollisionShape> ShapeOf(const Piece& piece) {
    if (dynamic_cast<const BoxCollider*>(&*piece.collider))
        return std::make_unique<btBoxShape>(ToBullet(piece.size * 0.5f));
    const float radius = piece.size.x;
    if (dynamic_cast<const SphereCollider*>(&*piece.collider)) return std::make_unique<btSphereShape>(radius);
    const float straight = std::max(piece.size.y - 2 * radius, 0.0f);
    if (piece.size.z == 0) return std::make_unique<btCapsuleShapeX>(radius, straight);
    if (piece.size.z == 2) return std::make_unique<btCapsuleShapeZ>(radius, straight);
    return std::make_unique<btCapsuleShape>(radius, straight);
}

enum class Moving { Never, ByOthers, ByItself };

}  // namespace

// Bullet keeps raw pointers to the shapes and to this object, so a Body must stay at one address
// and leave the world before it is destroyed.
struct PhysicsSpace::Body {
    Body(SceneObject& object, RigidBody* rigidBody, Moving moving, std::vector<Piece> pieces)
        : object(&object), rigidBody(rigidBody), moving(moving), pieces(std::move(pieces)) {
        // Bullet takes a body's origin as its centre of mass, so the pieces are placed around
        // their average centre: pieces at y 0 and 2 give a center of 1 and are placed at -1 and 1.
        for (const Piece& piece : this->pieces) center += piece.center / static_cast<float>(this->pieces.size());
        for (const Piece& piece : this->pieces) {
            shapes.push_back(ShapeOf(piece));
            whole.addChildShape(Place(piece.rotation, piece.center - center), shapes.back().get());
        }
        // Bullet treats mass 0 as immovable, so static and kinematic bodies get it, and simulated
        // ones get at least 0.001.
        const float mass = moving == Moving::ByItself ? std::max(rigidBody->mass, 0.001f) : 0;
        btVector3 inertia(0, 0, 0);
        if (mass > 0) whole.calculateLocalInertia(mass, inertia);
        btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, &whole, inertia);
        // These settings are read only here, so later changes of them, of mass or of isFlat reach
        // Bullet only when TakeOver builds a new Body.
        info.m_friction = rigidBody ? rigidBody->friction : 0.8f;
        info.m_restitution = rigidBody ? rigidBody->bounciness : 0.2f;
        if (rigidBody) info.m_linearDamping = info.m_angularDamping = std::clamp(rigidBody->drag, 0.0f, 1.0f);
        body.emplace(info);
        body->setUserPointer(this);
        // A sleeping body would ignore the velocities and forces from FixedUpdate, because setting
        // them does not wake it.
        body->setActivationState(DISABLE_DEACTIVATION);
        if (moving == Moving::ByOthers)
            body->setCollisionFlags(body->getCollisionFlags() | btCollisionObject::CF_KINEMATIC_OBJECT);
        if (rigidBody && rigidBody->isFlat) {
            body->setLinearFactor({1, 1, 0});
            body->setAngularFactor({0, 0, 1});
        }
        TakePose();
        // TakePose leaves this transform alone for kinematic bodies. Without this line, the first
        // step would give them a speed as if they had come from the world's origin.
        body->setInterpolationWorldTransform(body->getWorldTransform());
    }

    void TakePose() {
        pose = PoseOf(*object);
        body->setWorldTransform(Place(pose.rotation, pose.position + pose.rotation * center));
        // Bullet calculates the speed of a kinematic body from the difference between both transforms.
        if (moving != Moving::ByOthers) body->setInterpolationWorldTransform(body->getWorldTransform());
    }

    // Reverses TakePose, from the centre of mass back to the object's position.
    Pose PoseNow() const {
        const btTransform& place = body->getWorldTransform();
        const Quaternion rotation = FromBullet(place.getRotation());
        return {FromBullet(place.getOrigin()) - rotation * center, rotation};
    }

    bool Moves() const { return moving == Moving::ByItself && object && rigidBody; }

    Ref<SceneObject> object;
    Ref<RigidBody> rigidBody;  // null for a static body
    Moving moving;
    std::vector<Piece> pieces;
    Vector3 center{0};  // centre of mass, in the object's unscaled space
    Pose pose;
    // Members are destroyed from last to first, so the body goes before the shapes it points to.
    std::vector<std::unique_ptr<btCollisionShape>> shapes;
    btCompoundShape whole;
    std::optional<btRigidBody> body;
};

// Can outlive the bodies it connects: Remove drops only the constraint, and the offsets stay for
// the next one. Use own and other only while constraint is set, since they may point to destroyed
// bodies otherwise.
struct PhysicsSpace::Joint {
    Ref<CharacterJoint> joint;
    Vector3 anchor, otherAnchor;            // offset of the joint from each object, along the object's axes
    Quaternion rotation, otherRotation;     // orientation of the joint's frame, relative to each body
    Body *own = nullptr, *other = nullptr;  // set while the joint is active
    std::unique_ptr<btTypedConstraint> constraint = nullptr;
};

std::unique_ptr<btTypedConstraint> PhysicsSpace::ConstraintOf(const Joint& joint) {
    // The stored offsets start at the objects' positions, but Bullet's start at the centres of
    // mass.
    const Vector3 anchor = joint.anchor - joint.own->center, otherAnchor = joint.otherAnchor - joint.other->center;
    // Flat bodies rotate only about the z axis, so they get a joint without limits for swing and twist.
    if (joint.own->rigidBody->isFlat)
        return std::make_unique<btPoint2PointConstraint>(*joint.own->body, *joint.other->body, ToBullet(anchor),
                                                         ToBullet(otherAnchor));
    auto constraint = std::make_unique<btConeTwistConstraint>(
        *joint.own->body, *joint.other->body, Place(joint.rotation, anchor), Place(joint.otherRotation, otherAnchor));
    // Bullet takes the limit to either side in radians: a swing of 40 becomes about 0.7.
    const float swing = glm::radians(joint.joint->swing);
    constraint->setLimit(swing, swing, glm::radians(joint.joint->twist));
    return constraint;
}

struct PhysicsSpace::World {
    struct Meeting {
        Ref<SceneObject> one;
        Collision collision;
        Ref<SceneObject> other;
    };

    // Takes everything out while the Bullet world still exists. Constraints go first because they
    // refer to the bodies.
    ~World() {
        for (const Joint& joint : joints)
            if (joint.constraint) bullet.removeConstraint(joint.constraint.get());
        for (const auto& body : bodies) bullet.removeRigidBody(&*body->body);
    }

    // Bodies with a CharacterJoint never collide with each other, because connected limbs would push each other away.
    void Add(Body& body) {
        using Filter = btBroadphaseProxy;
        constexpr int kLimb = 64;
        const bool isLimb = body.object->GetComponent<CharacterJoint>();
        const int group = isLimb                            ? kLimb
                          : body.moving == Moving::ByItself ? Filter::DefaultFilter
                                                            : Filter::StaticFilter;
        // Two bodies can meet only if each one's mask contains the other's group. Limbs leave out
        // limbs, and other bodies that do not move by themselves leave out the static group.
        // AllFilter has all bits set, so XOR clears just the one in others.
        const int others = isLimb ? kLimb : body.moving == Moving::ByItself ? 0 : Filter::StaticFilter;
        bullet.addRigidBody(&*body.body, group, Filter::AllFilter ^ others);
    }

    // The caller must keep the Body alive until this returns. Its touching pairs go too, because a
    // new Body could get the same address, and its first contact would then go unreported.
    void Remove(Body& gone) {
        for (Joint& joint : joints)
            if (joint.constraint && (joint.own == &gone || joint.other == &gone)) {
                bullet.removeConstraint(joint.constraint.get());
                joint.constraint = nullptr;
            }
        std::erase_if(touching, [&](const auto& pair) { return pair.first == &gone || pair.second == &gone; });
        bullet.removeRigidBody(&*gone.body);
    }

    // Returns null for a kinematic or missing RigidBody, so a joint to it gets no constraint.
    Body* Find(const RigidBody* rigidBody) const {
        const auto found = std::ranges::find_if(
            bodies, [=](const auto& body) { return rigidBody && body->rigidBody == rigidBody && body->Moves(); });
        return found == bodies.end() ? nullptr : found->get();
    }

    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    // Holds pointers to the four members above, so they must be declared first.
    btDiscreteDynamicsWorld bullet{&dispatcher, &broadphase, &solver, &configuration};
    std::vector<std::unique_ptr<Body>> bodies;  // parents before their children
    std::vector<Joint> joints;
    std::set<std::pair<const Body*, const Body*>> touching;
};

// Defined here because unique_ptr needs the full type of World to destroy it.
PhysicsSpace::PhysicsSpace() : mWorld(std::make_unique<World>()) {}
PhysicsSpace::~PhysicsSpace() = default;

// --- Scene to physics

void PhysicsSpace::TakeOver() {
    struct Found {
        SceneObject* object;
        RigidBody* rigidBody;
        std::vector<Collider*> colliders;
    };
    std::vector<Found> all;
    for (const auto& root : Owner().GetScene()->Roots())
        for (Collider* collider : root->GetComponentsInChildren<Collider>(Inactive::Skip)) {
            if (!collider->IsActiveAndEnabled()) continue;
            auto* rigidBody = collider->Owner().GetComponentInParents<RigidBody>();
            SceneObject* object = rigidBody ? &rigidBody->Owner() : &collider->Owner();
            auto place = std::ranges::find(all, object, &Found::object);
            if (place == all.end()) place = all.insert(all.end(), {object, rigidBody, {}});
            place->colliders.push_back(collider);
        }

    // The old list keeps bodies alive until Remove has run. A reused body is moved out and leaves
    // null behind, so whatever remains at the end has vanished or changed.
    std::vector<std::unique_ptr<Body>> before = std::move(mWorld->bodies);
    mWorld->bodies.clear();
    for (const Found& found : all) {
        const Moving moving = !found.rigidBody               ? Moving::Never
                              : found.rigidBody->isKinematic ? Moving::ByOthers
                                                             : Moving::ByItself;
        const Pose pose = PoseOf(*found.object);
        std::vector<Piece> pieces;
        for (Collider* collider : found.colliders) pieces.push_back(PieceOf(*collider, pose));
        // Reuse keeps Bullet's contacts and constraints. A different piece, RigidBody or kind of
        // motion needs a new Body.
        const auto known = std::ranges::find_if(before, [&](const auto& body) {
            return body && body->object == found.object && body->rigidBody == found.rigidBody &&
                   body->moving == moving && std::ranges::equal(body->pieces, pieces, &Piece::IsSame);
        });
        if (known == before.end()) {
            mWorld->bodies.push_back(std::make_unique<Body>(*found.object, found.rigidBody, moving, std::move(pieces)));
            mWorld->Add(*mWorld->bodies.back());
            continue;
        }
        Body& body = *mWorld->bodies.emplace_back(std::move(*known));
        // With an equal pose, nothing outside the simulation has moved the object, so Bullet's own
        // transform stays.
        if (body.pose == pose) continue;
        body.TakePose();
        // A ray cast may come before the next step, so the bounds must follow at once.
        mWorld->bullet.updateSingleAabb(&*body.body);
    }
    for (const auto& gone : before)
        if (gone) mWorld->Remove(*gone);
}

// Measures a joint's offsets when both its bodies are first simulated. A rebuilt constraint reuses
// them, so its limits stay relative to that first pose, not the current one.
void PhysicsSpace::TakeOverJoints() {
    for (const auto& body : mWorld->bodies) {
        auto* joint = body->Moves() ? body->object->GetComponent<CharacterJoint>() : nullptr;
        Body* other = joint ? mWorld->Find(joint->connectedBody) : nullptr;
        if (!other) continue;
        auto known = std::ranges::find(mWorld->joints, joint, [](const Joint& each) { return &*each.joint; });
        if (known == mWorld->joints.end()) {
            const Vector3 anchor = body->object->PointToWorld(joint->anchor);
            // Turns the joint's x axis, about which Bullet twists it, to the body's y axis.
            const Quaternion frame = body->pose.rotation * FromEuler({0, 0, 90});
            const auto inverse = [](const Body& each) { return glm::inverse(each.pose.rotation); };
            mWorld->joints.push_back({joint, inverse(*body) * (anchor - body->pose.position),
                                      inverse(*other) * (anchor - other->pose.position), inverse(*body) * frame,
                                      inverse(*other) * frame});
            known = std::prev(mWorld->joints.end());
        }
        if (known->constraint) continue;
        known->own = body.get();
        known->other = other;
        known->constraint = ConstraintOf(*known);
        // The last argument stops the connected bodies from colliding, which the limb group does
        // not cover if the other has no CharacterJoint.
        mWorld->bullet.addConstraint(known->constraint.get(), true);
    }
    // Bullet still points to a constraint that is in its world, so the entry must stay until
    // Remove has taken it out.
    std::erase_if(mWorld->joints, [](const Joint& joint) { return !joint.joint && !joint.constraint; });
}

// --- Simulation step

void PhysicsSpace::FixedUpdate() {
    TakeOver();
    TakeOverJoints();
    mWorld->bullet.setGravity(ToBullet(gravity));
    for (const auto& body : mWorld->bodies) {
        if (!body->Moves()) continue;
        body->body->setGravity(ToBullet(gravity));
        // The speeds in RigidBody take precedence, so code can change them between steps.
        body->body->setLinearVelocity(ToBullet(body->rigidBody->velocity));
        body->body->setAngularVelocity(ToBullet(body->rigidBody->angularVelocity));
        // Taking the force out makes it act for one step only.
        body->body->applyCentralForce(ToBullet(std::exchange(body->rigidBody->mForce, Vector3(0))));
    }
    // With 0 substeps, Bullet takes a single step of exactly this length.
    mWorld->bullet.stepSimulation(static_cast<btScalar>(Frame::kFixedStep), 0);
    GiveBack();
    ReportCollisions();
}

void PhysicsSpace::GiveBack() {
    for (const auto& body : mWorld->bodies) {
        if (!body->Moves()) continue;
        body->rigidBody->velocity = FromBullet(body->body->getLinearVelocity());
        body->rigidBody->angularVelocity = FromBullet(body->body->getAngularVelocity());
        const Pose pose = body->PoseNow();
        // Parents come first because moving them carries their children along; each child is then
        // put at its own simulated place.
        body->object->SetRotation(pose.rotation);
        body->object->SetPosition(pose.position);
    }
    for (const Joint& joint : mWorld->joints) {
        if (!joint.constraint || !joint.joint || !joint.joint->usesProjection) continue;
        const auto inWorld = [](const Body& body, const Vector3& anchor) {
            return body.object->Position() + body.object->Rotation() * anchor;
        };
        // A gap of 0.08 exceeds kTornOff, so the object moves by the whole 0.08, while its Bullet
        // body stays where it is for now.
        const Vector3 gap = inWorld(*joint.other, joint.otherAnchor) - inWorld(*joint.own, joint.anchor);
        if (glm::length(gap) > kTornOff) joint.own->object->SetPosition(joint.own->object->Position() + gap);
    }
    // Remembers the poses of objects that only the simulation has moved. TakeOver compares them with later poses to
    // find objects that something else has moved.
    for (const auto& body : mWorld->bodies)
        if (body->Moves()) {
            const Pose pose = PoseOf(*body->object), simulated = body->PoseNow();
            const bool isWhereItWasPut = glm::distance(pose.position, simulated.position) < 1e-3f;
            // An object shifted by its joint fails this test and keeps the old pose, so the next
            // TakeOver notices the difference and copies the new place to Bullet.
            if (isWhereItWasPut) body->pose = pose;
        }
}

void PhysicsSpace::ReportCollisions() {
    std::vector<World::Meeting> meetings;
    std::set<std::pair<const Body*, const Body*>> touching;
    for (int i = 0; i < mWorld->dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& manifold = *mWorld->dispatcher.getManifoldByIndexInternal(i);
        const auto* one = static_cast<const Body*>(manifold.getBody0()->getUserPointer());
        const auto* other = static_cast<const Body*>(manifold.getBody1()->getUserPointer());
        // Bullet can keep a manifold for bodies that are only close, so it may have no points or a
        // gap; up to 0.01 counts as touching.
        if (manifold.getNumContacts() == 0 || manifold.getContactPoint(0).getDistance() > 0.01f) continue;
        touching.insert({one, other});
        if (mWorld->touching.contains({one, other})) continue;
        const btManifoldPoint& contact = manifold.getContactPoint(0);
        // Bullet's normal points from the second body to the first, so the second receiver gets it
        // reversed.
        const Vector3 point = FromBullet(contact.getPositionWorldOnB()), normal = FromBullet(contact.m_normalWorldOnB);
        meetings.push_back({one->object, {nullptr, point, normal}, other->object});
        meetings.push_back({other->object, {nullptr, point, -normal}, one->object});
    }
    // Stored before the calls, because a receiver may cast a ray, and TakeOver then erases the
    // pairs of removed bodies from this set.
    mWorld->touching = std::move(touching);
    // Check the objects before each call, because a receiver may destroy them.
    for (World::Meeting& meeting : meetings)
        for (size_t i = 0; meeting.one && meeting.other && i < meeting.one->Components().size(); ++i)
            if (auto* receiver = dynamic_cast<CollisionReceiver*>(meeting.one->Components()[i].get())) {
                meeting.collision.other = meeting.other;
                receiver->OnCollisionEnter(meeting.collision);
            }
}

// Each piece can give a hit, so an object with several colliders may appear more than once.
std::vector<RayHit> PhysicsSpace::RayCastAll(const Vector3& origin, const Vector3& direction, float distance) {
    TakeOver();
    const btVector3 from = ToBullet(origin), to = ToBullet(origin + Normalized(direction) * distance);
    btCollisionWorld::AllHitsRayResultCallback found(from, to);
    mWorld->bullet.rayTest(from, to, found);
    std::vector<RayHit> hits;
    for (int i = 0; i < found.m_collisionObjects.size(); ++i) {
        const auto& body = *static_cast<const Body*>(found.m_collisionObjects[i]->getUserPointer());
        const Vector3 normal = FromBullet(found.m_hitNormalWorld[i]);
        // Drops surfaces that face along the ray. Only the sign matters, so direction need not be
        // normalized here.
        if (glm::dot(normal, direction) >= 0) continue;
        // Fractions run from 0 to 1 along the ray: 0.25 of a distance of 20 is 5.
        hits.push_back({FromBullet(found.m_hitPointWorld[i]), normal, found.m_hitFractions[i] * distance, body.object});
    }
    std::ranges::stable_sort(hits, {}, &RayHit::distance);
    return hits;
}

GATHERED(TextTypes& types) { types.AddComponent<PhysicsSpace>("PhysicsSpace"); }
