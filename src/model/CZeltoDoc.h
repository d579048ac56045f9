#pragma once

#include "foundation/SceneMaterials.h"
#include "model/CameraList.h"
#include "model/Layer.h"
#include "model/NameTable.h"
#include "model/Object.h"
#include "model/SceneContext.h"
#include "model/SceneSettings.h"
#include "model/wires/FaceBudget.h"
#include "model/wires/TerrainPicture.h"
#include "model/wires/WireLibrary.h"

#include <unordered_map>
#include <unordered_set>

namespace zelto {

class FontLibrary;
class SpotLight;

/// The part of the camera's picture to render, in thousandths from its left and bottom edge.
struct RenderRegion {
    static constexpr int kFull = 1000;

    int left = 0;
    int right = kFull;
    int bottom = 0;
    int top = kFull;

    bool operator==(const RenderRegion&) const = default;
};

/// An object that had to take another name than the one it came with.
struct RenamedObject {
    Object* object;
    std::string oldName;
};

/// Whether an object may become a member of a group, or the first reason why not.
enum class JoinAnswer {
    Yes,
    Ancestor,       ///< The group lies in the object.
    NoSolid,        ///< A CSG object takes only solids and point lights.
    PluginNotInCsg, ///< Its plugin says so.
    NoMember,       ///< A camera or a bound.
    PluginNotInGroup,
    Itself,
    Circle,        ///< A reference would come to show itself.
    TooDeep,       ///< For the scene file.
    TooManyCopies, ///< Shown through references, for the scene file.
};

/// One whole scene: objects, cameras, layers, materials and settings. It announces nothing and keeps no history.
///
/// Every object made for a document must be destroyed before it, also those that are kept outside the scene.
class CZeltoDoc {
public:
    static constexpr int kMaxLayers = 64;
    static constexpr int kShowAllLevel = 999;

    explicit CZeltoDoc(SceneContext context);
    CZeltoDoc(const CZeltoDoc&) = delete;
    CZeltoDoc& operator=(const CZeltoDoc&) = delete;
    ~CZeltoDoc();

    /// Takes over what a new scene keeps of the one that was closed for it: visibility level and most settings.
    void StartNew(const CZeltoDoc& closed);

    const SceneContext& GetContext() const { return m_context; }
    void SetPluginObjectMaker(PluginObjectMaker maker) { m_context.makePluginObject = std::move(maker); }
    /// Null when the context makes none.
    SceneMaterials* GetMaterials() const { return m_materials.get(); }
    WireLibrary& GetWireLibrary() { return m_wireLibrary; }
    FaceBudget& GetFaceBudget() { return m_faceBudget; }
    /// Of the subdivided surfaces that the panes show.
    FaceCount& GetSurfaceFaces() { return m_surfaceFaces; }
    TerrainPictures& GetTerrainPictures() { return m_terrainPictures; }
    /// For a scene that will be merged into the other: their faces and terrains share its limits.
    void CountFacesWith(const CZeltoDoc& other);
    FontLibrary& GetFontLibrary();

    /// Empty while the scene is untitled.
    const std::string& GetScenePath() const { return m_scenePath; }
    void SetScenePath(std::string path) { m_scenePath = std::move(path); }
    /// Changed materials count too, and clearing the mark clears theirs.
    bool IsModified() const;
    void SetModified(bool modified = true);

    const SceneSettings& GetSettings() const { return m_settings; }
    void SetSettings(SceneSettings settings) { m_settings = std::move(settings); }
    const RenderRegion& GetRenderRegion() const { return m_renderRegion; }
    void SetRenderRegion(const RenderRegion& region) { m_renderRegion = region; }
    /// Objects above this level are not drawn.
    int GetVisibilityLevel() const { return m_visibilityLevel; }
    void SetVisibilityLevel(int level);
    /// By its layers and the visibility level; what is within an object that is not drawn is not drawn either.
    bool IsDrawn(const BaseObject& object) const;

    // ---- Objects

    /// The top level, without the cameras.
    const ObjectList& GetObjectList() const { return m_objects; }
    CameraList& GetCameraList() { return m_cameras; }
    const CameraList& GetCameraList() const { return m_cameras; }

    /// A new object with its wire, without a name and not in the scene. Null for a kind that cannot stand in one.
    std::unique_ptr<Object> MakeObject(ObjectType type);
    /// See `PluginObjectMaker`.
    std::unique_ptr<Object> MakePluginObject(const PluginId& kind, bool toBeLoaded = false);
    /// Takes the object over and gives it back as a pointer; a camera goes into the camera list. Its name, matrices and
    /// color are the caller's.
    Object* AddTail(std::unique_ptr<Object> object);
    /// At an index from 0 in the group, or for null in the top level or the camera list.
    Object* InsertObject(std::unique_ptr<Object> object, Group* parent, int index);
    /// The index from 0 in its group, the top level or the camera list; -1 when it is in none of them.
    int IndexOf(const Object& object) const;
    /// Takes it out of wherever it is: top level, group, bound or camera list. Null when it is nowhere.
    std::unique_ptr<Object> RemoveObject(Object& object);
    JoinAnswer CanJoin(const Object& object, const Group& group) const;
    /// A new, named camera in the camera list that the light drives.
    Camera& CreateSpotCamera(SpotLight& light);

