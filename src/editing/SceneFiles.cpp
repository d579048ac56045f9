/*
 * Loads, merges, pastes and saves scenes and objects, and tells the user of errors. Opening and
 * merging read into a separate document first, so a failed read leaves the open scene as it was.
 * Lost references are then destroyed, the document replaces the open one or is merged into it, and
 * only after that do guests get their data and listeners hear of renamed objects. Because such
 * listeners may delete objects, handles are kept across those calls and looked up again. Saving
 * collects the guests' sections before it writes.
 */
#include "editing/SceneFiles.h"

#include "editing/EditSession.h"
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

void ReportReadError(UserInterface& user, FileStatus status, const Stream& stream)
{
    QString reason = ToQString(FileStatusText(status, &stream));
    if (status == FileStatus::DosVersion)
        return user.Tell(reason.toStdString(), MessageIcon::Warning);
    // The message adds its own full stop, so one at the end of the reason is cut off: "Bad data."
    // and "Bad data" both end up as "Bad data.".
    if (reason.endsWith('.'))
        reason.chop(1);
    const QString file =
        stream.GetFileName().empty() ? SceneFiles::tr("on the clipboard") : ToQString(FileNameOf(stream.GetFileName()));
    user.Tell(SceneFiles::tr("An error occurred while reading the file %1\n\n%2.").arg(file, reason).toStdString(),
              MessageIcon::Error);
}

/// True when all went well.
bool CheckWritten(UserInterface& user, FileStatus status, const Stream& stream)
{
    if (status == FileStatus::Ok)
        return true;
    const QString text =
        SceneFiles::tr("An error occurred while writing the file %1. The error was '%2'.")
            .arg(ToQString(FileNameOf(stream.GetFileName())), ToQString(FileStatusText(status, &stream)));
    const std::string reason = ExplainWriteFailure(stream.GetFileName(), std::uintmax_t(stream.GetSizeAtFailure()));
    user.Tell(text.toStdString() + reason, MessageIcon::Error);
    return false;
}

void ReportSkippedObjects(UserInterface& user, const LoadReport& report)
{
    if (report.skippedObjects == 0)
        return;
    const QString text = SceneFiles::tr("The file holds objects of kinds that this program cannot read (%1). "
                                        "They were left out.");
    user.Tell(text.arg(report.skippedObjects).toStdString(), MessageIcon::Warning);
}

// Before a reference is removed, the report is cleared of pointers into it: the active object
// becomes null and the renamed entries are dropped. Otherwise the callers would make handles from
// objects that are gone.
void DestroyLostReferences(CZeltoDoc& document, LoadReport& report)
{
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
    // The sections are read even after a failed load, since a partly read scene may still be
    // opened with them. Their own failure counts only when the load went well; else the load's
    // status is returned.
    if (sections.Read(report.extras) || status != FileStatus::Ok)
        return status;
    stream.SetError(StreamError::IncorrectLength);
    return FileStatusOf(stream);
}

std::vector<PluginTexts> FindMissingGuests(const PluginSections& sections, const SceneGuests* guests)
{
    return sections.FindMissing([&](const PluginId& id) { return guests && guests->IsLoaded(id); });
}

