#pragma once

#include "controls/form/Change.h"

namespace zelto {

class BaseObject;
class CZeltoDoc;

/// Works out anew the wires, matrices and colors that depend on such changes of the object, and no others.
/// A null object stands for the whole scene.
void RebuildAfterChange(CZeltoDoc& document, BaseObject* object, Changes changes);

} // namespace zelto
