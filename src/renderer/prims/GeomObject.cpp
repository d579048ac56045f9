/*
 * Keeps an object's placement, its texture and its bounds in step. m_ownTransform holds the
 * object's own moves; m_effectiveTransform exists while parents have handed theirs down, and
 * starts as a copy of the own one. Moves made in that time wait in m_unseenMoves until
 * ClearParentTransform passes them to the texture. Changes of placement end in MoveBounds, which
 * leaves CSG nodes alone.
 */
#include "renderer/prims/GeomObject.h"

#include "renderer/csg/CSGPrim.h"

#include <algorithm>

namespace vextral {
namespace {

std::unique_ptr<Transform> CopyOf(const std::unique_ptr<Transform>& transform)
{
    return transform ? std::make_unique<Transform>(*transform) : nullptr;
}

void Append(std::unique_ptr<Transform>& transform, const Transform& next)
{
    if (!transform)
        transform = std::make_unique<Transform>();
    transform->Compose(next);
}

/// Truncates, and keeps differences of results within an int.
int ToPixel(double coordinate)
{
    constexpr double kLimit = 1e9;
    // The largest difference is 2e9, just below the limit of a 32-bit int. fmin turns a NaN into
    // the limit, so the conversion stays defined.
    return int(std::fmax(-kLimit, std::fmin(coordinate, kLimit)));
}

} // namespace

// Neither what parents handed down nor waiting texture moves are copied.
GeomObject::GeomObject(const GeomObject& other)
    : Item(other), m_boundingFlag(other.m_boundingFlag), m_ownTransform(CopyOf(other.m_ownTransform)),
      m_texture(other.m_texture), m_bounds(other.m_bounds)
{
}

RtVector GeomObject::Location() const
{
    // Carries the local origin up through the parents by their own transforms, so the result does
    // not depend on whether these were handed down.
    RtVector point;
    for (const GeomObject* object = this; object; object = object->m_parent)
        if (object->m_ownTransform)
            point = object->m_ownTransform->TransformPoint(point);
    return point;
}

void GeomObject::ApplyTransform(const Transform& transform)
{
    Append(m_ownTransform, transform);
    MoveBounds();
    if (Has(RT_CSG_PRIM))
        return;
    // The effective transform is not touched here. The move enters it once the parents' transforms
    // are cleared and applied again.
    if (m_effectiveTransform)
        Append(m_unseenMoves, transform);
    else if (m_texture)
        m_texture->ApplyTransform(transform);
}

void GeomObject::ApplyParentTransform(const Transform& transform)
{
    if (!m_effectiveTransform)
        m_effectiveTransform = CopyOf(m_ownTransform);
    Append(m_effectiveTransform, transform);
    MoveBounds();
}

void GeomObject::MoveBounds()
{
    if (!Has(RT_CSG_PRIM))
        UpdateBounds();
}

void GeomObject::ClearParentTransform()
{
    m_effectiveTransform.reset();
    if (m_unseenMoves && m_texture)
        m_texture->ApplyTransform(*m_unseenMoves);
    m_unseenMoves.reset();
    MoveBounds();
}

void GeomObject::RemoveTransforms()
{
    if (m_ownTransform)
        *m_ownTransform = {};
    // Must precede ClearParentTransform, which would otherwise still move the texture by them.
    m_unseenMoves.reset();
    ClearParentTransform();
    if (!m_texture)
        return;
    // Others may wear it too, and keep what their nodes gave it.
    for (const CSGPrim* node = m_parent; node; node = node->Parent())
        m_texture->StayBehind(node->HandedDown());
    m_texture->RemoveOwnTransform();
}

void GeomObject::CopyTransformsFrom(const GeomObject& other)
{
    m_ownTransform = CopyOf(other.m_ownTransform);
    m_effectiveTransform = CopyOf(other.m_effectiveTransform);
    m_unseenMoves.reset();
    MoveBounds();
}

int GeomObject::ScreenExtent(const ViewProjection& view) const
{
    constexpr int kFar = int(kFarAway);
    const RtMatrix& projection = view.matrix;
    int cornersAhead = 0;
    int minX = kFar, minY = kFar, maxX = -kFar, maxY = -kFar, maxZ = -kFar;
    for (int index = 0; index < 8; ++index) {
        const RtVector corner = m_bounds.Corner(index);
        const double signedW = HomogeneousW(projection, corner), w = std::fabs(signedW);
        // Counts 0 and 8 both pass the test for a remainder below; a mixed box, say with 3 corners
        // ahead, is taken to be at least as large as the view.
        cornersAhead += signedW > 1e-7;
        if (w <= 1e-7)
            continue;
        const RtVector mapped = projection.MapPoint(corner);
        const int x = ToPixel(mapped.x / w), y = ToPixel(mapped.y / w);
        minX = std::min(minX, x);
        maxX = std::max(maxX, x);
        minY = std::min(minY, y);
        maxY = std::max(maxY, y);
        // Not divided by w, as just the sign is used.
        maxZ = std::max(maxZ, ToPixel(mapped.z));
    }
    // Of a box that reaches behind the eye, the corners do not tell what shows.
    if (cornersAhead % 8 != 0)
        return std::max({maxX - minX, maxY - minY, view.width, view.height});
    if (maxX < 0 || maxY < 0 || maxZ < 0 || minX >= view.width || minY >= view.height)
        return 0;
    // Not clipped to the view: a box from -100 to 700 counts as 800 pixels.
    return std::max(maxX - minX, maxY - minY);
}

RtVector GeomObject::ToWorldPoint(const RtVector& point) const
{
    const Transform* transform = CurrentTransform();
    return transform ? transform->TransformPoint(point) : point;
}

RtVector GeomObject::ToWorldVector(const RtVector& vector) const
{
    const Transform* transform = CurrentTransform();
    return transform ? transform->TransformVector(vector) : vector;
}

// Normals need their own mapping, since uneven scaling would tilt them off the surface if they
// were treated as vectors.
RtVector GeomObject::ToWorldNormal(const RtVector& normal) const
{
    const Transform* transform = CurrentTransform();
    return transform ? transform->TransformNormal(normal) : normal;
}

} // namespace vextral
