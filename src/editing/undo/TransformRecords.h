#pragma once

// The records of moving, rotating and scaling. Each but `UndoMoveAlone` is made before the change.

#include "editing/ObjectHandle.h"
#include "editing/Transformation.h"
#include "editing/undo/UndoRecord.h"

#include <memory>
#include <optional>
#include <vector>

namespace zelto {

class Camera;

/// An `UndoCameraTransform` for a camera, else an `UndoTransform`.
std::unique_ptr<UndoRecord> MakeTransformRecord(BaseObject& object);

/// The transformation of an object and of its local coordinate system.
class UndoTransform final : public UndoRecord {
public:
    explicit UndoTransform(BaseObject& object);

    UndoType GetType() const override { return UndoType::Transform; }
    std::string GetMenuText() const override;
    bool IsValid() const override { return m_object.Get(); }
    bool IsWorthKeeping() const override;
    void Undo(UndoContext& scene) override;

private:
    ObjectHandle m_object;
    Transformation m_own;
    std::optional<Transformation> m_coordinates;
};

/// Making the record moves the object, but not the cameras that follow it. Nor does undoing it.
class UndoMoveAlone final : public UndoRecord {
public:
    UndoMoveAlone(UndoContext& scene, Object& object, const Transformation& own);

    UndoType GetType() const override { return UndoType::Transform; }
    std::string GetMenuText() const override;
    bool IsValid() const override { return m_object.Get(); }
    void Undo(UndoContext& scene) override;

private:
    ObjectLink m_object;
    Transformation m_own;
};

/// Where a camera stands and what it sees.
class UndoCameraTransform final : public UndoRecord {
public:
    explicit UndoCameraTransform(Camera& camera);

    UndoType GetType() const override { return UndoType::Transform; }
    std::string GetMenuText() const override;
    bool IsValid() const override { return m_camera.Get(); }
    bool IsWorthKeeping() const override;
    void Undo(UndoContext& scene) override;

private:
    struct Point {
        Vector3 stored;
        Vector3 world;    ///< Serves when the point has come to follow something else.
        int followed = 0; ///< The object's id.
        bool operator==(const Point&) const = default;
    };
    struct View {
        Point eye;
        Point target;
        double angle;
        double roll;
        double aspectRatio;
        double wireframeSize;
        bool operator==(const View&) const = default;
    };

    Camera& GetCamera() const;
    View GetPresentView() const;

    ObjectLink m_camera;
    View m_view;
};

/// The transformations of an object and of all its ancestors.
class UndoIKTransforms final : public UndoRecord {
public:
    explicit UndoIKTransforms(BaseObject& object);

    UndoType GetType() const override { return UndoType::IKTransforms; }
    std::string GetMenuText() const override;
    bool IsValid() const override { return m_chain.front().object.Get(); }
    bool IsWorthKeeping() const override;
    void Undo(UndoContext& scene) override;

private:
    struct IKTransformEntry {
        ObjectHandle object;
        Transformation own;
    };

    std::vector<IKTransformEntry> m_chain;
};

} // namespace zelto
