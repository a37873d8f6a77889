/*
 * The first call in a new frame empties the list of meshes.
 */
#include "engine/render/loose_meshes.h"

#include "engine/frame.h"

std::vector<LooseMesh>& LooseMeshes::OfThisFrame() {
    if (std::exchange(mFrame, Frame::Instance().count) != Frame::Instance().count) mMeshes.clear();
    return mMeshes;
}
