#pragma once

#include "foundation/UserInterface.h"

#include <QObject>

#include <memory>

namespace zelto {

class CTask;
class CTextureDoc;
class EditSession;
class Object;

/// What the user does to the materials of the open scene. Everything goes through their own undo history, and the
/// scene hears of it.
class MaterialEdits : public QObject {
    Q_OBJECT

public:
    /// The session's scenes must have been made with `MakeSceneMaterials`.
    explicit MaterialEdits(EditSession& session) : m_session(session) {}

    EditSession& GetSession() const { return m_session; }
    CTextureDoc& GetDoc() const;
    /// The selected object, when it takes a material.
    Object* GetTarget() const;
    /// The material that is or holds the current node; empty when there is none.
    std::string GetCurrentMaterial() const;

    void AddTask(std::unique_ptr<CTask> task);
    void Undo();
    void Redo();

    /// A white material with a standard texture, which becomes current.
    void CreateMaterial(const std::string& name);
    /// A material that is in use stays, and the user is told why.
    void DeleteMaterial(const std::string& name);
    /// To the selected object; an empty name takes its material away.
    void AssignMaterial(const std::string& name);
    /// Makes the material current, unless the current node lies in it.
    void SelectMaterial(const std::string& name);

signals:
    void historyChanged();

private:
    void Step(const std::function<void()>& step);
    void Tell(const QString& text, MessageIcon icon) const;

    EditSession& m_session;
};

} // namespace zelto
