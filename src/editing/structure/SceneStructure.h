#pragma once

#include <QCoreApplication>

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace zelto {

class BaseObject;
class CSG;
class EditSession;
class Group;
class Layer;
class Mesh;
class Object;
enum class CsgOperation;
enum class MessageIcon;
struct DuplicateOptions;

/// Who uses a material.
struct MaterialUse {
    int objects = 0;
    bool atmosphere = false;
};

/// The edits of how the open scene is put together. It keeps no state, so make one where it is needed. What is
/// refused is told to the user and changes nothing.
class SceneStructure {
    Q_DECLARE_TR_FUNCTIONS(SceneStructure)

public:
    explicit SceneStructure(EditSession& session) : m_session(session) {}

    // Groups

    /// Moves the object to the end of the group, undoably. With `keepWorld` it stays where it is in the world, and so
    /// do its references; else it keeps its own values. False when it may not join.
    bool AddObjectToGroup(Object& object, Group& group, bool keepWorld = true) const;
    /// Moves a member of any depth to the head of the top level, undoably. False when it is in no group.
    bool RemoveObjectFromGroup(Object& object, bool keepWorld = true) const;
    /// Not undoable, and neither is `CycleOrder`.
    void SetOperation(CSG& csg, CsgOperation operation) const;
    /// The first member becomes the last.
    void CycleOrder(Group& group) const;

    /// Makes the copies as one step of Undo, and gives the first; selecting it is the caller's. Of a camera there is
    /// always one. Null for a bound, and when it was refused.
    Object* Duplicate(Object& original, const DuplicateOptions& options) const;

    // Lights and evaluating; not undoable

    /// Makes every light brighter by that much, or dimmer.
    void AdjustAllLights(double percentage) const;
    /// Those in `root`, or for null in the scene, with a progress window. With `onlyCuts` unions and merges are only
    /// looked into. Neither this nor the next two modify the scene.
    void EvaluateCsgs(Object* root, bool onlyCuts) const;
    /// Evaluates the object, or drops its mesh. `asWhole`: also a union or merge, and also the meshes of those inside.
    void ToggleEvaluation(CSG& csg, bool asWhole) const;
    void UnevaluateAllCsgs() const;

    // Layers; not undoable

    /// Layers of the table that the list lacks go, and those with `Layer::kNoId` are appended.
    void SetLayers(const std::vector<Layer>& layers) const;
    /// Shows or hides the layer at that place of the table, if there is one; without a place each of them.
    void ToggleLayer(std::optional<int> place) const;
    /// The object belongs to just these layers afterwards.
    void SetLayersOf(BaseObject& object, const std::vector<int>& ids) const;

    // Materials, as far as the objects go

    MaterialUse CountMaterialUsers(const std::string& material) const;
    /// In all objects, also those that wait in the undo stack, and in the atmosphere.
    void RenameMaterial(const std::string& oldName, const std::string& newName) const;
    void DeleteUnusedMaterials() const;
    /// As its own material, or to its list of materials; an empty name takes the own one away. Undoable.
    void AssignMaterial(Object& object, const std::string& material) const;
    /// Takes the material at that place out of the mesh's list, undoably. Its faces show the first one.
    void RemoveMaterial(Mesh& mesh, int place) const;
    /// To another place in that list, undoably. The faces keep their places, so they show another.
    void MoveMaterial(Mesh& mesh, int from, int to) const;

private:
    void Tell(const QString& text, MessageIcon icon) const;
    void AdviseOnJoining(const Object& object, const Group& group) const;
    bool CanDuplicate(const Object& original, const DuplicateOptions& options) const;
    void ChangeMaterials(Mesh& mesh, const char* undoText, const std::function<void()>& change) const;

    EditSession& m_session;
};

} // namespace zelto
