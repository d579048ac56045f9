#pragma once

#include "model/Object.h"
#include "model/ObjectLink.h"

namespace zelto {

/// Shows another object a second time, under its own transformation. It has no wire: see `WalkPlaced`.
class ObjectRef final : public Object {
public:
    explicit ObjectRef(CZeltoDoc& document, Object* target = nullptr);
    ObjectRef(const ObjectRef& other);
    ~ObjectRef() override;

    /// Null once the target is destroyed; the reference shows nothing then.
    Object* GetTarget() const { return m_target.Get(); }
    /// False, and no change, when the object is not referable or the reference would come to show itself.
    bool SetTarget(Object* target);

    /// Leave out the target's own transformation and local coordinate system.
    bool GetNoInherit() const { return m_noInherit; }
    void SetNoInherit(bool on) { m_noInherit = on; }
    /// The effective matrix of the target where a reference with the given matrix shows it.
    Matrix4 PlaceTarget(const Matrix4& placement) const;

    /// Only attached references count in their target's `GetRefCount`. Whoever keeps a reference outside the scene
    /// detaches it meanwhile. Both do nothing when it is in that state already.
    void Attach();
    void Detach();
    bool IsAttached() const { return m_attached; }

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    int Supports(Capability capability) const override;
    /// A reference needs no material of its own when its target has one.
    Object* FindMissingMaterial() override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

private:
    void Link(Object* target);

    ObjectLink m_target;
    bool m_noInherit = false;
    bool m_attached = true;
};

} // namespace zelto
