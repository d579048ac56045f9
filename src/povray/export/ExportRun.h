#pragma once

#include "povray/export/ExportFiles.h"
#include "povray/export/ExportListener.h"
#include "povray/export/ExportedMaterials.h"
#include "povray/export/NumberRange.h"
#include "povray/export/PovIdentifiers.h"
#include "povray/export/PovText.h"

#include <memory>
#include <unordered_map>
#include <unordered_set>

namespace zelto {

class CZeltoDoc;
class Mesh;
struct MeshData;
class ObjectRef;
class WireMesh;

/// A patch has no inside that a difference could take away, and POV-Ray would leave nothing of the whole. So what is
/// taken away is written, named and declared as what it is without its patches.
enum class ObjectForm { Whole, WithoutPatches };

/// What the writers of one export share: the text of the scene file, and the objects that are declared so far.
class ExportRun {
public:
    /// The materials that `oldInclude` protects keep the identifiers which it declares for them.
    explicit ExportRun(const CZeltoDoc& document, std::string sceneFileName = "untitled.pov",
                       std::string_view oldInclude = {});

    const CZeltoDoc& document;
    PovText out;
    ExportListener* listener = nullptr;
    PovIdentifiers identifiers;
    ExportFiles files;
    NumberCheck numbers;
    ExportedMaterials materials;

    /// A phase of the scene file. False leaves the subject out.
    bool Announce(ExportPhase phase, ExportSubject subject = {})
    {
        return zelto::Announce(listener, phase, out, subject);
    }
    /// One more primitive or light is written.
    void ProgressStep();
    /// Runs `write`, and checks the numbers that it adds to `out`.
    void WriteChecked(const Object& owner, const std::function<void()>& write);

    /// What the object is declared as.
    const std::string& IdentifierOf(const Object& object, ObjectForm form = ObjectForm::Whole);
    /// What the triangles in the object's include file are declared as.
    const std::string& RawIdentifierOf(const Object& object);
    /// What it is called in a comment.
    static std::string LabelOf(const Object& object);
    /// Those in the scene. `GetRefCount` also counts the ones in a deleted group that waits in the undo stack.
    const std::vector<const ObjectRef*>& GetReferencesTo(const Object& object) const;
    bool IsReferredTo(const Object& object) const { return !GetReferencesTo(object).empty(); }
    /// It lies in a group or is referenced: where it declares itself, it must.
    bool MustDeclare(const Object& object) const;
    bool IsDeclared(const Object& object, ObjectForm form = ObjectForm::Whole) const;
    void SetDeclared(const Object& object, ObjectForm form = ObjectForm::Whole);

    /// It takes part, itself or through references, in a set operation that asks what lies inside its members.
    bool NeedsInside(const Object& object) const { return m_operands.contains(&object); }
    /// The mesh at its render level, subdivided once.
    const MeshData& RenderMeshOf(const Mesh& mesh);

private:
    void NoteOperands(const Object& object);

    std::unordered_map<const Object*, std::vector<const ObjectRef*>> m_references; ///< By their target.
    std::unordered_set<const Object*> m_operands;
    std::unordered_set<const Object*> m_declared[2]; ///< By form.
    std::unordered_map<const Mesh*, std::shared_ptr<const WireMesh>> m_renderMeshes;
};

} // namespace zelto
