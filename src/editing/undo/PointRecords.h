#pragma once

// The records of editing sweeps and patches. Each is made before the change.

#include "editing/undo/UndoRecord.h"
#include "model/ObjectLink.h"
#include "model/objects/sweeps/SweepNode.h"
#include "model/polygons/PatchPoint.h"

#include <vector>

namespace zelto {

class Patch;
class Sweep;

/// The nodes of a sweep.
class UndoSweepEdit final : public UndoRecord {
public:
    UndoSweepEdit(Sweep& sweep, std::vector<SweepNode> nodes);

    UndoType GetType() const override { return UndoType::SweepEdit; }
    std::string GetMenuText() const override { return MenuText("Undo Edit Sweep"); }
    bool IsValid() const override { return m_sweep.Get(); }
    bool IsWorthKeeping() const override;
    void Undo(UndoContext& scene) override;

private:
    ObjectLink m_sweep;
    std::vector<SweepNode> m_nodes;
    SplineType m_splineType;
};

/// The control points of a patch. They come back unmarked.
class UndoBezierEdit final : public UndoRecord {
public:
    explicit UndoBezierEdit(Patch& patch);

    const Object* GetObject() const { return m_patch.Get(); }

    UndoType GetType() const override { return UndoType::BezierEdit; }
    std::string GetMenuText() const override { return MenuText("Undo Edit Bezier"); }
    bool IsValid() const override;
    bool IsWorthKeeping() const override;
    void Undo(UndoContext& scene) override;

private:
    ObjectLink m_patch;
    std::vector<PatchPoint> m_points;
};

} // namespace zelto
