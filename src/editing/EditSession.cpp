// Selection, edits and undo. Objects have a source file of their own.

#include "editing/EditSession.h"

#include "editing/ChangeQueue.h"
#include "editing/MouseTools.h"
#include "editing/ObjectKinds.h"
#include "editing/Rebuild.h"
#include "editing/SceneFiles.h"
#include "editing/undo/TransformRecords.h"
#include "foundation/settings/Preferences.h"
#include "model/CZeltoDoc.h"
#include "model/objects/groups/CSG.h"

#include <utility>

namespace zelto {

EditSession::EditSession(const SceneContext& context, Preferences& preferences, EditPrompts& prompts)
    : m_context(context), m_preferences(preferences), m_prompts(prompts),
      m_document(std::make_unique<CZeltoDoc>(context)),
      m_changes(std::make_unique<ChangeQueue>([this](BaseObject* object, Changes changes) {
          // An object that still lives but is outside the scene, for instance in an undo record,
          // is reported as null, just like a destroyed one.
          emit objectChanged(object && m_document->IsInScene(*object) ? object : nullptr, changes);
      })),
      m_kinds(std::make_unique<ObjectKinds>()), m_tools(std::make_unique<MouseTools>(*this)),
      m_files(std::make_unique<SceneFiles>(*this, prompts))
{
    m_undo.SetCapacity(GetState().UndoBufferSize);
    connect(&preferences, &Preferences::changed, this, &EditSession::OnPreferencesChanged);
}

// Defined here because the `unique_ptr` members need their classes complete, and the header only
// declares them.
EditSession::~EditSession() = default;

const GlobalState& EditSession::GetState() const
{
    return m_preferences.Get();
}

Object* EditSession::FindInScene(const ObjectHandle& handle) const
{
    BaseObject* object = handle.Get();
    // The result is also null for something in the scene that is no `Object`, such as a texture
    // link.
    return object && m_document->IsInScene(*object) ? object->AsObject() : nullptr;
}

void EditSession::OnPreferencesChanged(const GlobalState& before)
{
    const GlobalState& state = GetState();
    if (state.UndoBufferSize != before.UndoBufferSize)
        m_undo.SetCapacity(state.UndoBufferSize);
    // These settings are not part of the scene, so `Preview` redraws it without marking it
    // modified.
    if (state.WireframeDivs != before.WireframeDivs)
        Preview(nullptr, Change::Shape, [] {});
    if (state.ColorScheme != before.ColorScheme)
        Preview(nullptr, Change::Color, [] {});
}

void EditSession::SelectObject(BaseObject* object)
{
    if (object == GetSelectedObject())
        return;
    // The running change belongs to the old selection, so its record is committed before
    // `m_selected` changes.
    EndLiveChange();
    SetHighlightedObject(nullptr);
    m_selected = ObjectHandle(object);

    // The members of an evaluated CSG object are not shown, so they could not be edited.
    if (object && object->AsObject() && object->AsObject()->GetParentGroup())
        UnevaluateAround(*object->GetParent());

    emit selectionChanged(object);
}

void EditSession::SetHighlightedObject(Object* object)
{
    if (object == m_highlighted.Get())
        return;
    m_highlighted.Set(object);
    emit highlightChanged();
}

Object* EditSession::GetObjectAtHand() const
{
    BaseObject* selected = GetSelectedObject();
    if (!selected)
        return nullptr;
    // A highlight outside the selected object is ignored. The result may be null even with a
    // selection, when that is no `Object`.
    return m_highlighted && m_highlighted->IsWithin(*selected) ? m_highlighted.Get() : selected->AsObject();
}

void EditSession::Edit(Changes changes, const std::function<void()>& write)
{
    Edit(GetSelectedObject(), changes, write);
}

void EditSession::Edit(BaseObject* object, Changes changes, const std::function<void()>& write)
{
    // Local coordinates are edited through their owner, so the record, the rebuild and the signal
    // all concern the parent.
    if (object && object->GetType() == ObjectType::Coordinates)
        object = object->GetParent();

    std::unique_ptr<UndoRecord> record;
    // Made before `write` runs, since it has to hold the old state. In a drag of 50 steps the
    // first makes the record and the other 49 find it in `records`, so Undo goes back to the start
    // of the drag.
    if (object && (changes & Change::Transform) && (!m_live || m_live->records.empty()))
        record = MakeTransformRecord(*object);
    // Cancelling takes back only what has a record. A change of another kind stays, so the scene
    // must then stay marked as modified.
    if (m_live && !(changes & Change::Transform))
        m_live->leavesModified = true;
    Edit(object, changes, std::move(record), write);
}

void EditSession::Edit(BaseObject* object, Changes changes, std::unique_ptr<UndoRecord> record,
                       const std::function<void()>& write)
{
    Preview(object, changes, write);
    // A record that arrives when the live change already has one is dropped.
    if (record && !m_live)
        Commit(std::move(record));
    else if (record && m_live->records.empty())
        AddLiveRecord(std::move(record));
    SetSceneModified();
}

void EditSession::Restructure(const std::function<std::unique_ptr<UndoRecord>(UndoContext&)>& steps)
{
    // Comes first, so that the record of a running drag lies below the one of these steps and is
    // undone after it.
    EndLiveChange();
    if (std::unique_ptr<UndoRecord> record = steps(*this))
        Commit(std::move(record));
    SetSceneModified();
}

EditSession::Batch::~Batch()
{
    if (--m_session.m_batches == 0)
        emit m_session.batchEnded();
}

EditSession::OneStep::OneStep(EditSession& session) : m_session(session)
{
    // Outside the series, so that an earlier drag does not become part of this step. The
    // destructor does the reverse: it ends a live change first, so that its record still gets into
    // the series.
    m_session.EndLiveChange();
    m_session.m_undo.BeginSeries();
}

EditSession::OneStep::~OneStep()
{
    m_session.EndLiveChange();
    m_session.m_undo.EndSeries();
}

void EditSession::Preview(BaseObject* object, Changes changes, const std::function<void()>& write)
{
    write();
    NoteChange(object, changes);
}

void EditSession::NoteChange(BaseObject* object, Changes changes)
{
    // Rebuilt at once, while listeners hear of the change later through the queue. Code that runs
    // right after an edit thus finds the rebuilt state.
    RebuildAfterChange(*m_document, object, changes);
    m_changes->Post(object, changes);
}

void EditSession::SetSceneModified()
{
    const bool wasModified = m_document->IsModified();
    m_document->SetModified();
    // Sent only when the mark goes from unset to set, so the many steps of a drag update the title
    // once.
    if (!wasModified)
        emit titleChanged();
}

void EditSession::ReplaceDocument(std::unique_ptr<CZeltoDoc> document, const SceneExtras& extras)
{
    EndLiveChange();
    SelectObject(nullptr);
    SetHighlightedObject(nullptr);
    emit sceneClosing();
    // After `sceneClosing`, so that changes posted by its listeners are dropped too and none
    // reaches the new document.
    m_changes->Clear();
    m_document.swap(document); // the old one lives until everybody has turned to the new one
    m_undo.Clear();            // now, so that a plugin that gets its records back finds nothing of the old one
    m_document->SetModified(false);
    emit sceneReplaced(extras);
    emit titleChanged();
}

void EditSession::NoteMerged(const std::vector<Object*>& objects)
{
    for (Object* object : objects)
        emit objectJoined(object);
    m_changes->Post(nullptr, Change::Tree);
    SetSceneModified();
    emit titleChanged(); // the materials may have marked the scene first
}

void EditSession::MarkUnmodified()
{
    m_document->SetModified(false);
    emit titleChanged();
}

void EditSession::Flush()
{
    m_changes->Flush();
}

void EditSession::Commit(std::unique_ptr<UndoRecord> record)
{
    // Other records are destroyed here, so callers need not test theirs first.
    if (record->IsValid() && record->IsWorthKeeping())
        m_undo.Push(std::move(record));
}

void EditSession::BeginLiveChange()
{
    EndLiveChange();
    // Remembers the mark from before the change, which `CancelLiveChange` needs to restore it.
    m_live = LiveChange{.records = {}, .leavesModified = m_document->IsModified()};
}

void EditSession::AddLiveRecord(std::unique_ptr<UndoRecord> record)
{
    // `value()` throws when no live change is running.
    m_live.value().records.push_back(std::move(record));
}

void EditSession::EndLiveChange()
{
    // `m_live` is emptied before anything else happens, so a listener that calls this again finds
    // nothing to end. Without a live change the call has no effect, which lets other methods call
    // it as a precaution.
    std::optional<LiveChange> live = std::exchange(m_live, std::nullopt);
    if (!live)
        return;
    for (std::unique_ptr<UndoRecord>& record : live->records)
        Commit(std::move(record));
    emit liveChangeEnded();
}

void EditSession::EndLiveChangeWithoutRecord()
{
    if (m_live)
        m_live->records.clear();
    EndLiveChange();
}

void EditSession::CancelLiveChange()
{
    const std::optional<LiveChange> live = std::exchange(m_live, std::nullopt);
    if (!live)
        return;
    // Newest first, so that each record meets the state that it was made for.
    for (auto record = live->records.rbegin(); record != live->records.rend(); ++record) {
        if ((*record)->IsValid())
            (*record)->Undo(*this);
    }
    if (!live->leavesModified) {
        m_document->SetModified(false);
        emit titleChanged();
    }
    emit liveChangeEnded();
}

bool EditSession::Undo()
{
    // Commits a running drag first, which makes the drag itself the step that is taken back.
    EndLiveChange();
    const std::unique_ptr<UndoRecord> record = m_undo.Pop();
    if (!record)
        return false;
    // Declared after `record` and so destroyed before it: `batchEnded` comes when the undo is
    // complete and the scene is marked modified.
    std::optional<Batch> batch;
    if (record->IsBulky())
        batch.emplace(*this);
    record->Undo(*this);
    SetSceneModified();
    return true;
}

} // namespace zelto
