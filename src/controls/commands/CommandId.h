#pragma once

#include <cstdint>

namespace zelto {

/// The number of a command. A new command gets a line here, in `CommandTable.cpp`, and in
/// "Commandlist.h" and "CommandList.txt" of `assets/home`.
enum class CommandId : std::uint16_t {
    None = 0,

    // Materials editor
    MaterialPasteTopLevel = 5400,
    MaterialPaste = 5401,
    MaterialCut = 5402,
    MaterialCopy = 5403,
    MaterialUndo = 5404,
    MaterialRedo = 5405,
    MaterialRename = 5408,
    MaterialAssign = 5412,
    MaterialClear = 5413,
    MaterialDelete = 5414,
    MaterialCreate = 5415,

    // Editing a sweep
    SweepMarkAll = 6200,
    SweepUnmarkAll = 6201,
    SweepToggleMarks = 6202,
    SweepMirrorX = 6203,
    SweepMirrorY = 6204,
    SweepInsertNode = 6205,
    SweepDeleteNode = 6206,
    SweepToggleOnCurve = 6207,
    SweepShowWire = 6208,
    SweepShowMesh = 6209,
    SweepShowRestOfScene = 6210,
    SweepLocalCoordinates = 6211,
    SweepWorldCoordinates = 6212,
    SweepSnap = 6213,

    // Editing a patch
    PatchMarkAll = 6100,
    PatchUnmarkAll = 6101,
    PatchToggleMarks = 6102,
    PatchMirrorX = 6103,
    PatchMirrorY = 6104,
    PatchMirrorZ = 6105,
    PatchShowWire = 6106,
    PatchShowMesh = 6107,
    PatchShowControlMesh = 6108,
    PatchShowRestOfScene = 6109,
    PatchDepthTest = 6110,
    PatchAddMode = 6112,
    PatchRemoveMode = 6113,
    PatchToggleMode = 6114,
    PatchLocalCoordinates = 6115,
    PatchWorldCoordinates = 6116,

    // The pane under the mouse
    PaneBackdrop = 5021,
    PaneClearBackdrop = 5022,
    ClearRenderRegion = 5023,
    PaneZoomToFit = 5024,
    PaneZoomToObject = 5025,
    PaneGrid = 5026,
    PaneLockGrid = 5027,
    PaneRedraw = 5028,
    PaneShowBackdrop = 5029,
    PaneEnable = 5030,
    PaneDisable = 5031,
    PaneMaximize = 5032,
    PanePan = 5033,
    PaneZoom = 5034,
    PaneTrack = 5036,
    PaneDolly = 5037,
    PaneSelect = 5038,
    PaneRegion = 5039,
    PaneUV = 5040,
    PaneTop = 5041,
    PaneFront = 5042,
    PaneSide = 5043,
    Snap = 5046,
    PaneOpenGLSettings = 5047,
    PaneTextured = 5050,
    PaneSolid = 5051,
    PaneWireframe = 5052,
    PaneHiddenLine = 5053,
    PaneSmoothWireframe = 5054,
    PanePoints = 5055,

    // The object browser
    BrowserOverview = 5001,
    BrowserNames = 5002,
    BrowserDetails = 5003,
    BrowserView = 5004,
    BrowserRename = 5005,
    BrowserDeselect = 5006,
    BrowserSelect = 5007,
    BrowserMaterial = 5008,
    BrowserGotoSelected = 5009,
    BrowserExpand = 5010,
    BrowserCollapse = 5011,
    BrowserExpandChildren = 5012,
    BrowserCollapseChildren = 5013,
    BrowserExpandAll = 5014,
    BrowserCollapseAll = 5015,
    BrowserMaximize = 5016,
    ToggleBrowser = 5020,
    PaneBrowser = 5045,

