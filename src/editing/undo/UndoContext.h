#pragma once

#include "controls/form/Change.h"

#include <limits>
#include <memory>
#include <string>

namespace zelto {

class BaseObject;
class Object;
class TextureLink;

/// Where an object stands in the scene.
struct ObjectPlace {
    static constexpr int kLast = std::numeric_limits<int>::max();

    Object* parent = nullptr; ///< Its group, or the owner of a bound; null for the top level and for cameras.
    int index = 0;            ///< Among the members of the group or in the top level, from 0.
};

/// The steps of which undo records are made. None of them leaves a record.
class UndoContext {
public:
    virtual void SelectObject(BaseObject* object) = 0;
    /// Takes the object out of the scene, the selection and the table of names.
    virtual std::unique_ptr<Object> TakeOut(Object& object) = 0;
    /// Puts it into the scene under a free name.
    virtual Object& PutIn(std::unique_ptr<Object> object, const ObjectPlace& place) = 0;
    /// To another place in the scene. Names, reference counts and the selection stay as they are.
    virtual void MoveObject(Object& object, const ObjectPlace& place) = 0;
    /// An empty name takes the material away. An object that has none gets a copy of `former`, a link that it had, and
    /// with it the placing; a new link when that is null.
    virtual void AssignMaterial(Object& object, const std::string& material, const TextureLink* former) = 0;
    /// The object was changed: rebuilds what depends on that and tells everybody.
    virtual void NoteChange(BaseObject* object, Changes changes) = 0;

protected:
    ~UndoContext() = default;
};

} // namespace zelto
