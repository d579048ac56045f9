#pragma once

#include "model/BaseObject.h"

namespace zelto {

/// The material of an object. Its name is the material's, its transformation places the material on the object, and
/// its wire shows the outlines of the material's image maps.
class TextureLink final : public BaseObject {
public:
    /// It does not attach itself; `Object::SetTexture` is the usual way to get one.
    TextureLink(Object& owner, std::string_view material);

    int Supports(Capability capability) const override;
    Matrix4 GetParentMatrix() const override;
    void InitWire() override;

    /// Its copies have the same, so that a link which Undo brings back is known again.
    const std::shared_ptr<const void>& GetIdentity() const { return m_identity; }

private:
    std::shared_ptr<const void> m_identity = std::make_shared<char>();
};

} // namespace zelto
