#pragma once

#include "materials/tree/CTreePosition.h"
#include "materials/undo/CTask.h"

#include <functional>
#include <memory>

namespace zelto {

class CTextureModel;
class CTreeData;

/// Gives a material or a media a node of another name. Where that name has been taken meanwhile, it gets a free one.
class CTaskRenameMaterial final : public CTask {
public:
    /// Lets whatever knows the node by its name follow.
    using Follower = std::function<void(const std::string& from, const std::string& to)>;

    CTaskRenameMaterial(CTextureModel& model, CTreePosition position, std::unique_ptr<CTreeData> node, Follower follow);
    ~CTaskRenameMaterial() override;

    bool Do() override;
    bool Undo() override { return Do(); }
    std::string GetName() const override { return "Rename TopLevel"; }
    TaskType GetType() const override { return TaskType::RenameMaterial; }

private:
    CTextureModel& m_model;
    CTreePosition m_position;
    std::unique_ptr<CTreeData> m_node;
    Follower m_follow;
};

} // namespace zelto
