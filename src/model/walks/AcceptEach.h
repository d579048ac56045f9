#pragma once

#include "model/Object.h"

namespace zelto {

/// Hands the visitor to each object of a list from which it may delete the one it is given.
template <class List>
void AcceptEach(const List& objects, Visitor& visitor)
{
    for (size_t index = 0; index < objects.size();) {
        const int32_t id = objects[index]->GetId();
        objects[index]->Accept(visitor);
        if (index < objects.size() && objects[index]->GetId() == id)
            ++index;
    }
}

} // namespace zelto
