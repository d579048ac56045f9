#pragma once

namespace zelto {

class ExportRun;
class Object;

/// What follows the geometry in the statement of any object: UV mapping, local coordinates, material, bound, flags,
/// photons, notes on its constraints, and its transformation.
void WritePovModifiers(ExportRun& run, const Object& object);

} // namespace zelto
