#pragma once

#include "foundation/Maths.h"

#include <functional>

namespace zelto {

class CZeltoDoc;
class Object;

/// Calls the function for the object and all inside it, each before its children. Neither references nor bounds are
/// entered. The function must not change the tree.
void WalkTree(Object& root, const std::function<void(Object&)>& function);
void WalkTree(const Object& root, const std::function<void(const Object&)>& function);
/// The same for all top-level objects; not for the cameras.
void WalkTree(const CZeltoDoc& document, const std::function<void(Object&)>& function);
/// As `WalkTree`, with each object's bound after it.
void WalkTreeWithBounds(Object& root, const std::function<void(Object&)>& function);

/// `sought` is `from`, lies inside it, or is shown by it through any chain of references.
bool Shows(const Object& from, const Object& sought);
/// The same for any object of which `isSought` holds.
bool Shows(const Object& from, const std::function<bool(const Object&)>& isSought);

/// Walks what an object shows when `placement` is its effective matrix: itself, the children of groups that are not
/// evaluated, and the targets of references, each with the matrix that takes its wire to where it appears. Nothing
/// below an object is walked when the function answers false for it.
void WalkPlaced(const Object& root, const Matrix4& placement,
                const std::function<bool(const Object&, const Matrix4&)>& function);
/// Walks only what is neither a group nor a reference, and whether groups are evaluated or not.
void WalkPlacedParts(const Object& root, const Matrix4& placement,
                     const std::function<void(const Object&, const Matrix4&)>& function);

} // namespace zelto
