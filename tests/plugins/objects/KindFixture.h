#pragma once

#include "plugins/PluginFixture.h"
#include "plugins/ScriptedKind.h"

namespace zelto::test {

/// A host with one plugin, which has a scene interface and a kind of object.
struct KindFixture : PluginFixture {
    KindFixture()
    {
        kind.AddTo(AddPlugin("things"));
        scene = &LoadScenePlugin();
    }

    Object* TryCreate() { return session.CreateNewObject(ObjectType::PluginObject, {.plugin = ScriptedKind::Id()}); }
    Object& CreateThing() { return *TryCreate(); }

    /// Objects of the kind answer these two counts.
    void AnswerCounts(int vertices, int edges)
    {
        kind.table->PluginObjectWireSize =
            Entry([=](ZeltoHandle, int* first, int* second) { return *first = vertices, *second = edges, 0; });
    }
    /// The wire of a new object that is built through the table of the mesh or the quad protocol.
    const MeshData& Build(int protocol, std::function<void(ZeltoObject, ZeltoMeshBuilderTable&)> build)
    {
        AnswerCounts(protocol, protocol);
        kind.table->PluginObjectBuildMesh = Entry([build](ZeltoHandle, ZeltoObject object, auto* builder) {
            build(object, *builder);
            return 0;
        });
        return CreateThing().GetCurrentWire().GetMesh();
    }

    ScriptedKind kind;
    ZeltoSceneTable* scene;
};

} // namespace zelto::test
