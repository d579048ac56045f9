#pragma once

// The POV-Ray text of mesh objects and triangle meshes.

namespace zelto {

class ExportRun;
class Mesh;
class TriangleMesh;

/// POV-Ray refuses a mesh without one.
bool HasTriangleToWrite(ExportRun& run, const Mesh& mesh);
bool HasTriangleToWrite(const TriangleMesh& mesh);

/// The statement up to its modifiers, for which it leaves the text indented. In a group it is a declaration.
void OpenMesh(ExportRun& run, const Mesh& mesh);
/// The same, with the triangles in an include file of their own.
void OpenMesh(ExportRun& run, const TriangleMesh& mesh);

/// The progress steps of the whole statement.
int CountMeshSteps(const Mesh& mesh);
int CountMeshSteps(const TriangleMesh& mesh);

/// A face takes a texture but no material, so the ordinary materials of faces are declared once more, as textures.
void DeclareMeshTextures(ExportRun& run);

} // namespace zelto
