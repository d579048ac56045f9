#include "TextureEd/CTaskAssignMaterial.h"

#include "editing/EditSession.h"
#include "model/CZeltoDoc.h"
#include "model/Object.h"

namespace zelto {

CTaskAssignMaterial::CTaskAssignMaterial(EditSession& session, const Object& object, std::string material)
    : m_session(session), m_objectId(object.GetId()), m_oldMaterial(object.GetOwnTextureName()),
      m_newMaterial(std::move(material))
{
}

bool CTaskAssignMaterial::Undo()
{
    Object* object = m_session.GetDocument().FindObject(m_objectId);
    if (!object || object->Supports(Capability::Material))
        return Assign(m_oldMaterial);
    m_session.Edit(object, Change::Value, [&] { object->RemoveSubTextureName(m_newMaterial); });
    return true;
}

bool CTaskAssignMaterial::Assign(const std::string& material)
{
    if (Object* object = m_session.GetDocument().FindObject(m_objectId))
        m_session.AssignMaterial(*object, material);
    return true;
}

} // namespace zelto
