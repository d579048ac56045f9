#include "TextureEd/CTaskAssignMaterial.h"

#include "editing/EditSession.h"

namespace zelto {

CTaskAssignMaterial::CTaskAssignMaterial(EditSession& session, Object& object, std::string material)
    : m_session(session), m_assignment(object, std::move(material))
{
}

bool CTaskAssignMaterial::Do()
{
    m_session.Restructure([this](UndoContext& scene) {
        m_assignment.Do(scene);
        return std::make_unique<UndoAssignMaterial>(m_assignment);
    });
    return true;
}

bool CTaskAssignMaterial::Undo()
{
    m_session.Restructure([this](UndoContext& scene) {
        m_assignment.Undo(scene);
        return nullptr;
    });
    return true;
}

bool CTaskAssignMaterial::TakeUndoBack()
{
    m_session.Restructure([this](UndoContext& scene) {
        m_assignment.TakeUndoBack(scene);
        return nullptr;
    });
    return true;
}

} // namespace zelto
