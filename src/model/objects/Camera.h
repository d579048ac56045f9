#pragma once

#include "model/Object.h"
#include "model/ObjectLink.h"

namespace zelto {

/// A stored view of a camera.
struct CameraView {
    int number = 0; ///< 0 to 9.
    double angle = 0.0;
    double aspectRatio = 0.0;
    double roll = 0.0;
    Vector3 position;
    Vector3 lookAt;
    std::string name;
};

/// The point that a translation of the camera moves.
enum class CameraEditMode { LookAt, Position };

/// A camera looks from its eye at a point; either may follow another object. Its matrices stay the identity and its
/// wire is in world coordinates. Every setter brings the view up to date; the wire follows with `InitWire`.
class Camera final : public Object {
public:
    static constexpr int kPresetCount = 10;
    static constexpr Vector3 kNewPosition{0.0, -10.0, 3.0};
    static constexpr double kMinAngle = 0.01;
    static constexpr double kMaxAngle = 179.0;
    /// Zooming out in a pane goes further.
    static constexpr double kMaxZoomedAngle = 179.99;
    static constexpr int kMaxSamples = 32767;
    static constexpr double kNewAspectRatio = 4.0 / 3.0;

    explicit Camera(CZeltoDoc& document);
    /// The copy is not active.
    Camera(const Camera& other);

    /// The stored values: world points, or offsets from the followed objects.
    const Vector3& GetPosition() const { return m_eye.stored; }
    void SetPosition(const Vector3& position);
    const Vector3& GetLookAt() const { return m_aim.stored; }
    void SetLookAt(const Vector3& lookAt);

    /// The followed objects. Changing one leaves the point where it is in the world.
    Object* GetPositionObject() const { return m_eye.followed.Get(); }
    void SetPositionObject(Object* object);
    Object* GetLookAtObject() const { return m_aim.followed.Get(); }
    void SetLookAtObject(Object* object);

    /// The two points in the world; never the same, never one straight above the other.
    void GetEyeAndTarget(Vector3& eye, Vector3& target) const;
    /// Stays in the world, with its stored views, when the object has moved by so much. False when that changes
    /// nothing.
    bool StayBehind(const Object& object, const Vector3& moved);
    /// For whoever computed a point from `GetEyeAndTarget`.
    void SetWorldEye(const Vector3& eye);
    void SetWorldTarget(const Vector3& target);

    /// The horizontal angle of the picture, 0.01 to 179.99 degrees.
    double GetAngle() const { return m_values.angle; }
    void SetAngle(double degrees);
    /// Width by height of the picture.
    double GetAspectRatio() const { return m_values.aspectRatio; }
    void SetAspectRatio(double ratio);
    /// Width by height of the pane that shows the camera; never saved.
    double GetViewportRatio() const { return m_values.viewportRatio; }
    void SetViewportRatio(double ratio);
    /// A pane that is wider than the active camera's picture shows more than its angle, and that too must stay
    /// within 178 degrees. So angle and aspect limit each other, and for the user's entries take each other along.
    double GetMaxAngle() const;
    double GetMinAspectRatio() const;
    void ChangeAngle(double degrees);
    void ChangeAspectRatio(double ratio);
    double GetRoll() const { return m_values.roll; }
    void SetRoll(double degrees);

    /// Unit vectors of the view, with the roll.
    void GetAxes(Vector3& forward, Vector3& right, Vector3& up) const;
    /// Turns vectors about the direction of view by the roll.
    Matrix4 GetRollMatrix() const;
    /// Half the width and height of the picture at distance 1.
    void GetHalfExtents(double& halfWidth, double& halfHeight) const;
    /// Half the width and height of the pane at distance 1: the picture fits into it.
    void GetViewportHalfExtents(double& halfWidth, double& halfHeight) const;
    /// From the world to (x, y, z) with z the depth, and x / z and y / z from -1 to 1 over the pane.
    const Matrix4& GetViewMatrix() const { return m_view; }
    /// Works out the view anew, as is needed after a followed object has moved. `InitWire` does it too.
    void UpdateView();