    // Visibility levels and layers
    VisibilityAll = 5120,
    Visibility1 = 5121,
    Visibility2 = 5122,
    Visibility3 = 5123,
    Visibility4 = 5124,
    Visibility5 = 5125,
    Visibility6 = 5126,
    Visibility7 = 5127,
    Visibility8 = 5128,
    Visibility9 = 5129,
    ToggleAllLayers = 5110,
    ToggleLayer1 = 5111,
    ToggleLayer2 = 5112,
    ToggleLayer3 = 5113,
    ToggleLayer4 = 5114,
    ToggleLayer5 = 5115,
    ToggleLayer6 = 5116,
    ToggleLayer7 = 5117,
    ToggleLayer8 = 5118,
    ToggleLayer9 = 5119,

    // What a drag does
    CameraMoveLookAt = 5290,
    CameraMovePosition = 5291,
    LocalCoordinates = 5292,
    ModeUniformScale = 5293,
    ModeScale = 5294,
    ModeRotate = 5295,
    ModeTranslate = 5296,
    ModeInverseKinematics = 5297,
    LockX = 5300,
    LockY = 5301,
    LockZ = 5302,

    // New objects
    CreateCube = 5140,
    CreateSphere = 5141,
    CreateTorus = 5142,
    CreateCylinder = 5143,
    CreateAreaLight = 5144,
    CreateCamera = 5146,
    CreateCone = 5147,
    CreateCsg = 5148,
    CreateDisc = 5149,
    CreateGroup = 5150,
    CreateHeightField = 5151,
    CreatePlane = 5152,
    CreatePointLight = 5153,
    CreateSpotLight = 5156,
    CreateBlob = 5159,
    CreateSuperQuad = 5161,
    CreateTranslationalSweep = 5158,
    CreateRotationalSweep = 5155,
    CreateTaperingSweep = 5157,
    CreateBezierPatch = 5145,
    CreateUserObject = 5160,
    CreateTriangleMesh = 5154,
    CreateText = 5162,

    // Files
    FileNew = 5200,
    FileOpen = 5211,
    FileSave = 5212,
    FileSaveAs = 5213,
    FileMerge = 5214,
    FileSaveObject = 5215,
    FileMergeObject = 5216,
    FileExit = 5232,

    // The scene and its objects
    Undo = 5241,
    Cut = 5242,
    Copy = 5243,
    Paste = 5244,
    Delete = 5181,
    Duplicate = 5240,
    Rename = 5180,
    SelectNext = 5182,
    SelectPrevious = 5183,
    SelectParent = 5184,
    SelectBound = 5185,
    SelectTexture = 5186,
    SelectHighlighted = 5248,
    RemoveMaterial = 5188,
    AssignMaterial = 5190,
    DeleteUnusedMaterials = 5187,
    CheckScene = 5189,
    AdjustAllLights = 5268,
    EvaluateAllCsgs = 5269,
    UnevaluateAllCsgs = 5270,
    Spare1 = 5490,
    Spare2 = 5491,
    Spare3 = 5492,
    Dependencies = 5260,
    MaterialEditor = 5191,
    SceneSettings = 5245,

    // Rendering
    Export = 5275,
    Raytrace = 5276,
    StopRendering = 5277,
    RenderOptions = 5278,
    ResetPovComms = 5280,

    // The window
    CreateTab = 5263,
    ModifyTab = 5264,
    SelectTab = 5265,
    EditTab = 5246,
    EditLayers = 5247,
    ShowToolbar = 5271,
    ShowObjectBar = 5272,
    WindowLayout = 5273,
    ShowNormals = 5281,
    ShowMaterialProxies = 5282,
    ShowLocalAxes = 5283,
    Configuration = 5262,
    TipOfTheDay = 5316,
    Help = 5313,
    About = 5314,
    OpenWebPage = 5315,

    // The first of a run of commands whose texts are known only while the program runs
    PaneFirstCamera = 5060,
    FirstRecentFile = 5217,
    FirstCustomTool = 2500,
};

/// The command `offset` places behind `first`, in a run of commands.
constexpr CommandId operator+(CommandId first, int offset)
{
    return static_cast<CommandId>(static_cast<int>(first) + offset);
}

/// How many places `id` lies behind `first`.
constexpr int operator-(CommandId id, CommandId first)
{
    return static_cast<int>(id) - static_cast<int>(first);
}

} // namespace zelto
