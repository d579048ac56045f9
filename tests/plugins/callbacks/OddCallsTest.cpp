/*
 * Calls the host's plugin functions with null and with the address of zeroed memory: while plugins
 * load, at the first sight of each event number, in the middle of a live change and after
 * shutdown. CallWith derives the arguments from a function's type, CallAll applies it to the
 * tables, and the fixture runs one round for each of the two addresses. The return codes are
 * dropped, so the test rests on the process surviving, on enough different events having been seen
 * and on the number of objects left at the end.
 */
#include "plugins/PluginFixture.h"
#include "plugins/callbacks/Callbacks.h"
#include "plugins/callbacks/MeshCallbacks.h"
#include "povray/export/SceneExport.h"

#include <set>

namespace zelto::test {
namespace {

/// Calls one function of the host with that address for each pointer, and 0 for each number.
template <class... Arguments>
void CallWith(void* address, int (*function)(Arguments...))
{
    // The type_identity parameter carries a type without needing an object of it. For a function
    // that takes a pointer and an int, address p gives the call function(p, 0). The lambda goes
    // unused when the function has no parameters.
    [[maybe_unused]] const auto argument = [address]<class Argument>(std::type_identity<Argument>) {
        // The choice has to fall at compile time, because a static_cast from void* to a number
        // does not compile.
        if constexpr (std::is_pointer_v<Argument>)
            return static_cast<Argument>(address);
        else
            return Argument();
    };
    function(argument(std::type_identity<Arguments>())...);
}

/// All functions of the scene table, and those that its records and the other tables offer.
void CallAll(const ZeltoSceneTable& scene, void* address)
{
    const auto call = [address](auto... functions) { (CallWith(address, functions), ...); };
    call(scene.SelectSceneObject, scene.GetSelectedSceneObject, scene.FindSceneObject, scene.CreateSceneObject,
         scene.DeleteSceneObject, scene.DuplicateSceneObject, scene.SetObjectTransform, scene.GetObjectTransform,
         scene.SetObjectInfo, scene.GetObjectInfo, scene.AddToGroup, scene.RemoveFromGroup, scene.CreateIterator,
         scene.IteratorNext, scene.FreeIterator, scene.RenderScene, scene.ExportScene, scene.LoadFile,
         scene.RedrawViews, scene.RunIdle, scene.GetSystemValue, scene.SetSystemValue, scene.NotifyHost,
         scene.GetViewInfo, scene.SetViewInfo, scene.ClearPaneBackdrop, scene.CreatePaneBackdrop, scene.PutBackdropLine,
         scene.PutBackdropPixel, scene.InvalidatePane, scene.SetObjectConstraints, scene.GetObjectConstraints,
         scene.CommitMaterialNodes, scene.GetSceneSettings, scene.SetSceneSettings, scene.GetRenderSettings,
         scene.UpdateSceneObject, scene.PushUndoRecord, scene.GetPluginInfo, scene.GetPluginTable,
         scene.FindPluginTable, scene.PromptForFile, scene.ResolveFile, scene.GetMeshBuilder, scene.DecomposeMatrix,
         scene.ReserveScreenArea, scene.ActivateController, scene.MakeIdentifier, scene.ProgressControl,
         scene.PickMaterial);

    ZeltoMeshBuilderTable mesh{};
    mesh.version = ZELTO_MESH_BUILDER_VERSION;
    // The odd address goes into the fill as well as into each function called afterwards.
    FillMeshBuilderTable(mesh, address);
    call(mesh.MeshAllocate, mesh.MeshAllocFaces, mesh.MeshSetVertices, mesh.MeshSetNormals, mesh.MeshSetTexCoords,
         mesh.MeshSetEdges, mesh.MeshAddTriangle, mesh.MeshAddQuad, mesh.FaceSetSides, mesh.FaceSetCorners,
         mesh.FaceSetWord, mesh.FaceSetSides4, mesh.FaceSetCorners4, mesh.MeshAddVertex, mesh.MeshAddNormal,
         mesh.MeshAddEdge, mesh.MeshGetCounts, mesh.MeshGetVertex, mesh.MeshGetEdge, mesh.MeshGetTriangle,
         mesh.MeshGetQuad, mesh.MeshPutVertex, mesh.MeshPutEdge, mesh.MeshPutTriangle, mesh.MeshPutQuad,
         mesh.MeshGetAllCounts, mesh.MeshAddFace, mesh.MeshGetFace, mesh.MeshPutFace, mesh.MeshComputeNormals,
         mesh.MeshBuildEdges);

    ZeltoObjectTable object{};
    FillCallbacks(object);
    call(object.SetObjectInfo, object.GetObjectInfo, object.GetObjectTransform, object.SetObjectTransform,
         object.UpdateSceneObject);
    ZeltoControllerTable controller{};
    FillCallbacks(controller);
    call(controller.HitTestPoint, controller.HitTestRect);
}

struct OddCalls : PluginFixture {
    void CallWithAnything(const ZeltoSceneTable& table)
    {
        CallAll(table, nullptr);
        // Calls of an earlier round may have written into the buffer, so it is zeroed again. All
        // pointers of one call share this address, so inputs and outputs overlap.
        std::ranges::fill(foreign, 0);
        CallAll(table, foreign.data());
        ++rounds;
    }

