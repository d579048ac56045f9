#include "TextureEd/CTaskRenameMaterial.h"

#include "materials/CTextureModel.h"

namespace zelto {

CTaskRenameMaterial::CTaskRenameMaterial(CTextureModel& model, CTreePosition position, std::unique_ptr<CTreeData> node,
                                         Follower follow)
    : m_model(model), m_position(std::move(position)), m_node(std::move(node)), m_follow(std::move(follow))
{
}

CTaskRenameMaterial::~CTaskRenameMaterial() = default;

bool CTaskRenameMaterial::Do()
{
    auto& node = static_cast<CTexData&>(*m_node);
    const std::string from = GetItemNode(m_model.GetItemAt(m_position)).GetName();
    if (node.GetName() != from && m_model.FindItemByName(node.GetName()))
        node.SetName(m_model.MakeUniqueName(node.GetName() + "_"));

    const std::string to = node.GetName();
    // First, so that the viewers find all under the new name.
    if (to != from)
        m_follow(from, to);
    m_node = m_model.ReplaceData(m_position, std::move(m_node));
    return true;
}

} // namespace zelto
