#pragma once

#include "controls/commands/CommandSet.h"

#include <QCoreApplication>

namespace zelto {

class CommandTarget;
class EditSession;
class Object;
struct CreateOptions;
struct FilePrompt;
enum class ObjectType;

/// The Create menu: makes a new object, selects it and shows its settings.
class CreateCommands : public CommandSet {
    Q_DECLARE_TR_FUNCTIONS(CreateCommands)

public:
    /// `window` carries out `CommandId::ModifyTab`.
    CreateCommands(EditSession& editor, CommandTarget& window);

    /// A blob or user-defined object from its description file, under a name that is not asked for.
    void Import(ObjectType type, const std::string& path);
    /// What every command here ends in.
    void Create(ObjectType type, const CreateOptions& options);

private:
    void CreateHeightField();
    void CreateFromFile(ObjectType type, const FilePrompt& prompt);
    void CreateTriangleMesh();
    void CreatePatch();

    EditSession& m_editor;
    CommandTarget& m_window;
};

} // namespace zelto
