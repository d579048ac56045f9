/*
 * Keeps a running total of living faces through the deleters of shared pointers, and limits from
 * it what a further wire may have.
 */
#include "model/wires/FaceBudget.h"

#include "foundation/log/Log.h"

#include <algorithm>

namespace zelto {

namespace {

/// Enough for any object to keep its shape.
constexpr int64_t kAlwaysGranted = 2'000;
/// They take some 200 MB.
constexpr int64_t kMostByFile = 1'000'000;

} // namespace

std::shared_ptr<const void> FaceCount::Add(int64_t faces)
{
    *m_faces += faces;
    // The pointer only serves as a handle. Its deleter shares the total, which therefore outlives
    // this object if need be.
    return {m_faces.get(), [total = m_faces, faces](const void*) { *total -= faces; }};
}

std::shared_ptr<WireMesh> FaceCount::Share(MeshData mesh)
{
    std::shared_ptr<const void> counted = Add(std::ssize(mesh.faces));
    return {new WireMesh(std::move(mesh)), [counted = std::move(counted)](WireMesh* shared) mutable {
                delete shared;
                counted.reset(); // weak pointers keep this function
            }};
}

int64_t FaceBudget::Grant(int64_t faces, int64_t withMostDivisions)
{
    const int64_t left = kMaxWireFaces - Get();
    // With 300,000 left, a request for 500,000 that has 100,000 at most divisions gets 150,000.
    // Nothing is reserved here: the total changes in Add.
    const int64_t granted =
        std::min(faces, std::max({std::min(withMostDivisions, left), std::min(kMostByFile, left / 2), kAlwaysGranted}));
    if (granted < faces && IsFirstRefusal())
        ErrorLog("SCENE: Some sweeps, patches or height fields show fewer steps, since they would have too many faces");
    return granted;
}

} // namespace zelto
