#pragma once

#include "editing/ObjectHandle.h"

#include <QByteArray>
#include <QObject>

#include <optional>
#include <string>
#include <vector>

namespace zelto {

class EditPrompts;
class EditSession;
class Group;
class Object;
class SceneGuests;
class Stream;
struct PluginSections;
struct RenamedObject;
struct SceneExtras;

enum class OpenResult {
    Opened,  ///< The file is the open scene.
    Damaged, ///< What could be read is open, untitled.
    Failed,  ///< The scene that was open still is.
};

/// Reads and writes the open scene and its objects. Errors are shown to the user; asking about unsaved changes is the
/// caller's.
class SceneFiles : public QObject {
    Q_OBJECT

public:
    SceneFiles(EditSession& session, EditPrompts& prompts) : m_session(session), m_prompts(prompts) {}

    /// They take part in every file until null is set.
    void SetGuests(SceneGuests* guests) { m_guests = guests; }

    void NewScene();
    /// Without `keepName` the scene is untitled, as the start scene is.
    OpenResult OpenScene(const std::string& path, bool keepName = true);
    /// Adds the objects of a scene or object file; not undoable.
    bool MergeScene(const std::string& path);
    /// On success the path is the scene's, and it is no longer modified.
    bool SaveScene(const std::string& path);
    /// Writes the scene and leaves its path and its modified mark as they are.
    bool SaveSceneCopy(const std::string& path);
    bool SaveObject(const Object& object, const std::string& path);
    /// The object as the bytes of an object file, for the clipboard, behind that many free ones; empty on failure.
    QByteArray CopyObject(const Object& object, int room = 0);
    /// Adds what `CopyObject` gave, undoably, into the group when one is given and may take it,
    /// else at the top level and selected. Null when nothing joined.
    Object* PasteObject(const QByteArray& bytes, Group* into = nullptr);

signals:
    /// Follows `EditSession::sceneReplaced` for a scene from a file, when all of it is read.
    void sceneOpened(const std::string& path);
    /// Around reading a file or the clipboard into the scene, whether or not that succeeds.
    void mergeBegins(bool pasting);
    void mergeEnded(bool pasting);
    /// The name that the object had in its file was taken.
    void objectRenamedOnReading(zelto::Object* object, const std::string& oldName);
    /// The scene is about to be written: add what belongs into its file.
    void sceneSaving(zelto::SceneExtras& extras);

private:
    struct Merged {
        std::vector<ObjectHandle> objects{}; ///< Those of the top level, then the cameras.
        ObjectHandle active{};               ///< What was selected when the file was written.
    };

    /// Reads a file into the open scene; nothing after an error, or when the user backed out.
    std::optional<Merged> Merge(Stream& stream);
    /// Tells of renamed objects and hands the guests their data; false, and the user is told, when that failed.
    bool FinishReading(Stream& stream, const std::vector<RenamedObject>& renamed, const PluginSections& sections);

    EditSession& m_session;
    EditPrompts& m_prompts;
    SceneGuests* m_guests = nullptr;
};

} // namespace zelto
