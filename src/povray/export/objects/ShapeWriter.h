#pragma once

namespace zelto {

class ExportRun;
class Object;

/// Writes the whole statement of a primitive or a reference. A height field or blob that lies in a group becomes a
/// declaration.
void WriteShape(ExportRun& run, Object& object);

} // namespace zelto
