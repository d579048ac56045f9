#pragma once

#include "foundation/files/FileSelector.h"
#include "foundation/settings/GlobalState.h"
#include "model/AllObjects.h"
#include "model/CZeltoDoc.h"
#include "support/RecordingUser.h"
#include "support/TestFiles.h"

namespace zelto::test {

/// Adds a named object at the end of the top level, of the camera list, or of `parent`, ready to be shown.
/// Without a name it gets the default one. A spot light gets no camera.
template <class Kind>
Kind& AddTo(CZeltoDoc& doc, std::string_view name = {}, Group* parent = nullptr)
{
    auto made = std::make_unique<Kind>(doc);
    Kind& object = *made;
    doc.GiveUniqueName(object, name.empty() ? doc.MakeDefaultName(object.GetType()) : std::string(name));
    if (parent)
        parent->AddObject(std::move(made));
    else
        doc.AddTail(std::move(made));
    object.UpdateMatrix();
    object.ResolveColor();
    return object;
}

/// An empty document with all it needs around it: default settings, an empty home folder, no user.
///
///     TestScene scene;
///     Cube& cube = scene.Add<Cube>("Box");
///     cube.SetTranslate(1, 0, 0);
///     scene.Update();
struct TestScene {
    /// Without `makeMaterials` the document has none.
    explicit TestScene(std::function<std::unique_ptr<SceneMaterials>()> makeMaterials = {})
        : context{state, files, user, std::move(makeMaterials)}
    {
    }

    template <class Kind>
    Kind& Add(std::string_view name = {}, Group* parent = nullptr)
    {
        return AddTo<Kind>(doc, name, parent);
    }

    ObjectRef& AddReference(Object& target, std::string_view name = {}, Group* parent = nullptr)
    {
        ObjectRef& reference = Add<ObjectRef>(name, parent);
        reference.SetTarget(&target);
        return reference;
    }

    Camera& AddCamera(const Vector3& eye, const Vector3& target = {}, std::string_view name = {})
    {
        Camera& camera = Add<Camera>(name);
        camera.SetPosition(eye);
        camera.SetLookAt(target);
        camera.InitWire();
        return camera;
    }

    /// Brings wires, matrices and colors up to date after changes.
    void Update()
    {
        doc.ReinitAllWires();
        doc.UpdateAllMatrices();
        doc.ResolveAllColors();
    }

    TempFolder home;
    GlobalState state{home.Path()};
    RecordingUser user;
    FileSelector files{state, user};
    SceneContext context;
    CZeltoDoc doc{context};
};

} // namespace zelto::test
