// Opening, merging, pasting and saving.

#include "editing/EditSession.h"

#include "editing/ChangeQueue.h"
#include "editing/SceneGuests.h"
#include "editing/undo/StructureRecords.h"
#include "foundation/SceneMaterials.h"
#include "foundation/UserInterface.h"
#include "foundation/files/Paths.h"
#include "foundation/files/Stream.h"
#include "foundation/files/WriteFailure.h"
#include "foundation/log/Log.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "model/CZeltoDoc.h"
#include "model/file/SceneFile.h"
#include "model/objects/groups/Group.h"
#include "model/objects/groups/ObjectRef.h"

namespace zelto {

namespace {

// A stream without a file name is taken for the clipboard.
void ReportReadError(UserInterface& user, FileStatus status, const Stream& stream)
{
    QString reason = ToQString(FileStatusText(status, &stream));
    if (status == FileStatus::DosVersion)
        return user.Tell(reason.toStdString(), MessageIcon::Warning);
    // The message adds a full stop of its own, so "Bad data." would otherwise end in two.
    if (reason.endsWith('.'))
        reason.chop(1);
    const QString file = stream.GetFileName().empty() ? EditSession::tr("on the clipboard")
                                                      : ToQString(FileNameOf(stream.GetFileName()));
    // The two-argument `arg` replaces both places in one pass, so a "%2" in a file name stays as
    // it is.
    user.Tell(EditSession::tr("An error occurred while reading the file %1\n\n%2.").arg(file, reason).toStdString(),
              MessageIcon::Error);
}

/// True when all went well.
bool CheckWritten(UserInterface& user, FileStatus status, const Stream& stream)
{
    if (status == FileStatus::Ok)
        return true;
    const QString text =
        EditSession::tr("An error occurred while writing the file %1. The error was '%2'.")
            .arg(ToQString(FileNameOf(stream.GetFileName())), ToQString(FileStatusText(status, &stream)));
    user.Tell(text.toStdString() + ExplainWriteFailure(stream.GetFileName()), MessageIcon::Error);
    return false;
}

void ReportSkippedObjects(UserInterface& user, const LoadReport& report)
{
    if (report.skippedObjects == 0)
        return;
    const QString text = EditSession::tr("The file holds objects of kinds that this program cannot read (%1). "
                                         "They were left out.");
    user.Tell(text.arg(report.skippedObjects).toStdString(), MessageIcon::Warning);
}

void DestroyLostReferences(CZeltoDoc& document, LoadReport& report)
{
    // The list is emptied first, and the active object and renamed entries inside a reference go
    // before the reference does. The report then holds no pointer to a removed object.
    for (ObjectRef* reference : std::exchange(report.lostReferences, {})) {
        ErrorLog("SCENE: Reference [{}] has no target", reference->GetName());
        if (report.activeObject && report.activeObject->IsWithin(*reference))
            report.activeObject = nullptr;
        std::erase_if(report.renamed, [&](const RenamedObject& it) { return it.object->IsWithin(*reference); });
        document.RemoveObject(*reference);
    }
}

/// `LoadScene`, with the sections of the plugins.
FileStatus LoadWithSections(Stream& stream, CZeltoDoc& document, LoadReport& report, PluginSections& sections)
{
    const FileStatus status = LoadScene(stream, document, report);
    // The sections are read even after a failed load, because `OpenScene` may keep a partly read
    // scene. An error of the load takes precedence: only when it went well does a bad section turn
    // into an error of the stream.
    if (sections.Read(report.extras) || status != FileStatus::Ok)
        return status;
    stream.SetError(StreamError::IncorrectLength);
    return FileStatusOf(stream);
}

std::vector<PluginTexts> FindMissingGuests(const PluginSections& sections, const SceneGuests* guests)
{
    // Without guests every plugin that is asked about counts as not loaded.
    return sections.FindMissing([&](const PluginId& id) { return guests && guests->IsLoaded(id); });
}

/// The notice of a missing plugin also stands for its objects.
void ReportLeftOut(UserInterface& user, SceneGuests* guests, const std::vector<PluginTexts>& missing,
                   const LoadReport& report)
{
    // Without guests nobody can name the missing plugins, so the user gets the plain count of
    // skipped objects.
    if (missing.empty() || !guests)
        return ReportSkippedObjects(user, report);
    for (const PluginTexts& plugin : missing)
        guests->TellMissing(plugin);
}

/// For the file of that object, or with null for the scene's.
SceneExtras MakeGuestExtras(SceneGuests* guests, const Object* object)
{
    SceneExtras extras;
    if (guests)
        guests->MakeSections(object).Write(extras);
    return extras;
}

} // namespace

void EditSession::SetGuests(SceneGuests* guests)
{
    // May be null: reading and saving then go on without plugin data.
    m_guests = guests;
}

Object* EditSession::FindInScene(const ObjectHandle& handle) const
{
    BaseObject* object = handle.Get();
    // Handles kept across signals are resolved here again, since a listener may have deleted the
    // object or taken it out.
    return object && m_document->IsInScene(*object) ? object->AsObject() : nullptr;
}

bool EditSession::FinishReading(Stream& stream, const std::vector<RenamedObject>& renamed,
                                const PluginSections& sections)
{
    // Those who hear of one object may delete another.
    std::vector<std::pair<ObjectHandle, std::string>> oldNames;
    for (const auto& [object, oldName] : renamed)
        oldNames.emplace_back(ObjectHandle(object), oldName);

    // Without guests there is no data that could fail, so the scene counts as whole.
    const bool whole = !m_guests || m_guests->ReadData(sections.blocks);
    // A stream that had failed before is not reported here, as `OpenScene` does that itself and
    // the user would be told twice.
    if (!whole && stream.IsOK()) {
        stream.SetError(StreamError::IncorrectLength);
        ReportReadError(m_context.user, FileStatusOf(stream), stream);
    }
    // Runs even when the plugin data was damaged, and skips objects that have left the scene since
    // the handles were made.
    for (const auto& [handle, oldName] : oldNames) {
        if (Object* object = FindInScene(handle))
            emit objectRenamedOnReading(object, oldName);
    }
    return whole;
}

void EditSession::ReplaceDocument(std::unique_ptr<CZeltoDoc> document, const SceneExtras& extras)
{
    EndLiveChange();
    SelectObject(nullptr);
    SetHighlightedObject(nullptr);
    emit sceneClosing();
    m_changes->Clear();
    m_document.swap(document); // the old one lives until everybody has turned to the new one
    m_undo.Clear();            // now, so that a plugin that gets its records back finds nothing of the old one
    m_document->SetModified(false);
    // Listeners find the new document in place, with no selection, no undo records and no modified
    // mark.
    emit sceneReplaced(extras);
    emit titleChanged();
}

void EditSession::NewScene()
{
    auto document = std::make_unique<CZeltoDoc>(m_context);
    // Takes the open document as its argument, so it must run before `ReplaceDocument` destroys
    // that one.
    document->StartNew(*m_document);
    ReplaceDocument(std::move(document), {});
}

OpenResult EditSession::OpenScene(const std::string& path, bool keepName)
{
    // The file is read into a document of its own, so a failure leaves the open scene untouched.
    auto document = std::make_unique<CZeltoDoc>(m_context);
    Stream stream;
    stream.SetFileName(path);
    LoadReport report;
    PluginSections sections;
    const FileStatus status = LoadWithSections(stream, *document, report, sections);

    // Running out of memory or a stream error still opens what was read, if there is at least one
    // object or camera. With 3 objects and 1 camera the sum is 4 and the scene opens as `Damaged`;
    // with 0, or with another error, the result is `Failed`.
    const bool partlyRead = (status == FileStatus::OutOfMemory || status == FileStatus::StreamError) &&
                            document->CountTopLevelObjects() + document->GetCameraList().GetCount() > 0;
    if (status != FileStatus::Ok && !partlyRead) {
        ReportReadError(m_context.user, status, stream);
        return OpenResult::Failed;
    }

    // What is not whole stays untitled, so that saving cannot put it in the place of the file.
    const std::vector<PluginTexts> missing = FindMissingGuests(sections, m_guests);
    bool whole = status == FileStatus::Ok && report.skippedObjects == 0 && missing.empty();
    if (whole && keepName)
        document->SetScenePath(path);
    // Done before the document is shown to anybody, so listeners never meet a reference that lacks
    // its target.
    DestroyLostReferences(*document, report);
    const ObjectHandle active(report.activeObject);
    ReplaceDocument(std::move(document), report.extras);
    // Plugins read their data only once the new document is in place, so the path set above may
    // have to be taken back here.
    if (!FinishReading(stream, report.renamed, sections)) {
        whole = false;
        m_document->SetScenePath({});
    }
    emit sceneOpened();
    // Listeners may have marked the scene while they took in its data, but a scene just opened
    // counts as unmodified.
    m_document->SetModified(false);
    emit titleChanged();
    SelectObject(FindInScene(active));

    // Told only now, so that the messages appear over the scene that was opened.
    if (status != FileStatus::Ok)
        ReportReadError(m_context.user, status, stream);
    ReportLeftOut(m_context.user, m_guests, missing, report);
    return whole ? OpenResult::Opened : OpenResult::Damaged;
}

std::optional<EditSession::Merged> EditSession::Merge(Stream& stream)
{
    EndLiveChange();
    // Holds the loaded objects until `m_document->Merge` below, so each earlier return leaves the
    // open scene's objects as they were.
    CZeltoDoc loaded(m_context);
    LoadReport report;
    PluginSections sections;
    // Unlike `OpenScene`, this takes no partly read file. The empty optional stands for failure or
    // a refusal by the user.
    if (const FileStatus status = LoadWithSections(stream, loaded, report, sections); status != FileStatus::Ok) {
        ReportReadError(m_context.user, status, stream);
        return std::nullopt;
    }
    ReportLeftOut(m_context.user, m_guests, FindMissingGuests(sections, m_guests), report);

    std::vector<std::string> lost;
    for (const ObjectRef* reference : report.lostReferences)
        lost.push_back(reference->GetName());
    if (!lost.empty() && !m_prompts.ConfirmPasteWithout(lost))
        return std::nullopt;
    DestroyLostReferences(loaded, report);
    // An object file may have held nothing but lost references. That is a success without objects,
    // not a failure.
    if (report.isObjectFile && loaded.CountTopLevelObjects() + loaded.GetCameraList().GetCount() == 0)
        return Merged{};

    MaterialMergeRules rules;
    rules.useExisting = GetState().UseTexRefIfSame;
    const bool pasting = stream.GetFileName().empty();
    // The setting silences the question only for pasting; merging a file asks regardless of it.
    if (!pasting || !GetState().DontAskTexOnPaste)
        rules.askUseExisting = m_prompts.MakeMaterialQuestion();
    std::vector<RenamedObject> renamed;
    const std::vector<Object*> joined = m_document->Merge(loaded, rules, &renamed);
    Merged merged{.active = ObjectHandle(report.activeObject)};

    // Lives until the return, so `batchEnded` follows the plugin data and the renamed objects as
    // well.
    const Batch batch(*this);
    for (Object* object : joined) {
        // Kept as handles, because listeners of the signals below may delete objects before the
        // caller looks at them.
        merged.objects.emplace_back(object);
        emit objectJoined(object);
    }
    m_changes->Post(nullptr, Change::Tree);
    SetSceneModified();
    emit titleChanged(); // the materials may have marked the scene first
    FinishReading(stream, renamed, sections);
    return merged;
}

bool EditSession::MergeScene(const std::string& path)
{
    Stream stream;
    stream.SetFileName(path);
    emit mergeBegins(false);
    const std::optional<Merged> merged = Merge(stream);
    // Sent after a failed merge too, so that each `mergeBegins` has its end. The argument is true
    // for pasting.
    emit mergeEnded(false);
    // Without an active object the selection stays as it was.
    if (Object* active = merged ? FindInScene(merged->active) : nullptr)
        SelectObject(active);
    return merged.has_value();
}

Object* EditSession::PasteObject(const QByteArray& bytes, Group* into)
{
    Stream stream;
    // The stream gets no file name, by which `Merge` knows that it is pasting.
    stream.OpenMemory(StreamMode::ReadBinary | StreamMode::Memory, {bytes.constData(), std::size_t(bytes.size())});
    // Signals during the merge may delete the group, so `into` must not be used again until this
    // handle has been found in the scene.
    const ObjectHandle group(into);
    emit mergeBegins(true);
    const Merged merged = Merge(stream).value_or(Merged{});
    emit mergeEnded(true);

    std::vector<Object*> joined;
    for (const ObjectHandle& handle : merged.objects) {
        if (Object* object = FindInScene(handle))
            joined.push_back(object);
    }
    if (joined.empty())
        return nullptr;

    Object& object = *joined.front();
    const ObjectHandle pasted(&object);
    // The lookup comes first and guards `*into`, which is also how a null group is kept out.
    const bool joinsGroup = FindInScene(group) && m_document->CanJoin(object, *into) == JoinAnswer::Yes;
    // The child count as index puts the object last. It moves before the record is made, so the
    // record is built with the object in its final place.
    if (joinsGroup)
        MoveObject(object, {into, into->GetChildCount()});
    // Of A, B and C, A is the pasted object and B and C go along in the list, so one Undo covers
    // all three.
    m_undo.Push(std::make_unique<UndoPaste>(object, std::vector(joined.begin() + 1, joined.end())));
    if (!joinsGroup)
        SelectObject(&object);
    // Looked up again, since a listener of the selection may have removed it.
    return FindInScene(pasted);
}

bool EditSession::SaveSceneCopy(const std::string& path)
{
    // Leaves the path and the modified mark alone; `SaveScene` sets them after a successful write.
    SceneExtras extras = MakeGuestExtras(m_guests, nullptr);
    // A selected texture link is no `Object`, so its parent is stored in its place.
    if (const BaseObject* selected = GetSelectedObject())
        extras.activeObject = selected->AsObject() ? selected->AsObject() : selected->GetParent()->AsObject();
    emit sceneSaving(extras);
    Stream stream;
    stream.SetFileName(path);
    // The qualifier is needed, since the member of the same name hides the free function.
    return CheckWritten(m_context.user, zelto::SaveScene(stream, *m_document, extras), stream);
}

bool EditSession::SaveScene(const std::string& path)
{
    // Puts the record of a running drag on the undo stack before the scene is written.
    EndLiveChange();
    // After a failed write the scene keeps its old path and its modified mark.
    if (!SaveSceneCopy(path))
        return false;
    m_document->SetScenePath(path);
    m_document->SetModified(false);
    emit titleChanged();
    return true;
}

bool EditSession::SaveObject(const Object& object, const std::string& path)
{
    Stream stream;
    stream.SetFileName(path);
    return CheckWritten(m_context.user, zelto::SaveObject(stream, object, MakeGuestExtras(m_guests, &object)), stream);
}

QByteArray EditSession::CopyObject(const Object& object)
{
    Stream stream;
    // Without a file name the stream writes to memory, from which the bytes are copied below
    // before it is destroyed.
    const FileStatus status = zelto::SaveObject(stream, object, MakeGuestExtras(m_guests, &object));
    if (status != FileStatus::Ok) {
        m_context.user.Tell(FileStatusText(status, &stream), MessageIcon::Error);
        // An empty array means failure, which the user has been told.
        return {};
    }
    return {stream.GetBuffer().data(), stream.GetLength()};
}

} // namespace zelto
