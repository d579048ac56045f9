#pragma once

#include "plugins/objects/LoosePolygons.h"
#include "plugins/objects/MeshDraft.h"
#include "plugins/zelto_plugin.h"

#include <QObject>

#include <functional>
#include <unordered_map>

namespace zelto {

class EditSession;
class Object;
class PluginHandles;

/// The meshes that plugins are working on. A mesh goes by the handle of its object: it is the wire that the object's
/// plugin is building, else what was written and is not yet the object's, else the object's own.
class MeshDrafts : public QObject {
public:
    /// A draft with the number that the handles of its faces hold.
    struct Numbered {
        MeshDraft mesh;
        uint32_t number;

        ZeltoFace HandleOfFace(int index) const;
    };

    /// While it lives, the wire of that object is being built.
    class Building {
    public:
        Building(MeshDrafts& drafts, ZeltoObject object);
        Building(const Building&) = delete;
        ~Building();

        const ZeltoObject object;
        Numbered& draft;
        LoosePolygons polygons;

    private:
        friend class MeshDrafts;

        MeshDrafts& m_drafts;
        Building* m_outer;
    };

    MeshDrafts(EditSession& session, PluginHandles& handles);

    /// Null unless that object's wire is being built.
    Building* FindBuilding(ZeltoObject object) const;
    /// That object, which need not be in the scene yet; else null.
    Object* FindObjectInBuilding(ZeltoObject object) const;
    /// Runs the work on the mesh, and answers its result code, or that for a bad handle.
    int WithMesh(ZeltoMesh mesh, const std::function<int(Numbered&)>& work);
    /// The same for a change of one face.
    int ChangeFace(ZeltoFace face, const std::function<void(WireFace&)>& change);

    /// Gives the object what was written for it, if anything. That leaves no undo record.
    void Commit(Object& object);

private:
    void Clear();
    Numbered& Add(MeshDraft mesh);
    Numbered& GetReadDraft(const Object& object);

    EditSession& m_session;
    PluginHandles& m_handles;
    std::unordered_map<uint32_t, Numbered> m_drafts;
    uint32_t m_lastNumber = 0;
    Building* m_building = nullptr; // the innermost
    std::unordered_map<ZeltoMesh, Numbered*> m_written;
    Numbered* m_read = nullptr; // of the wire that was read last, so that its faces are sorted only once
};

} // namespace zelto
