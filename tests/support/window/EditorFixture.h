/*
 * Gives a test an editing session on a scratch folder, with helpers that build a scene through it.
 * The session and the file selector are handed the same scripted user, so answers set on that user
 * before a call decide how the editor's questions turn out, and the lists it was shown can be read
 * back afterwards.
 */
#pragma once

#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "editing/SceneFiles.h"
#include "editing/structure/SceneStructure.h"
#include "foundation/files/FileSelector.h"
#include "foundation/settings/Preferences.h"
#include "model/AllObjects.h"
#include "model/CZeltoDoc.h"
#include "model/ObjectConstraints.h"
#include "support/RecordingUser.h"
#include "support/TestFiles.h"
#include "support/VectorMatchers.h"

#include <gmock/gmock.h>

namespace zelto::test {

/// Takes down what the editor tells, and answers as the test has said.
struct ScriptedUser : RecordingUser, EditPrompts {
    std::optional<std::string> AskObjectName(const std::string&) override { return name; }
    // Declines to pick one of the references. The prompts that come with a list share one field,
    // so it holds just the latest.
    std::optional<std::size_t> ExplainReferences(const std::string&,
                                                 const std::vector<std::string>& references) override
    {
        listed = references;
        return std::nullopt;
    }
    bool ConfirmPasteWithout(const std::vector<std::string>& references) override
    {
        listed = references;
        return agrees;
    }
    bool ConfirmMissingFiles(const std::vector<std::string>& files) override
    {
        listed = files;
        return agrees;
    }

    std::optional<std::string> name;
    bool agrees = true;
    std::vector<std::string> listed;
};

struct EditorFixture : ::testing::Test {
    CZeltoDoc& Doc() { return session.GetDocument(); }
    UndoStack& Stack() { return session.GetUndoStack(); }

    template <class Kind = Object>
    Kind& Create(ObjectType type, Group* parent = nullptr)
    {
        Object& object = *session.CreateNewObject(type);
        if (parent)
            SceneStructure(session).AddObjectToGroup(object, *parent);
        // The cast is unchecked: Kind has to be the class that belongs to the type, as CreateGroup
        // pairs them.
        return static_cast<Kind&>(object);
    }
    Object& CreateCube(Group* parent = nullptr) { return Create(ObjectType::Cube, parent); }
    Group& CreateGroup(Group* parent = nullptr) { return Create<Group>(ObjectType::Group, parent); }
    Object& CreateReference(Object& target)
    {
        return *session.CreateNewObject(ObjectType::ObjectRef, {.target = &target});
    }

    void Place(BaseObject& object, Vector3 translate, Vector3 rotate = {}, Vector3 scale = Vector3(1.0))
    {
        // One edit spans the three setters. Arguments left out are applied too, so a call with a
        // position alone resets the scale to 1.
        session.Edit(&object, Change::Transform, [&] {
            object.SetScale(scale);
            object.SetRotate(rotate);
            object.SetTranslate(translate);
        });
    }
    static Vector3 WorldPosition(const BaseObject& object) { return object.GetMatrix().Row(3); }

    /// As if the scene had just been opened.
    void ForgetHistory()
    {
        session.Flush();
        Stack().Clear();
        // Comes last, so that nothing the two calls above do can leave the mark set.
        Doc().SetModified(false);
    }

    // Keep this order: the preferences need the folder's path, the file selector needs the
    // preferences and the user, and the session needs them all. Destruction runs in reverse, so
    // the session ends first.
    TempFolder folder;
    Preferences preferences{folder.Path()};
    ScriptedUser user;
    FileSelector files{preferences.Get(), user};
    EditSession session{{preferences.Get(), files, user}, preferences, user};
};

} // namespace zelto::test
