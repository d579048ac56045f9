#pragma once

#include <map>

namespace zelto {

class CZeltoDoc;
class Object;

/// By how much groups would grow, as `CountShown` counts.
using GroupGrowth = std::map<const Object*, double>;

/// How many objects the references of a scene show, counting each as often as it appears. Thirty groups that each
/// refer twice to the one before make it a billion; this takes no longer for that. There must be no circle.
double CountReferenceCopies(const CZeltoDoc& document, const GroupGrowth& growth = {});

/// The object, all inside it, and all that the references among them show.
double CountShown(const Object& object);

} // namespace zelto
