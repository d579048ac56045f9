#pragma once

#include "controls/form/EditTarget.h"
#include "editing/EditPrompts.h"
#include "editing/ObjectHandle.h"
#include "editing/undo/UndoContext.h"
#include "editing/undo/UndoStack.h"
#include "foundation/PluginId.h"
#include "model/SceneContext.h"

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
class MouseTools;
class Object;
class ObjectKinds;
class Preferences;
class SceneFiles;
enum class ObjectType;
struct GlobalState;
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
    /// What the mouse does: its mode, the axis locks and local coordinates.
    MouseTools& GetTools() const { return *m_tools; }
    /// Opening, merging, saving, and what the clipboard takes.
    SceneFiles& GetFiles() const { return *m_files; }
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

    /// All records that are pushed while one lives are one step. They may nest.
    class OneStep {
    public:
        explicit OneStep(EditSession& session);
        OneStep(const OneStep&) = delete;
        ~OneStep();

    private:
        EditSession& m_session;
    };

    UndoStack& GetUndoStack() { return m_undo; }
    const UndoStack& GetUndoStack() const { return m_undo; }
    /// Takes the newest record back; false when there is none.
    bool Undo();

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
    /// Gives the object that material; an empty name takes its material away. A mesh adds it to its list. Leaves no
    /// undo record: for the user there is `SceneStructure::AssignMaterial`.
    void AssignMaterial(Object& object, const std::string& material, const TextureLink* former = nullptr) override;
    /// A material was edited: the objects that use it follow.
    void NotifyMaterialChanged(const std::string& material);
    /// Names the missing description files to the user; false when those objects must not be left out.
    bool CheckDescriptions();
    /// The same, then looks for objects without a material and for other missing files; true when the scene may be
    /// rendered.
    bool CheckScene(bool showSuccess);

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
    /// An object has another material, or one more in its list.
    void materialAssigned();
    void highlightChanged();
    void batchEnded();
    void materialChanged(const std::string& material);
    void liveChangeEnded();
    /// The scene's path or its modified mark.
    void titleChanged();
    /// The document is about to be destroyed: let go of everything in it. Nothing is selected.
    void sceneClosing();
    /// There is a new document; `extras` is what its file held for other modules.
    void sceneReplaced(const zelto::SceneExtras& extras);

private:
    struct LiveChange {
        std::vector<std::unique_ptr<UndoRecord>> records;
        bool leavesModified = false; ///< Even when it is cancelled.
    };

    std::unique_ptr<Object> TakeOut(Object& object) override;
    Object& PutIn(std::unique_ptr<Object> object, const ObjectPlace& place) override;
    void MoveObject(Object& object, const ObjectPlace& place) override;
    void NoteChange(BaseObject* object, Changes changes) override;

    friend SceneFiles; // calls the next three
    /// Puts another document in the place of the open one; `extras` is what its file held for other modules.
    void ReplaceDocument(std::unique_ptr<CZeltoDoc> document, const SceneExtras& extras);
    /// These objects have joined the document with a file: tells everybody.
    void NoteMerged(const std::vector<Object*>& objects);
    /// The scene is as its file holds it.
    void MarkUnmodified();

    void Commit(std::unique_ptr<UndoRecord> record);
    std::vector<std::string> FindMissingDescriptions();
    void SetSceneModified();
    void OnPreferencesChanged(const GlobalState& before);

    SceneContext m_context;
    Preferences& m_preferences;
    EditPrompts& m_prompts;
    std::unique_ptr<CZeltoDoc> m_document;
    UndoStack m_undo; // after the document: the objects in it die first
    ObjectHandle m_selected;
    ObjectLink m_highlighted;
    std::optional<LiveChange> m_live;
    std::unique_ptr<ChangeQueue> m_changes;
    std::unique_ptr<ObjectKinds> m_kinds;
    std::unique_ptr<MouseTools> m_tools;
    std::unique_ptr<SceneFiles> m_files;
    int m_batches = 0;
};

} // namespace zelto
