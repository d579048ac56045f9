#include "model/Visitor.h"

#include "model/AllObjects.h"

namespace zelto {

void Visitor::VisitSweep(Sweep& sweep)
{
    VisitObject(sweep);
}

void Visitor::VisitBoundingBox(BoundingBox& bound)
{
    VisitObject(bound);
}

void Visitor::VisitPluginObject(PluginObject& object)
{
    VisitObject(object);
}

#define OBJECT_KIND(number, Kind, Base, ...)                                                                           \
    void Visitor::Visit##Kind(Kind& object)                                                                            \
    {                                                                                                                  \
        Visit##Base(object);                                                                                           \
    }                                                                                                                  \
    void Kind::Accept(Visitor& visitor)                                                                                \
    {                                                                                                                  \
        visitor.Visit##Kind(*this);                                                                                    \
    }
#include "model/ObjectTypes.inc"

} // namespace zelto
