#include "povray/export/objects/UserObjectWriter.h"

#include "foundation/text/Text.h"
#include "model/objects/UserObject.h"
#include "povray/export/ExportRun.h"

namespace zelto {

std::string FindObstacle(const UserObject& object)
{
    if (object.GetIncludeFile().empty())
        return fmt::format("Name of include file for '{}' not known!", ExportRun::LabelOf(object));
    const std::string& name = object.GetDefinitionName();
    if (name.empty() || name != MakePOVIdentifier(name))
        return fmt::format("Declared name of '{}' not known!", ExportRun::LabelOf(object));
    return {};
}

void OpenUserObject(ExportRun& run, const UserObject& object)
{
    for (const std::string& name : object.GetAllIncludes()) {
        if (const std::string& path = run.files.Resolve(FileKind::Include, name); run.files.NoteInclude(path))
            run.out.Plain("#include {}\n\n", PovFileName(path));
    }
    if (run.MustDeclare(object))
        run.out.Plain("#declare {} = ", run.IdentifierOf(object));
    run.out.Plain("object {{\n  {}\n", object.GetDefinitionName());
    run.out.Indent();
}

} // namespace zelto
