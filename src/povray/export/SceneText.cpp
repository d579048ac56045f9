#include "povray/export/SceneText.h"

#include "model/CZeltoDoc.h"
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
              run.GetMaterialNames().size(), run.document.CountScenePrimitives());
    out.Plain("{}", kGeneratedBy);
    out.Plain("//  Date : {1:02}/{2:02}/{0}    ({2:02}.{1:02}.{0})\n//\n\n", date.year(), date.month(), date.day());
}

void WriteLights(ExportRun& run)
{
    if (run.document.CountSceneLights() > 0)
        run.out.Plain("//\n// *******  L I G H T S *******\n//\n\n");
    LightWriter lights(run);
    for (const auto& object : run.document.GetObjectList()) {
        if (object->IsExported() || object->AsGroup() || object->GetRefCount() > 0)
            lights.WritePovLight(*object);
    }
    run.out.Plain("\n");
}

/// The user's own text may declare such a material. Where it does not, POV-Ray would refuse the whole scene.
void WriteStandInMaterials(ExportRun& run)
{
    for (const std::string& name : run.GetUnknownMaterials()) {
        run.out.Plain("#ifndef ({0})\n"
                      "  #warning \"Material {0} is not present in the Material Editor.\"\n"
                      "  #declare {0} = material {{ texture {{ }} }}\n"
                      "#end\n\n",
                      run.IdentifierOfMaterial(name));
    }
}

void WriteObjects(ExportRun& run)
{
    ObjectWriter objects(run);
    run.out.Plain("//\n// ********  REFERENCED OBJECTS  *******\n//\n\n");
    for (const auto& object : run.document.GetObjectList()) {
        objects.WritePovDeclare(*object);
        if (object->GetRefCountAll() > 0)
            run.out.Plain("\n\n");
    }
    run.out.Plain("\n\n");

    run.out.Plain("//\n// ********  OBJECTS  *******\n//\n\n");
    for (const auto& object : run.document.GetObjectList()) {
        if (!object->IsExported())
            continue;
        objects.WritePov(*object);
        run.out.Plain("\n\n");
    }
}

} // namespace

void WriteSceneText(ExportRun& run, std::string_view includeName, std::string_view userHeader, const QDate& date)
{
    WriteHeader(run, date);
    run.out.Plain("{}", userHeader);
    WritePovGlobals(run);
    WriteCameras(run.out, run.document.GetCameraList(), userHeader);
    WriteLights(run);
    run.out.Plain("{}#include {}\n\n\n", kMaterialsBanner, PovFileName(includeName));
    WriteStandInMaterials(run);
    DeclareMeshTextures(run);
    WriteObjects(run);
}

} // namespace zelto
