#pragma once

#include "controls/form/EditTarget.h"
#include "editing/EditPrompts.h"
#include "editing/ObjectHandle.h"
#include "editing/undo/UndoContext.h"
#include "editing/undo/UndoStack.h"
#include "foundation/PluginId.h"
#include "model/SceneContext.h"
#include "views/ToolSwitches.h"

#include <QByteArray>
#include <QObject>

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace zelto {

class BaseObject;
class ChangeQueue;
class CZeltoDoc;
class Group;
class Object;
class ObjectKinds;
class Preferences;
class SceneGuests;
class Stream;
enum class ObjectType;
struct GlobalState;
struct PluginSections;
struct RenamedObject;
struct SceneExtras;

/// What `EditSession::CreateNewObject` may be told besides the type.
struct CreateOptions {
    std::string file{};       ///< Blob, user-defined object: its description file, when it has one.
    Object* target = nullptr; ///< Reference: what it shows.
    bool mayAskName = true;   ///< False for dropped files and plugins.
    /// Runs before the object joins the scene, to fill it in; false drops the object.
    std::function<bool(Object&)> prepare{};
    bool isPasted = false; ///< For the text of Undo.
    PluginId plugin{};     ///< Plugin object: its kind.
};

enum class OpenResult {
    Opened,  ///< The file is the open scene.
    Damaged, ///< What could be read is open, untitled.
    Failed,  ///< The scene that was open still is.
};

/// The open scene with its selection and its undo stack, and the hub that tells what changed.
/// Every change of the scene goes through here.
class EditSession : public QObject, public EditTarget, private UndoContext {
    Q_OBJECT

public:
    /// Starts on an empty scene. Preferences, prompts and what the context names outlive it.
    EditSession(const SceneContext& context, Preferences& preferences, EditPrompts& prompts);
    ~EditSession() override;

    /// Good until the next `sceneReplaced`.
    CZeltoDoc& GetDocument() const { return *m_document; }
    const SceneContext& GetContext() const { return m_context; }
    /// For the open scene and all later ones.
    void SetPluginObjectMaker(const PluginObjectMaker& maker);
    Preferences& GetPreferences() const { return m_preferences; }
    const GlobalState& GetState() const;
    ObjectKinds& GetKinds() const { return *m_kinds; }
    /// Null for an object that is not, or no longer, in the scene.
    Object* FindInScene(const ObjectHandle& handle) const;

    // Selection

    /// A scene object, a camera, a bound or a texture link; null for none.
    BaseObject* GetSelectedObject() const { return m_selected.Get(); }
    void SelectObject(BaseObject* object) override;
    /// The object whose row is chosen in a group's tree or in the chooser; the panes paint it in a color of its
    /// own. Null for none, as after every change of the selection and when the object has left the scene.
    Object* GetHighlightedObject() const { return m_highlighted.Get(); }
    void SetHighlightedObject(Object* object);
    /// What Delete, Cut and Copy take: the highlighted member of the selected group, else the selected object.
    Object* GetObjectAtHand() const;

    // Changing the scene

    /// Runs `write`, rebuilds what `changes` call for, marks the scene modified and posts
    /// `objectChanged`. `Change::Transform` leaves an undo record (of the object's transformation
    /// and local coordinates, or of a camera's view); `Shape` rebuilds wire and matrices without
    /// one. With a null object the change is of the whole scene.
    void Edit(BaseObject* object, Changes changes, const std::function<void()>& write);
    /// With a record of the caller's, made before the change. In a live change the first one counts, and the later
    /// steps may pass null.
    void Edit(BaseObject* object, Changes changes, std::unique_ptr<UndoRecord> record,
              const std::function<void()>& write);
    /// The same for the selected object.
    void Edit(Changes changes, const std::function<void()>& write) override;
    /// Shows a passing state that the caller takes back again: no record, no modified mark.
    void Preview(BaseObject* object, Changes changes, const std::function<void()>& write);
    /// For objects that join, leave or move: runs the steps, pushes the record that they give, if any, and marks
    /// the scene modified.
    void Restructure(const std::function<std::unique_ptr<UndoRecord>(UndoContext&)>& steps);

    void BeginLiveChange() override;
    void EndLiveChange() override;
    /// The same for a live change that carries on what the newest record was made for, and needs none of its own.
    void EndLiveChangeWithoutRecord();
    /// Takes the transformations of the running live change back and leaves no trace of them.
    void CancelLiveChange();
    bool IsLiveChange() const { return m_live.has_value(); }
    /// Gives the running live change a record of the caller's, in place of those that `Edit` makes.
    void AddLiveRecord(std::unique_ptr<UndoRecord> record);

    /// Delivers the posted `objectChanged` now instead of from the event loop.
    void Flush();

    /// While one lives, panes and trees only note that they are stale, and catch up at `batchEnded`. All signals
    /// still come, but what joins posts one `objectChanged` for the whole scene. Batches may nest.
    class Batch {
    public:
        explicit Batch(EditSession& session) : m_session(session) { ++session.m_batches; }
        Batch(const Batch&) = delete;
        ~Batch();

    private:
        EditSession& m_session;
    };
    bool IsBatching() const { return m_batches > 0; }

    // Undo

    UndoStack& GetUndoStack() { return m_undo; }
    const UndoStack& GetUndoStack() const { return m_undo; }
    /// Takes the newest record back; false when there is none.
    bool Undo();

    // What the mouse does

    const ToolSwitches& GetToolSwitches() const { return m_tools; }
    /// For the switches without a rule of their own, such as the axis locks.
    void ChangeToolSwitches(const std::function<void(ToolSwitches&)>& change);
    /// Also switches inverse kinematics off.
    void SetMouseMode(MouseMode mode);
    /// Moving with inverse kinematics; switches local coordinates off.
    void UseInverseKinematics();
    bool CanUseLocalCoordinates() const;
    /// Switching on gives the selected object a coordinate system when it has none.
    void ToggleLocalCoordinates();

    // Objects. Grouping, duplicating and layers are in `SceneStructure`.

    /// Names a new object and puts it into the scene, undoably; null when the user cancelled or
    /// was told why not. Selecting it is the caller's.
    Object* CreateNewObject(ObjectType type, const CreateOptions& options = {});
    /// Gives the object a bound that fits it, undoably; false when it cannot have one.
    bool CreateBoundingBox(Object& object);
    /// Deletes an object, a camera or a bound, undoably; false when references still show it,
    /// which the user is told.
    bool DeleteObject(Object& object);
    /// Undoable; false for a name that is empty or taken.
    bool RenameObject(Object& object, const std::string& name);
    /// Gives the object that material; an empty name takes its material away. A mesh adds it to its list.
    void AssignMaterial(Object& object, const std::string& material);
    /// A material was edited: the objects that use it follow.
    void NotifyMaterialChanged(const std::string& material);
    /// Looks for objects without a material and for missing files; true when the scene may be
    /// rendered.
    bool CheckScene(bool showSuccess);

    // Files. Errors are shown to the user; asking about unsaved changes is the caller's.

    /// They take part in every file until null is set.
    void SetGuests(SceneGuests* guests);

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
    /// The object as the bytes of an object file, for the clipboard; empty on failure.
    QByteArray CopyObject(const Object& object);
    /// Adds what `CopyObject` gave, undoably, into the group when one is given and may take it,
    /// else at the top level and selected. Null when nothing joined.
    Object* PasteObject(const QByteArray& bytes, Group* into = nullptr);

signals:
    /// Posted: comes from the event loop, once for each object with all its changes since the last
    /// time. A null object stands for the whole scene, or for one that has left it.
    void objectChanged(zelto::BaseObject* object, zelto::Changes changes);

    // All others are sent at once.

    void selectionChanged(zelto::BaseObject* selected);
    /// The object, with all that is in it, is now part of the scene.
    void objectJoined(zelto::Object* object);
    /// The object, with all that is in it, is about to leave: let go of it. It is not selected.
    void objectLeaving(zelto::Object* object);
    /// The object has another group, or another place in its group. It has not left the scene.
    void objectMoved(zelto::Object* object);
    /// Around the change of an object's material: with the link that it had, and the one that it has.
    void textureLinkLeaving(zelto::BaseObject* link);
    void textureLinkJoined(zelto::BaseObject* link);
    void highlightChanged();
    void batchEnded();
    void materialChanged(const std::string& material);
    /// Mouse mode, axis locks, inverse kinematics or local coordinates.
    void toolSwitchesChanged();
    void liveChangeEnded();
    /// The scene's path or its modified mark.
    void titleChanged();
    /// The document is about to be destroyed: let go of everything in it. Nothing is selected.
    void sceneClosing();
    /// There is a new document; `extras` is what its file held for other modules.
    void sceneReplaced(const zelto::SceneExtras& extras);
    /// Follows `sceneReplaced` for a scene from a file, when all of it is read.
    void sceneOpened();
    /// Around reading a file or the clipboard into the scene, whether or not that succeeds.
    void mergeBegins(bool pasting);
    void mergeEnded(bool pasting);
    /// The name that the object had in its file was taken.
    void objectRenamedOnReading(zelto::Object* object, const std::string& oldName);
    /// The scene is about to be written: add what belongs into its file.
    void sceneSaving(zelto::SceneExtras& extras);

private:
    struct LiveChange {
        std::vector<std::unique_ptr<UndoRecord>> records;
        bool leavesModified = false; ///< Even when it is cancelled.
    };

    struct Merged {
        std::vector<ObjectHandle> objects{}; ///< Those of the top level, then the cameras.
        ObjectHandle active{};               ///< What was selected when the file was written.
    };

    std::unique_ptr<Object> TakeOut(Object& object) override;
    Object& PutIn(std::unique_ptr<Object> object, const ObjectPlace& place) override;
    void MoveObject(Object& object, const ObjectPlace& place) override;
    void NoteChange(BaseObject* object, Changes changes) override;

    void Commit(std::unique_ptr<UndoRecord> record);
    void SetSceneModified();
    void OnPreferencesChanged(const GlobalState& before);

    void ReplaceDocument(std::unique_ptr<CZeltoDoc> document, const SceneExtras& extras);
    /// Reads a file into the open scene; nothing after an error, or when the user backed out.
    std::optional<Merged> Merge(Stream& stream);
    /// Tells of renamed objects and hands the guests their data; false, and the user is told, when that failed.
    bool FinishReading(Stream& stream, const std::vector<RenamedObject>& renamed, const PluginSections& sections);

    SceneContext m_context;
    Preferences& m_preferences;
    EditPrompts& m_prompts;
    std::unique_ptr<CZeltoDoc> m_document;
    UndoStack m_undo; // after the document: the objects in it die first
    ObjectHandle m_selected;
    ObjectLink m_highlighted;
    ToolSwitches m_tools;
    std::optional<LiveChange> m_live;
    std::unique_ptr<ChangeQueue> m_changes;
    std::unique_ptr<ObjectKinds> m_kinds;
    SceneGuests* m_guests = nullptr;
    int m_batches = 0;
};

} // namespace zelto
