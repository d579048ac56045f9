#pragma once

#include <string>

namespace zelto {

class ExportRun;
class UserObject;

/// Why POV-Ray cannot be given the object; empty when it can.
std::string FindObstacle(const UserObject& object);

/// The include file, unless this export has it already, and the statement up to its modifiers. Indents.
void OpenUserObject(ExportRun& run, const UserObject& object);

} // namespace zelto
