#pragma once

namespace zelto {

class BoundingBox;
class Object;
class PluginObject;
class Sweep;
#define OBJECT_KIND(number, Kind, ...) class Kind;
#include "model/ObjectTypes.inc"

/// What other modules do per kind of object: `VisitCube(Cube&)`, and so on for each row of "ObjectTypes.inc". Each
/// function defaults to that of the base class, ending in `VisitObject`. A visitor enters a group by itself, with
/// `Group::AcceptChildren`.
class Visitor {
public:
    virtual ~Visitor() = default;

    virtual void VisitObject(Object&) {}
    virtual void VisitSweep(Sweep& sweep);
    virtual void VisitBoundingBox(BoundingBox& bound);
    virtual void VisitPluginObject(PluginObject& object);
#define OBJECT_KIND(number, Kind, ...) virtual void Visit##Kind(Kind& object);
#include "model/ObjectTypes.inc"
};

} // namespace zelto
