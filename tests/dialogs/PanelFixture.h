/*
 * Provides the fixtures for tests of the property panel. EditorFixture builds a complete editing
 * session on a temporary folder, with a user whose answers the test sets in advance. PanelFixture
 * adds the panel and shows it before each test. Objects come from Create or Select, which hide
 * their own traces from the undo stack, so that a test counts only what it does itself.
 */
#pragma once

#include "controls/commands/CommandTarget.h"
#include "dialogs/panel/CPropertyPageMainModify.h"
#include "editing/EditSession.h"
#include "editing/structure/SceneStructure.h"
#include "foundation/settings/Preferences.h"
#include "materials/CTextureDoc.h"
#include "support/TestScene.h"
#include "support/VectorMatchers.h"
#include "support/window/FormDriver.h"

#include <gmock/gmock.h>

namespace zelto::test {

/// Gives the answer and the file that the test has set.
struct AnsweringUser : RecordingUser {
    MessageAnswer ShowMessage(MessageIcon icon, MessageButtons buttons, std::string_view text) override
    {
        // The message is recorded first, so that tests can check the messages after the answer was
        // given.
        RecordingUser::ShowMessage(icon, buttons, text);
        return answer;
    }
    std::optional<std::string> AskFile(std::string_view, const FileSelectorType&, std::string_view, FileFlags) override
    {
        return file;
    }

    MessageAnswer answer = MessageAnswer::Ok;
    std::optional<std::string> file;
};

struct RecordedCommands : CommandTarget {
    std::optional<CommandState> Query(CommandId id) const override
    {
        // Paste alone is disabled, so both states of a command occur.
        return CommandState{.enabled = id != CommandId::Paste};
    }
    bool Execute(CommandId id) override
    {
        executed.push_back(id);
        return true;
    }

    std::vector<CommandId> executed;
};

struct EditorFixture : testing::Test {
    CZeltoDoc& Doc() { return editor.GetDocument(); }
    int CountRecords() const { return editor.GetUndoStack().GetCount(); }

    /// A new object in a scene that counts as just opened.
    template <class Kind = Object>
    Kind& Create(ObjectType type, Group* parent = nullptr)
    {
        Object& object = *editor.CreateNewObject(type);
        if (parent)
            SceneStructure(editor).AddObjectToGroup(object, *parent);
        // Creating and grouping must not count as edits, so their records and the modified flag
        // are dropped last. Selecting with Create and then SelectObject therefore starts from a
        // clean count.
        editor.GetUndoStack().Clear();
        Doc().SetModified(false);
        // The cast isn't checked at run time: Kind must fit the type passed in.
        return static_cast<Kind&>(object);
    }
    template <class Kind = Object>
    Kind& Select(ObjectType type, Group* parent = nullptr)
    {
        Kind& object = Create<Kind>(type, parent);
        editor.SelectObject(&object);
        return object;
    }

    // The order of these members matters. Each is built from those above it, and they are
    // destroyed in reverse, so the editor goes before the context, preferences and prompts it was
    // given.
    TempFolder home;
    Preferences preferences{home.Path()};
    AnsweringUser user;
    FileSelector files{preferences.Get(), user};
    SceneContext context{preferences.Get(), files, user, MakeSceneMaterials};
    EditPrompts prompts;
    EditSession editor{context, preferences, prompts};
    RecordedCommands commands;
};

/// The Modify tab, shown and with the keyboard.
struct PanelFixture : EditorFixture {
    // Runs after the constructors of derived fixtures, so objects they create or select as members
    // are already there when the panel appears.
    void SetUp() override
    {
        panel.resize(kWidth, 700);
        ShowActive(panel);
    }
    /// Changes the scene from elsewhere, and lets the panel hear of it.
    void ChangeScene(const std::function<void()>& write)
    {
        editor.Preview(nullptr, Change::Shape, write);
        // Makes the panel take in the change now; without it a test could still read the old field
        // texts.
        editor.Flush();
    }

    static constexpr int kWidth = 300;
    CPropertyPageMainModify panel{editor, commands};
};

} // namespace zelto::test
