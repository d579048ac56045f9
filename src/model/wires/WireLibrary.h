#pragma once

#include "model/ObjectType.h"
#include "model/wires/WireMesh.h"

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <tuple>

namespace zelto {

/// The meshes that the wires of one document share: one for each kind of object and set of numbers that shape it.
class WireLibrary {
public:
    using Parameters = std::array<double, 4>;

    /// The mesh of that shape; `build` runs only when it is not there yet. `text` is what numbers cannot tell.
    std::shared_ptr<WireMesh> Get(ObjectType type, const Parameters& parameters, const std::function<MeshData()>& build,
                                  const std::string& text = {});

private:
    using Bits = std::array<uint64_t, 4>;
    using Key = std::tuple<ObjectType, Bits, std::string>;
    static constexpr size_t kSpare = 32;

    std::map<Key, std::shared_ptr<WireMesh>> m_meshes;
    size_t m_sweepAt = kSpare; // at this size the meshes that no wire uses are dropped
};

} // namespace zelto
