#pragma once

// The records of edits that change which objects the scene holds, where they stand and what they are called.

#include "editing/Transformation.h"
#include "editing/undo/UndoContext.h"
#include "editing/undo/UndoRecord.h"
#include "model/ObjectLink.h"

#include <memory>
#include <vector>

namespace zelto {

/// Where an object stood. When its group or owner is gone, that is the top level.
class FormerPlace {
public:
    explicit FormerPlace(const Object& object);
    ObjectPlace Get() const;
    bool HasLivingParent() const { return m_parent.Get(); }

private:
    ObjectLink m_parent;
    int m_index = 0;
};

/// Making the record deletes the object, with the cameras that the spot lights in it drive. The record owns them
/// until it is undone.
class UndoDelete final : public UndoRecord {
public:
    UndoDelete(UndoContext& scene, Object& object);
    ~UndoDelete() override;

    UndoType GetType() const override { return UndoType::Delete; }
    std::string GetMenuText() const override;
    bool IsValid() const override;
    void Undo(UndoContext& scene) override;

private:
    FormerPlace m_place;
    ObjectLink m_renderCamera; // as it was before
    std::unique_ptr<Object> m_object;
    std::vector<std::unique_ptr<Object>> m_cameras;
};

/// Made after objects have joined the scene: the one it is named for, and those that came along.
class UndoCreate : public UndoRecord {
public:
    explicit UndoCreate(Object& object, const std::vector<Object*>& companions = {});

    UndoType GetType() const override { return UndoType::Create; }
    std::string GetMenuText() const override;
    bool IsValid() const override { return m_object.Get(); }
    bool IsBulky() const override { return !m_companions.empty(); }
    void Undo(UndoContext& scene) override;

protected:
    Object* GetObject() const { return m_object.Get(); }

private:
    ObjectLink m_object;
    std::vector<ObjectLink> m_companions;
};

class UndoPaste final : public UndoCreate {
public:
    using UndoCreate::UndoCreate;

    UndoType GetType() const override { return UndoType::Paste; }
    std::string GetMenuText() const override;
    void Undo(UndoContext& scene) override;
};

/// All the copies that one run of duplicating made of an object.
class UndoCopy final : public UndoRecord {
public:
    explicit UndoCopy(Object& original) : m_original(&original) {}
    void AddCopy(Object& copy) { m_copies.emplace_back(&copy); }

    UndoType GetType() const override { return UndoType::Copy; }
    std::string GetMenuText() const override;
    bool IsValid() const override;
    bool IsBulky() const override { return true; }
    void Undo(UndoContext& scene) override;

private:
    ObjectLink m_original;
    std::vector<ObjectLink> m_copies;
};

/// Made before the object leaves its place for one with another parent.
class UndoRegroup : public UndoRecord {
public:
    explicit UndoRegroup(Object& object);

    bool IsValid() const override { return m_object.Get(); }
    void Undo(UndoContext& scene) override;

protected:
    Object* GetObject() const { return m_object.Get(); }

private:
    ObjectLink m_object;
    FormerPlace m_place;
    Transformation m_own;
};

class UndoAddToGroup final : public UndoRegroup {
public:
    using UndoRegroup::UndoRegroup;

    UndoType GetType() const override { return UndoType::AddToGroup; }
    std::string GetMenuText() const override;
};

class UndoRemoveFromGroup final : public UndoRegroup {
public:
    using UndoRegroup::UndoRegroup;

    UndoType GetType() const override { return UndoType::RemoveFromGroup; }
    std::string GetMenuText() const override;
};

/// Made before the object gets its new name.
class UndoRename final : public UndoRecord {
public:
    explicit UndoRename(Object& object);

    UndoType GetType() const override { return UndoType::Rename; }
    std::string GetMenuText() const override;
    bool IsValid() const override { return m_object.Get(); }
    void Undo(UndoContext& scene) override;

private:
    ObjectLink m_object;
    std::string m_name;
};

} // namespace zelto
