#pragma once

/// Numbers of the commands that act on one pane, as the command list and the pane menus know them.
namespace zelto::PaneCommand {

constexpr int kNone = 5018;
constexpr int kSeparator = 5019;
constexpr int kBackdrop = 5021;
constexpr int kClearBackdrop = 5022;
constexpr int kClearRenderRegion = 5023;
constexpr int kZoomToFit = 5024;
constexpr int kZoomToObject = 5025;
constexpr int kToggleGrid = 5026;
constexpr int kLockGrid = 5027;
constexpr int kRedraw = 5028;
constexpr int kShowBackdrop = 5029;
constexpr int kEnable = 5030;
constexpr int kDisable = 5031;
constexpr int kMaximize = 5032;
constexpr int kPan = 5033;
constexpr int kZoom = 5034;
constexpr int kTrack = 5036;
constexpr int kDolly = 5037;
constexpr int kSelect = 5038;
constexpr int kRegion = 5039;
constexpr int kViewUV = 5040;
constexpr int kViewTop = 5041;
constexpr int kViewFront = 5042;
constexpr int kViewSide = 5043;
constexpr int kBrowser = 5045;
constexpr int kToggleSnap = 5046;
constexpr int kOpenGLSettings = 5047;
constexpr int kTextured = 5050;
constexpr int kSolid = 5051;
constexpr int kWireframe = 5052;
constexpr int kHiddenLine = 5053;
constexpr int kSmoothWireframe = 5054;
constexpr int kPoints = 5055;
constexpr int kFirstCamera = 5060; ///< plus the camera's place in the camera list
constexpr int kMaxMenuCameras = 20;

} // namespace zelto::PaneCommand
