/*
 * Combines its children by a chosen operation and discards evaluated meshes that no longer hold.
 * Evaluate sends a CMeshVisitor through the object once CanEvaluate agrees, and Unevaluate clears
 * the wires again. UnevaluateUsersOf carries a change in an object to the CSG objects around it
 * and, where references exist, to evaluated groups elsewhere that show it.
 */
#include "model/objects/groups/CSG.h"

#include "foundation/UserInterface.h"
#include "model/CZeltoDoc.h"
#include "model/csg/CMeshVisitor.h"
#include "model/csg/SolidVisitor.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/walks/WalkTree.h"

namespace zelto {

namespace {

// In the order of CsgOperation.
constexpr struct {
    std::string_view name;
    std::string_view shortName;
} kOperations[] = {{"Union", "Union"}, {"Intersection", "Intrsct"}, {"Difference", "Diffrnc"}, {"Merge", "Merge"}};

// Unless whole is set, it stops at nested CSG objects, so these and the groups below them keep
// their meshes.
void ClearMeshes(Group& group, bool whole)
{
    group.GetCurrentWire().Clear();
    for (const auto& child : group.GetChildList()) {
        if (child->AsGroup() && (whole || child->GetType() != ObjectType::CSG))
            ClearMeshes(*child->AsGroup(), whole);
    }
}

} // namespace

std::string_view GetOperationName(CsgOperation operation)
{
    return kOperations[static_cast<int>(operation)].name;
}

void UnevaluateAround(BaseObject& object)
{
    // The walk begins with the object itself and goes up to the root, since a mesh further up can
    // contain this one.
    for (BaseObject* each = &object; each; each = each->GetParent()) {
        if (each->GetType() == ObjectType::CSG && each->AsGroup()->IsEvaluated())
            static_cast<CSG*>(each)->Unevaluate();
    }
}

void UnevaluateUsersOf(Object& object)
{
    // A reference to a surrounding group shows the object too, so the groups above count as well.
    // Without one, the search through the evaluated groups is skipped.
    bool isReferredTo = object.GetRefCount() > 0;
    for (Group* group = object.GetParentGroup(); group; group = group->GetParentGroup())
        isReferredTo |= group->GetRefCount() > 0;
    // Starting at the parent leaves the object's own mesh alone, as does the comparison in the
    // loop below.
    if (object.GetParentGroup())
        UnevaluateAround(*object.GetParentGroup());
    if (!isReferredTo)
        return;
    for (Group* csg : object.GetDocument().FindEvaluated()) {
        if (csg != &object && Shows(*csg, object))
            UnevaluateAround(*csg);
    }
}

CSG::CSG(CZeltoDoc& document) : Group(document, ObjectType::CSG) {}

void CSG::SetOperation(CsgOperation operation)
{
    // Other values are ignored, which keeps m_operation a valid index into kOperations. Load
    // depends on this, as its number comes straight from the file.
    if (operation >= CsgOperation::Union && operation <= CsgOperation::Merge)
        m_operation = operation;
}

bool CSG::CanEvaluate() const
{
    bool possible = GetChildCount() > 0;
    WalkPlaced(*this, {}, [&](const Object& shown, const Matrix4&) {
        // One unknown shape settles the answer: possible stays false and no further shape is
        // examined. A CSG without children starts out false.
        return possible = possible && SolidVisitor(shown).IsKnown();
    });
    return possible;
}

void CSG::Evaluate()
{
    if (!CanEvaluate())
        return;
    CMeshVisitor visitor(GetDocument().GetContext().user.GetProgress());
    Accept(visitor);
}

void CSG::Unevaluate()
{
    ClearMeshes(*this, false);
}

void CSG::UnevaluateWhole()
{
    ClearMeshes(*this, true);
}

int CSG::Supports(Capability capability) const
{
    // Lights are refused before Group is asked, so its answer for them does not count.
    if (capability == Capability::Lights)
        return 0;
    return capability == Capability::CsgMember ? 1 : Group::Supports(capability);
}

std::string_view CSG::GetShortTypeName() const
{
    return kOperations[static_cast<int>(m_operation)].shortName;
}

void CSG::Save(RecordWriter& out) const
{
    Group::Save(out);
    out.WriteInt16(static_cast<int>(m_operation));
}

void CSG::Load(RecordReader& in)
{
    Group::Load(in);
    SetOperation(static_cast<CsgOperation>(in.ReadInt16()));
}

} // namespace zelto