/// The notice of a missing plugin also stands for its objects.
void ReportLeftOut(UserInterface& user, SceneGuests* guests, const std::vector<PluginTexts>& missing,
                   const LoadReport& report)
{
    // Without guests nobody can name the missing plugins, so the count of skipped objects is
    // reported instead.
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

// Handles are made before the guests read and names are announced after it. Each handle is looked
// up right before its signal, so an object deleted on the way is passed over. Without guests the
// reading counts as whole.
bool SceneFiles::FinishReading(Stream& stream, const std::vector<RenamedObject>& renamed,
                               const PluginSections& sections)
{
    // Those who hear of one object may delete another.
    std::vector<std::pair<ObjectHandle, std::string>> oldNames;
    for (const auto& [object, oldName] : renamed)
        oldNames.emplace_back(ObjectHandle(object), oldName);

    const bool whole = !m_guests || m_guests->ReadData(sections.blocks);
    if (!whole && stream.IsOK()) {
        stream.SetError(StreamError::IncorrectLength);
        ReportReadError(m_session.GetContext().user, FileStatusOf(stream), stream);
    }
    for (const auto& [handle, oldName] : oldNames) {
        if (Object* object = m_session.FindInScene(handle))
            emit objectRenamedOnReading(object, oldName);
    }
    return whole;
}

void SceneFiles::NewScene()
{
    auto document = std::make_unique<CZeltoDoc>(m_session.GetContext());
    // The new document is started from the open one, so this must come before the replacement.
    document->StartNew(m_session.GetDocument());
    m_session.ReplaceDocument(std::move(document), {});
}

OpenResult SceneFiles::OpenScene(const std::string& path, bool keepName)
{
    auto document = std::make_unique<CZeltoDoc>(m_session.GetContext());
    Stream stream;
    stream.SetFileName(path);
    LoadReport report;
    PluginSections sections;
    const FileStatus status = LoadWithSections(stream, *document, report, sections);

    // Running out of memory or a stream error still opens the scene if anything came in: no
    // objects and one camera add up to 1, which is enough, while 0 fails. Other errors fail
    // whatever was read.
    const bool partlyRead = (status == FileStatus::OutOfMemory || status == FileStatus::StreamError) &&
                            document->CountTopLevelObjects() + document->GetCameraList().GetCount() > 0;
    if (status != FileStatus::Ok && !partlyRead) {
        ReportReadError(m_session.GetContext().user, status, stream);
        return OpenResult::Failed;
    }

    // What is not whole stays untitled, so that saving cannot put it in the place of the file.
    const std::vector<PluginTexts> missing = FindMissingGuests(sections, m_guests);
    bool whole = status == FileStatus::Ok && report.skippedObjects == 0 && missing.empty();
    if (whole && keepName)
        document->SetScenePath(path);
    DestroyLostReferences(*document, report);
    // Taken once the lost references are gone, and as a handle, since listeners to the calls below
    // may delete the object before it is selected.
    const ObjectHandle active(report.activeObject);
    m_session.ReplaceDocument(std::move(document), report.extras);
    if (!FinishReading(stream, report.renamed, sections)) {
        // The path was set before the guests read, so it has to be taken back when they fail.
        whole = false;
        m_session.GetDocument().SetScenePath({});
    }
    emit sceneOpened(path);
    m_session.MarkUnmodified();
    m_session.SelectObject(m_session.FindInScene(active));

    if (status != FileStatus::Ok)
        ReportReadError(m_session.GetContext().user, status, stream);
    ReportLeftOut(m_session.GetContext().user, m_guests, missing, report);
    return whole ? OpenResult::Opened : OpenResult::Damaged;
}

// Unlike `OpenScene`, this takes no partly read file: on a status other than `Ok`, or when the
// user will not go on without the lost references, it returns before anything joins the open
// document.
std::optional<SceneFiles::Merged> SceneFiles::Merge(Stream& stream)
{
    m_session.EndLiveChange();
    CZeltoDoc loaded(m_session.GetContext());
    loaded.CountFacesWith(m_session.GetDocument());
    LoadReport report;
    PluginSections sections;
    if (const FileStatus status = LoadWithSections(stream, loaded, report, sections); status != FileStatus::Ok) {
        ReportReadError(m_session.GetContext().user, status, stream);
        return std::nullopt;
    }
    ReportLeftOut(m_session.GetContext().user, m_guests, FindMissingGuests(sections, m_guests), report);

    std::vector<std::string> lost;
    for (const ObjectRef* reference : report.lostReferences)
        lost.push_back(reference->GetName());
    if (!lost.empty() && !m_prompts.ConfirmPasteWithout(lost))
        return std::nullopt;
    DestroyLostReferences(loaded, report);
    // An object file left empty, say because its one object was a lost reference, ends here as a
    // success without objects: `MergeScene` returns true and `PasteObject` null.
    if (report.isObjectFile && loaded.CountTopLevelObjects() + loaded.GetCameraList().GetCount() == 0)
        return Merged{};

    MaterialMergeRules rules;
    rules.useExisting = m_session.GetState().UseTexRefIfSame;
    const bool pasting = stream.GetFileName().empty();
    // The question is left out only when pasting with `DontAskTexOnPaste` set; merging from a file
    // asks in spite of it.
    if (!pasting || !m_session.GetState().DontAskTexOnPaste)
        rules.askUseExisting = m_prompts.MakeMaterialQuestion();
    std::vector<RenamedObject> renamed;
    const std::vector<Object*> joined = m_session.GetDocument().Merge(loaded, rules, &renamed);
    Merged merged{.objects = std::vector<ObjectHandle>(joined.begin(), joined.end()),
                  .active = ObjectHandle(report.activeObject)};

    const EditSession::Batch batch(m_session);
    m_session.NoteMerged(joined);
    FinishReading(stream, renamed, sections);
    return merged;
}

bool SceneFiles::MergeScene(const std::string& path)
{
    Stream stream;
    stream.SetFileName(path);
    emit mergeBegins(false);
    const std::optional<Merged> merged = Merge(stream);
    emit mergeEnded(false);
    if (Object* active = merged ? m_session.FindInScene(merged->active) : nullptr)
        m_session.SelectObject(active);
    return merged.has_value();
}

// The merge comes first; then one `Restructure` moves the first object into the group, if it may
// join, and makes the undo record. Of three joined objects the first goes into the group, while
// the other two stay where the merge put them and are handed to the same record.
Object* SceneFiles::PasteObject(const QByteArray& bytes, Group* into)
{
    Stream stream;
    stream.OpenMemory(StreamMode::ReadBinary | StreamMode::Memory, {bytes.constData(), std::size_t(bytes.size())});
    const ObjectHandle group(into);
    emit mergeBegins(true);
    const Merged merged = Merge(stream).value_or(Merged{});
    emit mergeEnded(true);

    std::vector<Object*> joined;
    for (const ObjectHandle& handle : merged.objects) {
        if (Object* object = m_session.FindInScene(handle))
            joined.push_back(object);
    }
    if (joined.empty())
        return nullptr;

    Object& object = *joined.front();
    const ObjectHandle pasted(&object);
    // The group may have gone while the merge ran, so its handle is checked before `into` is used.
    const bool joinsGroup =
        m_session.FindInScene(group) && m_session.GetDocument().CanJoin(object, *into) == JoinAnswer::Yes;
    m_session.Restructure([&](UndoContext& scene) {
        if (joinsGroup)
            scene.MoveObject(object, {into, into->GetChildCount()});
        return std::make_unique<UndoPaste>(object, std::vector(joined.begin() + 1, joined.end()));
    });
    if (!joinsGroup)
        m_session.SelectObject(&object);
    return m_session.FindInScene(pasted);
}

bool SceneFiles::SaveSceneCopy(const std::string& path)
{
    SceneExtras extras = MakeGuestExtras(m_guests, nullptr);
    // A selected item that is no `Object` cannot be stored as the active one, so its parent is
    // stored instead.
    if (const BaseObject* selected = m_session.GetSelectedObject())
        extras.activeObject = selected->AsObject() ? selected->AsObject() : selected->GetParent()->AsObject();
    emit sceneSaving(extras);
    Stream stream;
    stream.SetFileName(path);
    return CheckWritten(m_session.GetContext().user, zelto::SaveScene(stream, m_session.GetDocument(), extras), stream);
}

bool SceneFiles::SaveScene(const std::string& path)
{
    // The live change has to end before writing, so that the file and the unmodified mark speak of
    // the same state.
    m_session.EndLiveChange();
    if (!SaveSceneCopy(path))
        return false;
    m_session.GetDocument().SetScenePath(path);
    m_session.MarkUnmodified();
    return true;
}

bool SceneFiles::SaveObject(const Object& object, const std::string& path)
{
    Stream stream;
    stream.SetFileName(path);
    return CheckWritten(m_session.GetContext().user,
                        zelto::SaveObject(stream, object, MakeGuestExtras(m_guests, &object)), stream);
}

// The free bytes are written as zeros ahead of the object: with a `room` of 16, the object file
// starts at offset 16 of the result.
QByteArray SceneFiles::CopyObject(const Object& object, int room)
{
    Stream stream;
    stream.OpenMemory(StreamMode::WriteBinary);
    stream.Write(QByteArray(room, 0).constData(), room);
    const FileStatus status = zelto::SaveObject(stream, object, MakeGuestExtras(m_guests, &object));
    if (status != FileStatus::Ok) {
        m_session.GetContext().user.Tell(FileStatusText(status, &stream), MessageIcon::Error);
        return {};
    }
    return stream.TakeBuffer();
}

} // namespace zelto
