#pragma once

// Making mesh objects of other objects.

namespace zelto {

class EditSession;
class Mesh;
class Object;

/// It has faces, is a group that shows some, or is a triangle mesh.
bool CanConvertToMesh(const Object& object);

/// Puts a mesh of what the object shows in its place. Creating the mesh, deleting the object and joining its group
/// are an undo step each. Null, and no change, when references show the object or the user cancels.
Mesh* ConvertToMesh(EditSession& session, Object& object);

/// A new mesh at the top level, where the source is: the source's control mesh, subdivided. Null when that fails,
/// which the user is told.
Mesh* CreateSubdividedMesh(EditSession& session, const Mesh& source, int levels);

} // namespace zelto
