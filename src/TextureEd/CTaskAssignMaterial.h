#pragma once

#include "materials/undo/CTask.h"

#include <cstdint>

namespace zelto {

class EditSession;
class Object;

/// Gives an object a material, or with an empty name takes it away. An object that has left the scene is passed over.
class CTaskAssignMaterial final : public CTask {
public:
    CTaskAssignMaterial(EditSession& session, const Object& object, std::string material);

    bool Do() override { return Assign(m_newMaterial); }
    bool Undo() override;
    std::string GetName() const override { return "Assign Texture"; }
    TaskType GetType() const override { return TaskType::AssignMaterial; }

private:
    bool Assign(const std::string& material);

    EditSession& m_session;
    /// Unlike the name, the id outlasts a renaming.
    int32_t m_objectId;
    std::string m_oldMaterial;
    std::string m_newMaterial;
};

} // namespace zelto
