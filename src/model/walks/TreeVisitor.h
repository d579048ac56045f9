#pragma once

#include "model/Visitor.h"

namespace zelto {

/// A visitor that treats all kinds alike and enters groups by itself.
class TreeVisitor : public Visitor {
public:
    void VisitObject(Object& object) final;

private:
    /// Deals with one object, which it must not delete. False leaves out what is inside it.
    virtual bool Enter(Object& object) = 0;
};

} // namespace zelto
