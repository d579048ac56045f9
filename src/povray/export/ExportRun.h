#pragma once

#include "povray/export/ExportListener.h"
#include "povray/export/MaterialInclude.h"
#include "povray/export/PovIdentifiers.h"
#include "povray/export/PovText.h"

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <unordered_map>
#include <unordered_set>
#include <vector>

namespace zelto {

class CTextureDoc;
class CTreeItem;
class CZeltoDoc;
struct ExportContext;
class Mesh;
class UserObject;
class WireMesh;
struct MeshData;

/// The one takes a text piece by piece, the other gives it so.
using TextSink = std::function<void(std::string_view)>;
using TextSource = std::function<void(const TextSink&)>;

/// A file beside the scene file, with the triangles of one object.
struct MeshInclude {
    std::string name;
    /// Stands for the kind of object in the error log.
    std::string_view logTag;
    PovText text{};
    /// What follows `text`. It is made while the file is written, and so never stands whole in memory.
    TextSource writeRest{};
};

/// What the writers of one export share: the text of the scene file, the identifiers, and what is declared so far.
class ExportRun {
public:
    /// The materials that `oldInclude` protects keep the identifiers which it declares for them.
    explicit ExportRun(const CZeltoDoc& document, std::string sceneFileName = "untitled.pov",
                       std::string_view oldInclude = {});

    const CZeltoDoc& document;
    const std::string sceneFileName; ///< Without its folder.
    PovText out;
    ExportListener* listener = nullptr;
    /// While it is set, what holds a patch is written, named and declared as what it is without. A patch has no inside
    /// that a difference could take away, and POV-Ray would leave nothing of the whole.
    bool leavesOutPatches = false;

    /// A phase of the scene file. False leaves the subject out.
    bool Announce(ExportPhase phase, ExportSubject subject = {})
    {
        return zelto::Announce(listener, phase, out, subject);
    }

    /// What the object is declared as.
    const std::string& IdentifierOf(const Object& object);
    /// What it is called in a comment.
    static std::string LabelOf(const Object& object);
    bool IsDeclared(const Object& object) const { return m_declared[IsCutDown(object)].contains(&object); }
    void SetDeclared(const Object& object) { m_declared[IsCutDown(object)].insert(&object); }
    /// It takes part, itself or through references, in a set operation that asks what lies inside its members.
    bool NeedsInside(const Object& object) const { return m_operands.contains(&object); }
    /// It lies in a group or is referenced: where it declares itself, it must.
    static bool MustDeclare(const Object& object);

    /// What the triangles in the object's include file are declared as.
    const std::string& RawIdentifierOf(const Object& object)
    {
        return m_identifiers.OfPart(IdentifierOf(object), "_Raw");
    }
    /// Opens the next numbered include file, which is written with the scene file. The reference stays good.
    MeshInclude& AddMeshInclude(std::string_view logTag);
    const std::deque<MeshInclude>& GetMeshIncludes() const { return m_meshIncludes; }
    /// The mesh at its render level, subdivided once.
    const MeshData& RenderMeshOf(const Mesh& mesh);

    /// All of the document's, in the editor's order.
    const std::vector<std::string>& GetMaterialNames() const { return m_materialNames; }
    const CTreeItem* GetMaterialItem(const std::string& name) const { return m_materialItems.at(name); }
    /// Those that objects name and the document lacks.
    const std::set<std::string>& GetUnknownMaterials() const { return m_unknownMaterials; }
    const std::string& IdentifierOfMaterial(const std::string& name) { return m_identifiers.OfMaterial(name); }
    /// Of a named node inside a material, which never takes that of a material.
    const std::string& IdentifierOfNode(const std::string& name) { return m_identifiers.OfNode(name); }
    /// Such a material declares a texture.
    bool IsMesh2Material(const std::string& name) const;
    /// The declarations of a material, or of a named media; empty when there is none of that name.
    std::string MaterialText(const std::string& name);
    std::string MediaText(const std::string& name);
    /// What may stand for the material inside "texture { }"; an ordinary one needs `TextureText` ahead of it.
    const std::string& IdentifierOfTexture(const std::string& name);
    /// Declares an ordinary material once more, as a texture: from the user's text, where that is protected.
    std::string TextureText(const std::string& name);

    /// The path of a file, looked up once: the user may have to be asked.
    const std::string& ResolveFile(int kind, const std::string& name);
    /// True when this export has not included the file before.
    bool NoteInclude(const std::string& path) { return m_exportedIncludes.insert(path).second; }
    /// One more primitive or light is written.
    void ProgressStep();

    /// Runs `write`, and notes the owner when POV-Ray cannot read a number that it adds to `out`.
    void WriteChecked(const Object& owner, const std::function<void()>& write);
    /// The same for any text; false for such a number.
    bool CheckNumbers(const Object& owner, std::string_view text);
    /// The owner in the user's words: "The object 'Cube001'". The first one counts.
    void NoteOutOfRange(const std::string& owner);
    /// Empty while all numbers are in range. Otherwise the text is not fit to be written.
    const std::string& GetOutOfRange() const { return m_outOfRange; }

private:
    /// A patch that it shows is being left out.
    bool IsCutDown(const Object& object) const;
    void NoteMaterial(const std::string& name);
    void NoteNamesInInclude(const UserObject& object);
    void NoteOperands(const Object& object);
    std::string MakeMeshIncludeName() const;
    ExportContext MakeExportContext();
    std::string WriteMaterial(const CTreeItem& item);

    const CTextureDoc* m_materials;
    std::vector<std::string> m_materialNames;
    std::map<std::string, ProtectedMaterial> m_protectedMaterials;
    std::set<std::string> m_unknownMaterials;
    std::unordered_map<std::string, const CTreeItem*> m_materialItems;
    std::map<std::pair<int, std::string>, std::string> m_paths;
    PovIdentifiers m_identifiers;
    std::unordered_set<const Object*> m_operands;
    std::unordered_set<const Object*> m_declared[2]; ///< As they are, and cut down.
    std::deque<MeshInclude> m_meshIncludes;
    std::set<std::string> m_exportedIncludes;
    std::string m_outOfRange;
    std::unordered_map<const Mesh*, std::shared_ptr<const WireMesh>> m_renderMeshes;
};

} // namespace zelto
