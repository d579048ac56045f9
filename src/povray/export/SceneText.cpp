#include "povray/export/SceneText.h"

#include "extension/link/EngineContract.h"
#include "model/CZeltoDoc.h"
#include "model/walks/WalkTree.h"
#include "povray/export/Banners.h"
#include "povray/export/ExportRun.h"
#include "povray/export/SettingsWriter.h"
#include "povray/export/objects/CameraWriter.h"
#include "povray/export/objects/LightWriter.h"
#include "povray/export/objects/MeshWriter.h"
#include "povray/export/objects/ObjectWriter.h"

#include <QDate>

namespace zelto {

namespace {

void WriteHeader(ExportRun& run, const QDate& date)
{
    PovText& out = run.out;
    out.Plain("//  Persistence of Vision Raytracer V3.5\n//  World definition file.\n//\n");
    out.Plain("//  Contains {} lights, {} materials and {} primitives.\n//\n", run.document.CountSceneLights(),
              run.materials.GetNames().size(), run.document.CountScenePrimitives());
    out.Plain("{}", kGeneratedBy);
    out.Plain("//  Date : {1:02}/{2:02}/{0}    ({2:02}.{1:02}.{0})\n//\n\n", date.year(), date.month(), date.day());
}

void WriteLights(ExportRun& run)
{
    if (run.document.CountSceneLights() > 0)
        run.out.Plain("//\n{}\n//\n\n", engine::kLightsHeading);
    run.Announce(ExportPhase::BeforeLights);
    LightWriter lights(run);
    for (const auto& object : run.document.GetObjectList()) {
        if (object->IsExported() && object->AsLight()) {
            if (run.Announce(ExportPhase::BeforeLight, object.get()))
                lights.WritePovLight(*object);
            run.Announce(ExportPhase::AfterLight, object.get());
        } else if (object->AsGroup() || run.IsReferredTo(*object)) {
            lights.WritePovLight(*object);
        }
    }
    run.out.Plain("\n");
    run.Announce(ExportPhase::AfterLights);
}

/// The user's own text may declare such a material. Where it does not, POV-Ray would refuse the whole scene.
void WriteStandInMaterials(ExportRun& run)
{
    for (const std::string& name : run.materials.GetUnknownNames()) {
        run.out.Plain("#ifndef ({0})\n"
                      "  #warning \"Material {0} is not present in the Material Editor.\"\n"
                      "  #declare {0} = material {{ texture {{ }} }}\n"
                      "#end\n\n",
                      run.materials.IdentifierOf(name));
    }
}

/// To itself or to something inside it.
bool HasReferences(const ExportRun& run, const Object& object)
{
    bool found = false;
    WalkTree(object, [&](const Object& member) { found |= run.IsReferredTo(member); });
    return found;
}

void WriteObjects(ExportRun& run)
{
    ObjectWriter objects(run);
    run.out.Plain("//\n// ********  REFERENCED OBJECTS  *******\n//\n\n");
    run.Announce(ExportPhase::BeforeDeclarations);
    for (const auto& object : run.document.GetObjectList()) {
        objects.WritePovDeclare(*object);
        if (HasReferences(run, *object))
            run.out.Plain("\n\n");
    }
    run.out.Plain("\n\n");
    run.Announce(ExportPhase::AfterDeclarations);

    run.out.Plain("//\n// ********  OBJECTS  *******\n//\n\n");
    run.Announce(ExportPhase::BeforeObjects);
    for (const auto& object : run.document.GetObjectList()) {
        if (!object->IsExported())
            continue;
        if (run.Announce(ExportPhase::BeforeObject, object.get()))
            objects.WritePov(*object);
        run.Announce(ExportPhase::AfterObject, object.get());
        run.out.Plain("\n\n");
    }
    run.Announce(ExportPhase::AfterObjects);
}

} // namespace

void WriteSceneText(ExportRun& run, std::string_view includeName, std::string_view userHeader, const QDate& date,
                    const std::function<void()>& makeInclude)
{
    WriteHeader(run, date);
    run.Announce(ExportPhase::AfterHeader);
    run.out.Plain("{}", userHeader);
    WritePovGlobals(run);
    run.Announce(ExportPhase::AfterSettings);
    WriteCameras(run, userHeader);
    run.Announce(ExportPhase::AfterCameras);
    WriteLights(run);
    if (makeInclude)
        makeInclude();
    run.out.Plain("//\n{}\n//\n\n#include {}\n\n\n", engine::kMaterialsHeading, PovFileName(includeName));
    WriteStandInMaterials(run);
    DeclareMeshTextures(run);
    WriteObjects(run);
    run.Announce(ExportPhase::SceneEnd);
}

} // namespace zelto
