#pragma once

#include "model/objects/groups/Group.h"

namespace zelto {

enum class CsgOperation { Union, Intersection, Difference, Merge };

/// "Union", "Intersection", "Difference" or "Merge".
std::string_view GetOperationName(CsgOperation operation);

/// A group whose children are combined by a set operation; a difference takes all others from the first.
class CSG final : public Group {
public:
    explicit CSG(CZeltoDoc& document);

    CsgOperation GetOperation() const { return m_operation; }
    /// A number that is no operation is ignored.
    void SetOperation(CsgOperation operation);
    /// An intersection or a difference: at most its first member is left.
    bool Cuts() const { return m_operation == CsgOperation::Intersection || m_operation == CsgOperation::Difference; }

    /// It has members, and none of them is or shows a user-defined object.
    bool CanEvaluate() const;
    /// Gives it, and the CSG objects below, the mesh of their solid, unless the user cancels. `IsEvaluated` tells what
    /// came of it: an empty solid has no mesh.
    void Evaluate();
    /// Drops the meshes of this object and of the plain groups below, down to the next CSG objects.
    void Unevaluate();
    /// Drops the meshes of this object and of everything below.
    void UnevaluateWhole();

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    int Supports(Capability capability) const override;
    std::string_view GetShortTypeName() const override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

private:
    CsgOperation m_operation = CsgOperation::Union;
};

/// Un-evaluates the object, when it is a CSG object, and those that it lies in, so that it shows itself.
void UnevaluateAround(BaseObject& object);
/// After a change of the object: un-evaluates the CSG objects whose mesh it is part of, also through references.
void UnevaluateUsersOf(Object& object);

} // namespace zelto
