#pragma once

#include "foundation/Colors.h"
#include "foundation/Maths.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace zelto {

class WireMesh;

/// What can be wrong with a description file.
enum class UdoError {
    None,
    NoFileName,
    FileNotFound,
    NoVertexSection,
    NotEnoughVertices,
    OutOfMemory,
    TooManyVertices,
    NoEdgeSection,
    NotEnoughEdges,
    TooManyEdges,
    NoDeclaredName,
    VertexOutOfRange,
    UnknownKeyword,
    SectionNotFound,
    NotEnoughFaces,
};

struct UdoStatus {
    UdoError error = UdoError::None;
    int line = 0;

    bool IsOk() const { return error == UdoError::None; }
    std::string GetText() const;
};

struct UdoMaterial {
    std::string name;
    bool defined = false; ///< By the include file, not by the scene.
};

/// One object of a description file (".udo"), as far as it could be read.
struct UdoDefinition {
    std::vector<std::string> includeFiles; ///< The last declares the object; it may need those before it.
    std::shared_ptr<const WireMesh> mesh;  ///< With all edges; null when there is none.
    std::optional<std::vector<UdoMaterial>> materials;
    std::optional<Vector3> scale, rotation, translation;
    std::optional<Color> color;

    UdoStatus status; ///< For an object of a saved scene.
    /// For a new object: surplus vertices and edges are refused, missing faces are not.
    UdoStatus importStatus;
};

} // namespace zelto
