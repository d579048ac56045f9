#pragma once

#include "renderer/meshes/MeshPrim.h"

namespace vextral {

/// A mesh as the caller gives it.
class TriBagPrim final : public MeshPrim {
public:
    /// The arrays must be valid. `adopted` owns those that were the caller's: they last as long as the bag does,
    /// since the caller may still pass them to Modify.
    explicit TriBagPrim(MeshArrays arrays, std::shared_ptr<const void> adopted = nullptr);

    /// Takes arrays that go by their vertex indices, unless they are not valid or have another number of triangles.
    /// A bag without uv ignores new ones. Without new ones the old stay, if they still fit.
    void Modify(MeshArrays arrays);

    void Smooth(double creaseRadians);

    std::unique_ptr<Prim> Clone() const override { return std::make_unique<TriBagPrim>(*this); }

private:
    std::shared_ptr<const void> m_adopted;
};

} // namespace vextral
