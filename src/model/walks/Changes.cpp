/*
 * Changes the objects of a document one at a time, as a walk hands them to `Enter`: colors,
 * layers, material names, wires, lights and the evaluation of CSG groups. Where a visitor has
 * `m_changed`, it is set when an object was altered and never cleared here, so it speaks for the
 * whole walk.
 */
#include "model/walks/Changes.h"

#include "foundation/UserInterface.h"
#include "foundation/settings/GlobalState.h"
#include "model/CZeltoDoc.h"
#include "model/csg/CMeshVisitor.h"
#include "model/objects/TextureLink.h"
#include "model/objects/groups/CSG.h"
#include "model/objects/lights/Light.h"
#include "model/walks/WalkTree.h"

namespace zelto {

namespace {

Color SchemeColor(const Object& object, std::string_view entry)
{
    return object.GetDocument().GetContext().state.GetColor("Wireframe", entry);
}

} // namespace

bool LayerVisitor::Enter(Object& object)
{
    switch (m_operation) {
    case Operation::Restore:
        // A camera takes its color from the scheme; other objects fall through and are resolved as
        // in `ResolveColors`.
        if (object.GetType() == ObjectType::Camera) {
            object.SetCachedColor(SchemeColor(object, "Camera"));
            return false;
        }
        [[fallthrough]];
    case Operation::ResolveColors: object.ResolveColor(); return false;
    case Operation::ResolveOne: object.ResolveOwnColor(); return false;
    case Operation::RemoveLayer: object.RemoveLayer(m_layerId); return true;
    }
    return false;
}

bool TextureRenameVisitor::Enter(Object& object)
{
    // Without `m_only` no object is excluded.
    if (object.UsesMaterial(m_oldName) && (!m_only || m_only->contains(&object))) {
        object.RenameMaterials([this](const std::string& name) { return name == m_oldName ? m_newName : name; });
        m_changed = true;
    }
    return true;
}

bool MaterialPointsVisitor::Enter(Object& object)
{
    if (TextureLink* link = object.GetTextureLink(); link && link->GetName() == m_material)
        link->InitWire();
    return true;
}

bool LightScaleVisitor::Enter(Object& object)
{
    if (Light* light = object.AsLight()) {
        LightColor color = light->GetColor();
        color.multiplier *= m_factor;
        // Must come before `SetColor`, or both sides would be equal. A multiplier of 0 stays 0 and
        // counts as no change.
        m_changed |= color != light->GetColor();
        light->SetColor(color);
    }
    return true;
}

bool CsgEvaluateVisitor::Enter(Object& object)
{
    if (object.GetType() != ObjectType::CSG)
        return true;
    CSG& csg = static_cast<CSG&>(object);
    if (m_operation == Operation::Unevaluate) {
        if (csg.IsEvaluated()) {
            csg.Unevaluate();
            m_changed = true;
        }
        return true;
    }

    Progress& progress = csg.GetDocument().GetContext().user.GetProgress();
    // Once cancelled, no further group is counted or evaluated.
    if (csg.IsEvaluated() || progress.IsCancelled())
        return false;
    if ((m_onlyCuts && !csg.Cuts()) || !csg.CanEvaluate())
        return true;
    // Runs for any operation but `Unevaluate`, so a pass without `Evaluate` only adds up the
    // steps.
    m_count += CMeshVisitor::CountSteps(csg);
    if (m_operation == Operation::Evaluate) {
        csg.Evaluate();
        // When its own solid is empty, those inside it may have got a mesh all the same.
        WalkTree(csg, [this](Object& each) { m_changed |= each.AsGroup() && each.AsGroup()->IsEvaluated(); });
    }
    return false;
}

} // namespace zelto