    CameraEditMode GetEditMode() const { return m_values.editMode; }
    void SetEditMode(CameraEditMode mode) { m_values.editMode = mode; }
    bool IsMovingLookAt() const { return GetEditMode() == CameraEditMode::LookAt; }

    /// Set through `CameraList::SetActive`.
    bool IsActive() const { return m_active; }
    /// 0.05 to 200.
    double GetWireframeSize() const { return m_values.wireframeSize; }
    void SetWireframeSize(double size) { m_values.wireframeSize = size; }
    bool GetHideFrustum() const { return m_values.hideFrustum; }
    void SetHideFrustum(bool on) { m_values.hideFrustum = on; }
    /// Moves of this camera stay out of the undo stack.
    bool GetExcludeUndo() const { return m_values.excludeUndo; }
    void SetExcludeUndo(bool on) { m_values.excludeUndo = on; }

    bool GetFocalBlur() const { return m_values.focalBlur; }
    void SetFocalBlur(bool on) { m_values.focalBlur = on; }
    int GetSamples() const { return m_values.samples; }
    void SetSamples(int samples) { m_values.samples = samples; }
    double GetAperture() const { return m_values.aperture; }
    void SetAperture(double value) { m_values.aperture = value; }
    double GetConfidence() const { return m_values.confidence; }
    void SetConfidence(double value) { m_values.confidence = value; }
    double GetVariance() const { return m_values.variance; }
    void SetVariance(double value) { m_values.variance = value; }

    // Stored views, by their number from 0 to 9.
    bool HasPreset(int number) const { return GetPreset(number) != nullptr; }
    const CameraView* GetPreset(int number) const;
    std::string GetPresetName(int number) const;
    /// Stores the present view; the name is the caller's to set.
    CameraView& StorePreset(int number);
    void RenamePreset(int number, const std::string& name)
    {
        for (CameraView& view : m_presets) {
            if (view.number == number)
                view.name = name;
        }
    }
    void RecallPreset(int number);
    void DeletePreset(int number);
    bool IsPresetCurrent(int number) const;

    /// The stored value of the point that the edit mode names. Scale and rotation cannot be set.
    Vector3 GetTranslate() const override;
    void SetTranslate(const Vector3& point) override;
    void SetScale(const Vector3&) override {}
    void SetRotate(const Vector3&) override {}
    using Object::SetRotate;
    using Object::SetScale;
    using Object::SetTranslate;

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    int Supports(Capability capability) const override;
    void InitWire() override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

    // ---- Called by no program so far.

    void MoveTargetToLookAt() { SetEditMode(CameraEditMode::LookAt); }
    void MoveTargetToPosition() { SetEditMode(CameraEditMode::Position); }

private:
    friend class CameraList;

    /// The eye or the look-at point.
    struct Point {
        explicit Point(const Vector3& position);
        Point(const Point& other);

        Vector3 stored;
        Vector3 world; // as the last UpdateView found it; the point stays there when its object is destroyed
        ObjectLink followed;
    };

    struct Values {
        double angle = 54.4;
        double aspectRatio = kNewAspectRatio;
        double viewportRatio = kNewAspectRatio;
        double roll = 0.0;
        double wireframeSize = 1.0;
        CameraEditMode editMode = CameraEditMode::Position;
        bool hideFrustum = false;
        bool excludeUndo = false;
        bool focalBlur = false;
        int samples = 19;
        double aperture = 0.4;
        double confidence = 0.9;
        double variance = 0.01;
    };

    Vector3 Locate(const Point& point) const;
    void Follow(Point& point, Object* object);
    void LoadFollowed(RecordReader& in, Point& point);
    void LoadPresets(RecordReader& in);

    Point m_eye{kNewPosition};
    Point m_aim{Vector3()};
    Values m_values;
    bool m_active = false;
    std::vector<CameraView> m_presets;
    Matrix4 m_view;
};

} // namespace zelto
