#pragma once

#include <memory>
#include <string>

namespace zelto {

class CZeltoDoc;
class Object;

/// A user-defined object for the definition in a description file, or a group of them for several, named like these
/// and not yet in the scene. The user is told what could not be read. Null when the file has no definition.
std::unique_ptr<Object> ImportUserObjects(CZeltoDoc& document, const std::string& file);

} // namespace zelto
