#pragma once

// Every kind of object, for code that deals with all of them.

#include "model/ObjectHeaders.h" // The build writes it: it includes each header below "objects/".

namespace zelto {

/// Null for a type that needs more than a document, as a bound or a plugin's object does.
std::unique_ptr<Object> MakeObjectOfType(CZeltoDoc& document, ObjectType type);

} // namespace zelto