    // 8192 words of 8 bytes make 64 KiB.
    std::vector<std::uint64_t> foreign = std::vector<std::uint64_t>(8192); // larger than any record
    int rounds = 0;
};

TEST_F(OddCalls, NullAndForeignPointersHurtAtNoMoment)
{
    // Set by the callback below while the plugins load, so it must not be followed before
    // LoadPlugins has run.
    ZeltoSceneTable* scene = nullptr;
    AddPlugin("early").AddScene("early", [&](ZeltoSceneTable& table) {
        CallWithAnything(table); // while plugins are loaded
        scene = &table;
    });
    host.LoadPlugins();
    std::set<int> events;
    const auto onEvent = [&](int event) {
        // The number is entered before the calls are made. An event that these calls raise again
        // is therefore not answered a second time, and the nesting ends after at most one round
        // for each number.
        if (events.insert(event).second)
            CallWithAnything(*scene);
        return 0;
    };
    // The five hooks share one set, so a phase with the same number as an event counts once.
    // DataSize has no number of its own and is entered as -1.
    scene->OnEvent = Entry([&](ZeltoObject, int event) { return onEvent(event); });
    scene->OnEventEx = Entry([&](ZeltoObject, int event, auto...) { return onEvent(event); });
    scene->WritePov = Entry([&](ZeltoFile, int phase, auto) { return onEvent(phase); });
    scene->WritePovObject = Entry([&](ZeltoFile, ZeltoObject, int phase, auto) { return onEvent(phase); });
    scene->DataSize = Entry([&](ZeltoObject) { return onEvent(-1); });

    host.FinishStartup();
    Object& cube = Create(ObjectType::Cube);
    session.SelectObject(&cube);
    // The live change stays open across the edit, the odd calls and Settle, so the calls arrive
    // while the change is unfinished.
    session.BeginLiveChange();
    session.Edit(&cube, Change::Transform, [&] { cube.SetTranslate(1, 0, 0); });
    CallWithAnything(*scene);
    Settle();
    session.EndLiveChange();
    // Pasting, saving, opening, exporting and deleting give the hooks further moments to be
    // called.
    session.GetFiles().PasteObject(session.GetFiles().CopyObject(cube));
    session.GetFiles().SaveScene(folder.File("a.mdl"));
    session.GetFiles().OpenScene(folder.File("a.mdl"));
    Settle();
    EXPECT_TRUE(ExportPovScene(Doc(), "a.mdl", false, &host.GetExportListener()));
    session.DeleteObject(*Doc().GetObjectList().front());
    host.ShutDown();
    CallWithAnything(*scene);

    // Without this bound the test would also pass if the hooks were hardly ever called.
    EXPECT_GE(events.size(), 25U);
    // The cube and its pasted copy make two, and deleting the front one leaves one. Another count
    // would mean that the odd calls had added or removed an object.
    EXPECT_EQ(Doc().CountTopLevelObjects(), 1);
}

} // namespace
} // namespace zelto::test