    /// The id that the next new object tries.
    int32_t GetNextId() const { return m_nextId; }
    /// The living object with that id, in the scene or kept outside it; else null.
    Object* FindObject(int32_t id) const;
    /// Among the top-level objects and all inside them; neither cameras nor bounds.
    Object* FindObjectByName(std::string_view name) const;
    /// It, or what it lies in or is attached to, is in the top level or the camera list.
    bool IsInScene(const BaseObject& object) const;
    /// Hands the visitor to each top-level object in order. It may delete the one it is given.
    void AcceptObjects(Visitor& visitor);
    /// Calls the function for every living object, also for those that are kept outside the scene, in no order.
    void ForEachLivingObject(const std::function<void(Object&)>& function);
    /// For whoever gives a CSG object its mesh.
    void NoteEvaluated(const Object& csg) { m_evaluated.insert(csg.GetId()); }
    /// The CSG objects that have a mesh, also those that are kept outside the scene.
    std::vector<Group*> FindEvaluated();

    /// Of what the panes draw; false when nothing of that has extents.
    bool GetSceneExtents(Vector3& min, Vector3& max, bool withCameras) const;
    int CountScenePrimitives() const;
    int CountSceneLights() const;
    int CountTopLevelObjects() const { return static_cast<int>(m_objects.size()); }
    Object* FindMissingMaterial() const;
    void CollectResources(ResourceTable& resources) const;
    /// Keeps the materials of objects and of the global media.
    bool DeleteUnusedMaterials();

    /// All objects' matrices, then the cameras, which may follow them.
    void UpdateAllMatrices();
    void ReinitAllWires();
    /// The display colors of all objects and cameras.
    void ResolveAllColors();

    /// Moves the objects, cameras, layers and materials of a document that was just read into this one, with new ids
    /// and free names. Gives the top-level objects and then the cameras that joined.
    std::vector<Object*> Merge(CZeltoDoc& loaded, const MaterialMergeRules& rules,
                               std::vector<RenamedObject>* renamed = nullptr);

    // ---- Names

    bool IsNameFree(std::string_view name) const { return !m_names.Find(name); }
    /// "Cube001", or whichever number is the first free one.
    std::string MakeDefaultName(ObjectType type) const;
    /// The base when it is free and `always` is off; else the base with its trailing number counted up until it is.
    std::string MakeUniqueName(std::string_view base, bool always = false) const;
    /// Sets such a name and enters it.
    void GiveUniqueName(Object& object, std::string_view base, bool always = false);
    /// The old name out, the new one, which should be free, in.
    void RenameObject(Object& object, std::string_view name);
    void RegisterName(Object& object);
    void UnregisterName(Object& object);
    /// Enters the object, all inside it and their bounds, replacing empty and taken names. For whatever (re)joins.
    std::vector<RenamedObject> RegisterAllNames(Object& object);
    /// For whoever takes an object out and keeps it. A destroyed object takes out its own name.
    void UnregisterAllNames(Object& object);

    // ---- Layers

    const std::vector<Layer>& GetLayers() const { return m_layers; }
    /// Null when there is none; good until a layer is added or removed.
    Layer* GetLayer(int id);
    const Layer* GetLayer(int id) const;
    /// Appends the layer under the smallest free id. Null when there is no room.
    Layer* AddLayer(Layer layer);
    /// Every object forgets it first.
    void RemoveLayer(int id);

    // ---- Called by no program so far.

    /// As `AddTail`, but in front of all others.
    Object* AddHead(std::unique_ptr<Object> object);
    /// Destroys all objects, cameras and layers.
    void DeleteAllObjects();

private:
    friend class Object;      // takes an id at birth and gives it back
    friend class SceneLinker; // restores the ids of a file
    friend class SceneReader; // and its layers

    void AssignId(Object& object);
    bool TryAssignId(Object& object, int32_t id);
    void Forget(const Object& object);
    void Adopt(Object& object, const std::unordered_map<int, int>& layerIds);
    std::vector<RenamedObject> RegisterAllNames(const std::vector<Object*>& objects);
    std::unordered_map<int, int> MergeLayers(const CZeltoDoc& loaded);

    SceneContext m_context;
    std::unique_ptr<SceneMaterials> m_materials;
    std::string m_scenePath;
    bool m_modified = false;
    SceneSettings m_settings;
    RenderRegion m_renderRegion;
    int m_visibilityLevel = 100;
    std::vector<Layer> m_layers;
    WireLibrary m_wireLibrary;
    FaceBudget m_faceBudget;
    FaceCount m_surfaceFaces;
    TerrainPictures m_terrainPictures;
    std::unique_ptr<FontLibrary> m_fontLibrary;
    NameTable m_names;
    std::unordered_map<int32_t, Object*> m_ids;
    std::unordered_set<int32_t> m_evaluated; // ids; some may have lost their mesh since
    int32_t m_nextId = 1;
    std::unordered_set<const BaseObject*> m_topLevel; // what m_objects holds
    ObjectList m_objects;                             // after the tables, which dying objects still use
    CameraList m_cameras;
};

} // namespace zelto
