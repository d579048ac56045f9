/*
 * Stands in for the full editor behind a ViewController, so that tests can drive panes and then
 * look at what they asked for. Most requests append a short text to one list, in the order they
 * arrive, which lets a test compare the whole sequence. Selection, camera moves and the render
 * region take real effect on the editor's selection, the pane's camera or the document.
 */
#pragma once

#include "foundation/IntRect.h"
#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"
#include "views/BaseView.h"
#include "views/EditModePainter.h"
#include "views/ToolSwitches.h"
#include "views/ViewController.h"
#include "views/projection/CameraNavigation.h"

#include <fmt/format.h>

namespace zelto::test {

/// An editor for panes alone: it selects and moves cameras, and of everything else only keeps a record.
class StillEditor : public PaneEditor {
public:
    // Only a reference is kept, so the document must outlive the editor.
    explicit StillEditor(CZeltoDoc& scene) : document(scene) {}

    CZeltoDoc& GetDocument() const override { return document; }
    BaseObject* GetSelectedObject() const override { return selected; }
    const ToolSwitches& GetToolSwitches() const override { return tools; }
    EditModePainter& GetEditModePainter() const override { return *editMode; }

    bool StartEditDrag(BaseView&, QPoint point) override
    {
        // The call is recorded even when accepts is false and the drag is refused. A press at 10,
        // 20 gives "start 10,20".
        calls.push_back(fmt::format("start {},{}", point.x(), point.y()));
        return accepts;
    }
    void EditDrag(BaseView&, QPoint point, Qt::KeyboardModifiers) override
    {
        calls.push_back(fmt::format("drag {},{}", point.x(), point.y()));
    }
    void EndEditDrag(BaseView&) override { calls.push_back("end"); }
    void CancelEditDrag(BaseView&) override { calls.push_back("cancel"); }

    void SelectInRectangle(BaseView& pane, const IntRect& area) override
    {
        calls.push_back(fmt::format("select {},{} {},{}", area.left, area.top, area.right, area.bottom));
        // The result replaces the previous selection, whereas PickInRectangle leaves the selection
        // as it is.
        selected = pane.FindObjectByArea(area);
    }
    void PickInRectangle(BaseView&, const IntRect&) override { calls.push_back("pick"); }

    bool StartCameraNavigation(BaseView&, Navigation navigation) override
    {
        // Indexed by the value of the enumerator, so the names must keep the order of Navigation
        // and cover each of its values.
        constexpr const char* kNames[] = {"pan", "track", "dolly", "zoom", "orbit"};
        calls.push_back(kNames[int(navigation)]);
        return accepts;
    }
    void CameraNavigationStep(BaseView& pane, Navigation navigation, QPoint delta) override
    {
        // The pane must be showing a camera, as the pointer is dereferenced unchecked. Steps leave
        // no entry in calls.
        NavigateCamera(*pane.GetCamera(), navigation, delta, pane.size());
    }
    // Records the same text as EndEditDrag, so only the entries before it tell which of the two
    // ended.
    void EndCameraNavigation(BaseView&, Navigation) override { calls.push_back("end"); }

    void ZoomToFit(BaseView&) override { calls.push_back("fit"); }
    // The name tells this apart from ZoomToFit, which records "fit" alone.
    void ZoomToObject(BaseView&, BaseObject& object) override { calls.push_back("fit " + object.GetName()); }
    void SetRenderRegion(const RenderRegion& region) override { document.SetRenderRegion(region); }
    void OnBackdropChanged() override { calls.push_back("backdrop"); }

    CZeltoDoc& document;
    BaseObject* selected = nullptr;
    ToolSwitches tools;
    std::unique_ptr<EditModePainter> editMode = std::make_unique<EditModePainter>();
    // The answer of both StartEditDrag and StartCameraNavigation; a test sets it to false to have
    // them refuse.
    bool accepts = true;
    std::vector<std::string> calls;
};

} // namespace zelto::test
