#include "controls/commands/CommandTable.h"

#include <QCoreApplication>

#include <algorithm>

namespace zelto {
namespace {

using enum CommandId;
constexpr bool kCheckable = true;

// clang-format off
constexpr CommandInfo kCommands[] = {
    // Materials editor
    {MaterialPasteTopLevel, "ID_MATERIAL_PASTE_TOP_LEVEL", "Past&e As Top Level", "Paste the clipboard as a top level Material .\nPaste As Top-Level", "material-paste"},
    {MaterialPaste, "ID_MATERIAL_PASTE", "P&aste", "Paste the clipboard to the selected item\nPaste To Selected", "edit-paste"},
    {MaterialCut, "ID_MATERIAL_CUT", "Cu&t", "Cut the selected node to the Clipboard.", "edit-cut"},
    {MaterialCopy, "ID_MATERIAL_COPY", "&Copy", "Copy the currently selected node to the Clipboard.", "edit-copy"},
    {MaterialUndo, "ID_MATERIAL_UNDO", "&Undo", "Undo the last action in the Material Editor.", "undo"},
    {MaterialRedo, "ID_MATERIAL_REDO", "&Redo", "Redo the last action in the Material Editor", "redo"},
    {MaterialRename, "ID_MATERIAL_RENAME", "&Properties/Rename", "Rename the selected node.\nRename", "rename"},
    {MaterialAssign, "ID_MATERIAL_ASSIGN", "&Assign Material to Object", "Assign the currently selected Material to the currently selected object.\nAssign To Object", "material-assign"},
    {MaterialClear, "ID_MATERIAL_CLEAR", "C&lear", "Clear the material assigned to the object.\nClear Object Material", "material-clear"},
    {MaterialDelete, "ID_MATERIAL_DELETE", "&Delete", "Delete the currently selected node and all subnodes", "delete"},
    {MaterialCreate, "ID_MATERIAL_CREATE", "&Create", "Create a new material.\nCreate Material", "material-new"},
    {MaterialExpand, "ID_MATERIAL_EXPAND", "E&xpand", "Show the parts of the selected node."},
    {MaterialCollapse, "ID_MATERIAL_COLLAPSE", "C&ollapse", "Hide the parts of the selected node."},
    {MaterialLibraries, "ID_MATERIAL_LIBRARIES", "&Libraries", "Opens the Material Library.\nMaterial Library", "material-library"},
    {MaterialPreview, "ID_MATERIAL_PREVIEW", "&Preview", "Render the currently selected Material.\nRender", "render"},
    {MaterialUsedBy, "ID_MATERIAL_USED_BY", "&Find Objects using Material", "Find Objects using the selected Material.\nUsed By Object?", "material-users"},
    {MaterialRenderThumbnails, "ID_MATERIAL_RENDER_THUMBNAILS", "Render", "Render all the thumbnails.\nRender All", "material-thumbnails"},
    {MaterialDeleteUnused, "ID_MATERIAL_DELETE_UNUSED", "Delete Unused Materials", "Delete unused Materials.\nDelete Unused", "material-delete-unused"},
    {MaterialExport, "ID_MATERIAL_EXPORT", "&Export Materials", "Export Materials to new Material Library.\nExport", "material-export"},
    {MaterialImportAppend, "ID_MATERIAL_IMPORT_APPEND", "&Append to Existing", "Append Materials from Library\nImport, renaming duplicates", "material-import-append"},
    {MaterialImportMerge, "ID_MATERIAL_IMPORT_MERGE", "&Merge with Existing", "Merges Materials from new library, importing only materials not present in the current lirbary.\nImport Materials not present", "material-import-merge"},
    {MaterialImportReplaceOnly, "ID_MATERIAL_IMPORT_REPLACE_ONLY", "Replace Existing &Only", "Replace Materials in the scene with the ones in the library.\nImport, replacing existing materials only", "material-import-replace"},
    {MaterialImportReplaceAppend, "ID_MATERIAL_IMPORT_REPLACE_APPEND", "&Replace Existing and Append", "Replace Materials in the current library with the ones in the library to import and append those not in the scene.\nImport, replacing existing materials and adding others", "material-import-replace-append"},
    {MaterialSelect, "ID_MATERIAL_SELECT", "&Select via Thumbnails", "Choose a material by its picture."},

    // Editing a sweep
    {SweepMarkAll, "ID_SWEEP_MARK_ALL", "Mark All", "Mark all nodes of the sweep"},
    {SweepUnmarkAll, "ID_SWEEP_UNMARK_ALL", "Unmark All", "Unmark all nodes of the sweep"},
    {SweepToggleMarks, "ID_SWEEP_TOGGLE_MARKS", "Toggle Marks", "Mark the nodes that are not marked, and unmark the others"},
    {SweepMirrorX, "ID_SWEEP_MIRROR_X", "Mirror in X", "Mirror the section along X"},
    {SweepMirrorY, "ID_SWEEP_MIRROR_Y", "Mirror in Y", "Mirror the section along Y"},
    {SweepInsertNode, "ID_SWEEP_INSERT_NODE", "Insert Node", "Insert a node with the next click"},
    {SweepDeleteNode, "ID_SWEEP_DELETE_NODE", "Delete node", "Delete a node with the next click"},
    {SweepToggleOnCurve, "ID_SWEEP_TOGGLE_ON_CURVE", "On/Off Curve", "Put the marked nodes on the curve, or take them off"},
    {SweepShowWire, "ID_SWEEP_SHOW_WIRE", "Wire", "Show or hide the lines on the surface", "", kCheckable},
    {SweepShowMesh, "ID_SWEEP_SHOW_MESH", "Mesh", "Show or hide the surface", "", kCheckable},
    {SweepShowRestOfScene, "ID_SWEEP_SHOW_REST_OF_SCENE", "Rest of scene", "Show or hide the other objects", "", kCheckable},
    {SweepLocalCoordinates, "ID_SWEEP_LOCAL_COORDINATES", "Local", "Show the sweep unturned at the origin", "", kCheckable},
    {SweepWorldCoordinates, "ID_SWEEP_WORLD_COORDINATES", "World", "Show the sweep where it stands", "", kCheckable},
    {SweepSnap, "ID_SWEEP_SNAP", "Snap", "Round the marked nodes to multiples of the step"},

    // Editing a patch
    {PatchMarkAll, "ID_PATCH_MARK_ALL", "Mark All", "Mark all points of the patch"},
    {PatchUnmarkAll, "ID_PATCH_UNMARK_ALL", "Unmark All", "Unmark all points of the patch"},
    {PatchToggleMarks, "ID_PATCH_TOGGLE_MARKS", "Toggle Marks", "Mark the points that are not marked, and unmark the others"},
    {PatchMirrorX, "ID_PATCH_MIRROR_X", "Mirror in X", "Mirror the patch along X"},
    {PatchMirrorY, "ID_PATCH_MIRROR_Y", "Mirror in Y", "Mirror the patch along Y"},
    {PatchMirrorZ, "ID_PATCH_MIRROR_Z", "Mirror in Z", "Mirror the patch along Z"},
    {PatchShowWire, "ID_PATCH_SHOW_WIRE", "Wire", "Show or hide the lines on the surface", "", kCheckable},
    {PatchShowMesh, "ID_PATCH_SHOW_MESH", "Object Mesh", "Show or hide the surface", "", kCheckable},
    {PatchShowControlMesh, "ID_PATCH_SHOW_CONTROL_MESH", "Control Mesh", "Show or hide the lines between the points", "", kCheckable},
    {PatchShowRestOfScene, "ID_PATCH_SHOW_REST_OF_SCENE", "All objects in Scene", "Show or hide the other objects", "", kCheckable},
    {PatchDepthTest, "ID_PATCH_DEPTH_TEST", "Depth", "Let the surface hide the points behind it, or not", "", kCheckable},
    {PatchAddMode, "ID_PATCH_ADD_MODE", "Add", "Let a rectangle mark the points inside", "", kCheckable},
    {PatchRemoveMode, "ID_PATCH_REMOVE_MODE", "Remove", "Let a rectangle unmark the points inside", "", kCheckable},
    {PatchToggleMode, "ID_PATCH_TOGGLE_MODE", "Toggle", "Let a rectangle toggle the points inside", "", kCheckable},
    {PatchLocalCoordinates, "ID_PATCH_LOCAL_COORDINATES", "Local", "Show the patch unturned at the origin", "", kCheckable},
    {PatchWorldCoordinates, "ID_PATCH_WORLD_COORDINATES", "World", "Show the patch where it stands", "", kCheckable},

    // Editing a mesh
    {MeshMarkAll, "ID_MESH_MARK_ALL", "Mark All", "Mark all points, edges or faces of the mesh"},
    {MeshUnmarkAll, "ID_MESH_UNMARK_ALL", "Unmark All", "Unmark all points, edges or faces of the mesh"},
    {MeshToggleMarks, "ID_MESH_TOGGLE_MARKS", "Toggle Marks", "Mark what is not marked, and unmark the rest"},
    {MeshMirrorX, "ID_MESH_MIRROR_X", "Mirror Faces In X", "Mirror the marked faces along X", "mesh-mirror-x"},
    {MeshMirrorY, "ID_MESH_MIRROR_Y", "Mirror Faces In Y", "Mirror the marked faces along Y", "mesh-mirror-y"},
    {MeshMirrorZ, "ID_MESH_MIRROR_Z", "Mirror Faces In Z", "Mirror the marked faces along Z", "mesh-mirror-z"},
    {MeshPoints, "ID_MESH_POINTS", "Points", "Mark and edit points", "mesh-points", kCheckable},
    {MeshEdges, "ID_MESH_EDGES", "Edges", "Mark and edit edges", "mesh-edges", kCheckable},
    {MeshFaces, "ID_MESH_FACES", "Faces", "Mark and edit faces", "mesh-faces", kCheckable},
    {MeshDeleteFaces, "ID_MESH_DELETE_FACES", "Delete Faces", "Delete the marked faces", "mesh-delete-faces"},
    {MeshMoveAlongNormal, "ID_MESH_MOVE_ALONG_NORMAL", "Move Faces Along Normal", "Dragging moves the marked faces outwards or inwards", "mesh-move-along-normal", kCheckable},
    {MeshExtrude, "ID_MESH_EXTRUDE", "Extrude Faces", "Dragging pulls the marked faces out, with new walls around them", "mesh-extrude", kCheckable},
    {MeshScaleFaces, "ID_MESH_SCALE_FACES", "Scale Faces", "Dragging shrinks or grows each marked face", "mesh-scale-faces", kCheckable},
    {MeshInset, "ID_MESH_INSET", "Inset Faces", "Dragging makes a smaller face inside each marked one", "mesh-inset", kCheckable},
    {MeshAddMode, "ID_MESH_ADD_MODE", "Add", "Let a click or a rectangle mark", "", kCheckable},
    {MeshRemoveMode, "ID_MESH_REMOVE_MODE", "Remove", "Let a click or a rectangle unmark", "", kCheckable},
    {MeshToggleMode, "ID_MESH_TOGGLE_MODE", "Toggle", "Let a click or a rectangle toggle marks", "", kCheckable},
    {MeshUnify, "ID_MESH_UNIFY", "Unify Mesh", "Turn all faces to the same side as the first"},
    {MeshInvert, "ID_MESH_INVERT", "Invert Mesh", "Turn the mesh inside out"},
    {MeshFlipFaces, "ID_MESH_FLIP_FACES", "Flip Faces", "Turn the marked faces over", "mesh-flip"},
    {MeshFlattenFaces, "ID_MESH_FLATTEN_FACES", "Flatten Faces", "Lay the marked faces into one plane", "mesh-flatten"},
    {MeshCreateFaces, "ID_MESH_CREATE_FACES", "Create Faces", "Close the loop of the marked points with faces", "mesh-create-face"},
    {MeshKeepFacesTogether, "ID_MESH_KEEP_FACES_TOGETHER", "Keep Faces together", "Extrude and move the marked faces as one, or each on its own", "", kCheckable},
    {MeshLocalCoordinates, "ID_MESH_LOCAL_COORDINATES", "Local", "Show the mesh unturned at the origin", "", kCheckable},
    {MeshWorldCoordinates, "ID_MESH_WORLD_COORDINATES", "World", "Show the mesh where it stands", "", kCheckable},
    {MeshCollapsePoints, "ID_MESH_COLLAPSE_POINTS", "Collapse Points", "Join the marked points in their middle", "mesh-collapse"},
    {MeshMergeTriangles, "ID_MESH_MERGE_TRIANGLES", "Merge Triangles", "Make one quad of two marked triangles", "mesh-merge"},
    {MeshCorners, "ID_MESH_CORNERS", "Corners", "Keep the marked points sharp in the smooth surface, or not"},
    {MeshCrease, "ID_MESH_CREASE", "Crease", "Keep the marked edges sharp in the smooth surface, or not"},
    {MeshSplitEdge, "ID_MESH_SPLIT_EDGE", "Split", "Cut the marked edge in its middle"},
    {MeshHideMarked, "ID_MESH_HIDE_MARKED", "Hide Selected", "Hide the marked faces while the mesh is edited"},
    {MeshShowAll, "ID_MESH_SHOW_ALL", "Show All", "Show the hidden faces again"},
    {MeshShowOutline, "ID_MESH_SHOW_OUTLINE", "Outline", "Show or hide the lines on the surface", "", kCheckable},
    {MeshShowCenters, "ID_MESH_SHOW_CENTERS", "Centers", "Show or hide the dots on what is not marked", "", kCheckable},
    {MeshShowFaces, "ID_MESH_SHOW_FACES", "Faces", "Show or hide the surface", "", kCheckable},
    {MeshShowMarkedOutline, "ID_MESH_SHOW_MARKED_OUTLINE", "Outline", "Show or hide the lines of what is marked", "", kCheckable},
    {MeshShowMarkedCenters, "ID_MESH_SHOW_MARKED_CENTERS", "Centers", "Show or hide the dots on what is marked", "", kCheckable},
    {MeshShowMarkedFaces, "ID_MESH_SHOW_MARKED_FACES", "Faces", "Tint the marked faces, or not", "", kCheckable},
    {MeshShowIndices, "ID_MESH_SHOW_INDICES", "Indeces", "Show or hide the numbers of what is marked", "", kCheckable},
    {MeshShowRestOfScene, "ID_MESH_SHOW_REST_OF_SCENE", "All objects in Scene", "Show or hide the other objects", "", kCheckable},

    // The pane under the mouse
    {PaneOpenGLSettings, "ID_PANE_OPENGL_SETTINGS", "OpenGL Settings", "Set clipping, transparency and lighting of this pane"},
    {PaneBackdrop, "ID_PANE_BACKDROP", "Backdrop", "Show a picture behind the scene in this pane"},
    {PaneClearBackdrop, "ID_PANE_CLEAR_BACKDROP", "Clear Backdrop", "Remove the picture behind the scene"},
    {ClearRenderRegion, "ID_CLEAR_RENDER_REGION", "Clear Render Region", "Render the whole picture again"},
    {PaneZoomToFit, "ID_PANE_ZOOM_TO_FIT", "Zoom To Fit", "Show the whole scene in this pane", "zoom-fit"},
    {PaneZoomToObject, "ID_PANE_ZOOM_TO_OBJECT", "Zoom To Object", "Fill this pane with the selected object"},
    {PaneGrid, "ID_PANE_GRID", "Grid", "Show or hide the grid"},
    {PaneLockGrid, "ID_PANE_LOCK_GRID", "Lock Grid", "Keep the spacing of the grid while zooming"},
    {PaneRedraw, "ID_PANE_REDRAW", "Redraw", "Draw this pane again"},
    {PaneShowBackdrop, "ID_PANE_SHOW_BACKDROP", "Show Backdrop", "Show the backdrop without the scene in front of it"},
    {PaneEnable, "ID_PANE_ENABLE", "Enable", "Draw the scene in this pane again"},
    {PaneDisable, "ID_PANE_DISABLE", "Disable", "Stop drawing in this pane"},
    {PaneMaximize, "ID_PANE_MAXIMIZE", "Maximize", "Let this pane fill the window, or bring the others back"},
    {PanePan, "ID_PANE_PAN", "Pan", "Drag to slide the view"},
    {PaneZoom, "ID_PANE_ZOOM", "Zoom", "Drag to zoom the view"},
    {PaneTrack, "ID_PANE_TRACK", "Track", "Drag to move the camera sideways"},
    {PaneDolly, "ID_PANE_DOLLY", "Dolly", "Drag to move the camera forwards and back"},
    {PaneSelect, "ID_PANE_SELECT", "Select", "Click or drag to select"},
    {PaneRegion, "ID_PANE_REGION", "Render Region", "Drag to mark the part of the picture to render"},
    {PaneUV, "ID_PANE_UV", "UV", "Show the texture coordinates"},
    {PaneTop, "ID_PANE_TOP", "Top   (XY)", "Look down on the scene"},
    {PaneFront, "ID_PANE_FRONT", "Front (XZ)", "Look at the scene from the front"},
    {PaneSide, "ID_PANE_SIDE", "Side  (YZ)", "Look at the scene from the side"},
    {Snap, "ID_SNAP", "Snap", "Move, rotate and scale in fixed steps", "snap", kCheckable},
    {PaneTextured, "ID_PANE_TEXTURED", "Textured", "Draw shaded surfaces with their image maps", "", kCheckable},
    {PaneSolid, "ID_PANE_SOLID", "Solid", "Draw shaded surfaces", "", kCheckable},
    {PaneWireframe, "ID_PANE_WIREFRAME", "Wireframe", "Draw edges only", "", kCheckable},
    {PaneHiddenLine, "ID_PANE_HIDDEN_LINE", "Hidden Line", "Draw the edges that face the viewer", "", kCheckable},
    {PaneSmoothWireframe, "ID_PANE_SMOOTH_WIREFRAME", "Wireframe (Antialiased)", "Draw smooth edges only", "", kCheckable},
    {PanePoints, "ID_PANE_POINTS", "Points", "Draw vertices only", "", kCheckable},

    // The object browser
    {BrowserOverview, "ID_BROWSER_OVERVIEW", "Overview", "Show the objects as small marks"},
    {BrowserNames, "ID_BROWSER_NAMES", "Names", "Show the objects by their names"},
    {BrowserDetails, "ID_BROWSER_DETAILS", "Details", "Show the objects with material, bound and layers"},
    {BrowserView, "ID_BROWSER_VIEW", "View", "Show the pane again in place of the browser"},
    {BrowserRename, "ID_BROWSER_RENAME", "Rename", "Rename the object under the mouse"},
    {BrowserDeselect, "ID_BROWSER_DESELECT", "Deselect", "Select nothing"},
    {BrowserSelect, "ID_BROWSER_SELECT", "Select", "Select the object under the mouse"},
    {BrowserMaterial, "ID_BROWSER_MATERIAL", "Material", "Assign a texture to the selected object."},
    {BrowserGotoSelected, "ID_BROWSER_GOTO_SELECTED", "Goto Selected", "Scroll to the selected object"},
    {BrowserExpand, "ID_BROWSER_EXPAND", "Expand", "Show the members of this group"},
    {BrowserCollapse, "ID_BROWSER_COLLAPSE", "Collapse", "Hide the members of this group"},
    {BrowserExpandChildren, "ID_BROWSER_EXPAND_CHILDREN", "Expand Children", "Open this group and every group in it"},
    {BrowserCollapseChildren, "ID_BROWSER_COLLAPSE_CHILDREN", "Collapse Children", "Close this group and every group in it"},
    {BrowserExpandAll, "ID_BROWSER_EXPAND_ALL", "Expand All", "Open every group of the scene"},
    {BrowserCollapseAll, "ID_BROWSER_COLLAPSE_ALL", "Collapse All", "Close every group of the scene"},
    {BrowserMaximize, "ID_BROWSER_MAXIMIZE", "Maximize", "Let the browser fill the window, or bring the panes back"},
    {ToggleBrowser, "ID_TOGGLE_BROWSER", "Browser", "Show the scene as a tree in the pane under the mouse, or the pane again"},
    {PaneBrowser, "ID_PANE_BROWSER", "Browser", "Show the scene as a tree in this pane"},

    // Visibility levels and layers
    {VisibilityAll, "ID_VISIBILITY_ALL", "Show All", "Show the objects of every visibility level"},
    {Visibility1, "ID_VISIBILITY_1", "1", "Show objects up to visibility level 1"},
    {Visibility2, "ID_VISIBILITY_2", "2", "Show objects up to visibility level 2"},
    {Visibility3, "ID_VISIBILITY_3", "3", "Show objects up to visibility level 3"},
    {Visibility4, "ID_VISIBILITY_4", "4", "Show objects up to visibility level 4"},
    {Visibility5, "ID_VISIBILITY_5", "5", "Show objects up to visibility level 5"},
    {Visibility6, "ID_VISIBILITY_6", "6", "Show objects up to visibility level 6"},
    {Visibility7, "ID_VISIBILITY_7", "7", "Show objects up to visibility level 7"},
    {Visibility8, "ID_VISIBILITY_8", "8", "Show objects up to visibility level 8"},
    {Visibility9, "ID_VISIBILITY_9", "9", "Show objects up to visibility level 9"},
    {ToggleAllLayers, "ID_TOGGLE_ALL_LAYERS", "Toggle All Layers", "Toggle visibility of all Layers"},
    {ToggleLayer1, "ID_TOGGLE_LAYER_1", "Toggle Layer 1", "Toggle visibility of Layer 1"},
    {ToggleLayer2, "ID_TOGGLE_LAYER_2", "Toggle Layer 2", "Toggle visibility of Layer 2"},
    {ToggleLayer3, "ID_TOGGLE_LAYER_3", "Toggle Layer 3", "Toggle visibility of Layer 3"},
    {ToggleLayer4, "ID_TOGGLE_LAYER_4", "Toggle Layer 4", "Toggle visibility of Layer 4"},
    {ToggleLayer5, "ID_TOGGLE_LAYER_5", "Toggle Layer 5", "Toggle visibility of Layer 5"},
    {ToggleLayer6, "ID_TOGGLE_LAYER_6", "Toggle Layer 6", "Toggle visibility of Layer 6"},
    {ToggleLayer7, "ID_TOGGLE_LAYER_7", "Toggle Layer 7", "Toggle visibility of Layer 7"},
    {ToggleLayer8, "ID_TOGGLE_LAYER_8", "Toggle Layer 8", "Toggle visibility of Layer 8"},
    {ToggleLayer9, "ID_TOGGLE_LAYER_9", "Toggle Layer 9", "Toggle visibility of Layer 9"},

    // What a drag does
    {CameraMoveLookAt, "ID_CAMERA_MOVE_LOOK_AT", "Move Look-At Point", "Dragging the camera moves the point it looks at"},
    {CameraMovePosition, "ID_CAMERA_MOVE_POSITION", "Move Position", "Dragging the camera moves the camera itself"},
    {LocalCoordinates, "ID_LOCAL_COORDINATES", "&Local Coordinates", "Edit the local coordinate system of the selected object", "local-coordinates", kCheckable},
    {ModeUniformScale, "ID_MODE_UNIFORM_SCALE", "&U-Scale", "Dragging scales the selected object evenly", "scale-uniform", kCheckable},
    {ModeScale, "ID_MODE_SCALE", "&Scale", "Dragging stretches the selected object along the axes", "scale", kCheckable},
    {ModeRotate, "ID_MODE_ROTATE", "&Rotate", "Dragging rotates the selected object", "rotate", kCheckable},
    {ModeTranslate, "ID_MODE_TRANSLATE", "&Translate", "Dragging moves the selected object", "translate", kCheckable},
    {ModeInverseKinematics, "ID_MODE_INVERSE_KINEMATICS", "&Inverse Kinematics", "Dragging moves the selected object, and its parents follow like limbs", "inverse-kinematics", kCheckable},
    {LockX, "ID_LOCK_X", "Lock X Axis", "Keep drags from changing X", "", kCheckable},
    {LockY, "ID_LOCK_Y", "Lock Y Axis", "Keep drags from changing Y", "", kCheckable},
    {LockZ, "ID_LOCK_Z", "Lock Z Axis", "Keep drags from changing Z", "", kCheckable},

    // New objects
    {CreateCube, "ID_CREATE_CUBE", "Cube", "Create a cube", "cube"},
    {CreateSphere, "ID_CREATE_SPHERE", "Sphere", "Create a sphere", "sphere"},
    {CreateTorus, "ID_CREATE_TORUS", "Torus", "Create a torus", "torus"},
    {CreateCylinder, "ID_CREATE_CYLINDER", "Cylinder", "Create a cylinder", "cylinder"},
    {CreateAreaLight, "ID_CREATE_AREA_LIGHT", "Area Light", "Create an area light, which casts soft shadows", "area-light"},
    {CreateCamera, "ID_CREATE_CAMERA", "Camera", "Create a camera", "camera"},
    {CreateCone, "ID_CREATE_CONE", "Cone", "Create a cone", "cone"},
    {CreateCsg, "ID_CREATE_CSG", "CSG", "Create an empty CSG object", "csg"},
    {CreateDisc, "ID_CREATE_DISC", "Disc", "Create a disc", "disc"},
    {CreateGroup, "ID_CREATE_GROUP", "Group", "Create an empty group", "group"},
    {CreateHeightField, "ID_CREATE_HEIGHT_FIELD", "Heightfield", "Create a landscape from the heights in a picture file", "height-field"},
    {CreatePlane, "ID_CREATE_PLANE", "Plane", "Create an endless plane", "plane"},
    {CreatePointLight, "ID_CREATE_POINT_LIGHT", "Point Light", "Create a light that shines in all directions", "point-light"},
    {CreateSpotLight, "ID_CREATE_SPOT_LIGHT", "Spotlight", "Create a spotlight", "spot-light"},
    {CreateBlob, "ID_CREATE_BLOB", "Blob", "Create a blob from a description file", "blob"},
    {CreateSuperQuad, "ID_CREATE_SUPER_QUAD", "Superquadric", "Create a superquadric: a box or cylinder with rounded edges", "superquadric"},
    {CreateTranslationalSweep, "ID_CREATE_TRANSLATIONAL_SWEEP", "Translational Sweep", "Create a solid by extruding an outline", "translational-sweep"},
    {CreateRotationalSweep, "ID_CREATE_ROTATIONAL_SWEEP", "Rotational Sweep", "Create a solid by turning a profile about an axis", "rotational-sweep"},
    {CreateTaperingSweep, "ID_CREATE_TAPERING_SWEEP", "Tapering Sweep", "Create a solid that tapers from an outline to a point", "tapering-sweep"},
    {CreateBezierPatch, "ID_CREATE_BEZIER_PATCH", "Bezier Patch", "Create a smooth sheet that is shaped by control points", "bezier-patch"},
    {CreateUserObject, "ID_CREATE_USER_OBJECT", "User-Defined Object", "Create an object from a description file and its POV-Ray text", "user-object"},
    {CreateTriangleMesh, "ID_CREATE_TRIANGLE_MESH", "RAW Triangles", "Create an object from a file of triangles", "triangle-mesh"},
    {CreateText, "ID_CREATE_TEXT", "Text", "Create solid letters in a TrueType font", "text"},

    // Files
    {FileNew, "ID_FILE_NEW", "&New Scene", "Start a new scene", "file-new"},
    {FileOpen, "ID_FILE_OPEN", "&Open Scene...", "Open a scene file", "file-open"},
    {FileSave, "ID_FILE_SAVE", "&Save Scene", "Save the scene", "file-save"},
    {FileSaveAs, "ID_FILE_SAVE_AS", "Save Scene &As...", "Save the scene under a new name"},
    {FileMerge, "ID_FILE_MERGE", "&Merge Scene...", "Add the objects of another scene to this one"},
    {FileSaveObject, "ID_FILE_SAVE_OBJECT", "Save Object As...", "Save the selected object to a file of its own"},
    {FileMergeObject, "ID_FILE_MERGE_OBJECT", "Merge Object...", "Add an object from a file to the scene"},
    {FileExit, "ID_FILE_EXIT", "E&xit", "Close the program"},

    // The scene and its objects
    {Undo, "ID_UNDO", "&Undo", "Take back the last change", "undo"},
    {Cut, "ID_CUT", "Cu&t", "Move the selected object to the clipboard", "edit-cut"},
    {Copy, "ID_COPY", "&Copy", "Copy the selected object to the clipboard", "edit-copy"},
    {Paste, "ID_PASTE", "&Paste", "Add the object on the clipboard to the scene", "edit-paste"},
    {Delete, "ID_DELETE", "De&lete", "Delete the selected object", "delete"},
    {Duplicate, "ID_DUPLICATE", "&Duplicate", "Make copies of the selected object, in a row or in a ring", "duplicate"},
    {Rename, "ID_RENAME", "Re&name...", "Give the selected object another name", "rename"},
    {SelectNext, "ID_SELECT_NEXT", "Select Next", "Select the next object of the scene"},
    {SelectPrevious, "ID_SELECT_PREVIOUS", "Select Previous", "Select the previous object of the scene"},
    {SelectParent, "ID_SELECT_PARENT", "Select &Parent", "Select the group that holds the selected object"},
    {SelectBound, "ID_SELECT_BOUND", "Select &Bound", "Select the bounding box of the selected object"},
    {SelectTexture, "ID_SELECT_TEXTURE", "Select &Texture", "Select the object's material, to move, rotate or scale it"},
    {SelectHighlighted, "ID_SELECT_HIGHLIGHTED", "Select Member", "Select the member that is highlighted in the group's tree"},
    {RemoveMaterial, "ID_REMOVE_MATERIAL", "Remove Material", "Take the material off the selected object"},
    {AssignMaterial, "ID_ASSIGN_MATERIAL", "Assign &Material...", "Choose a material for the selected object", "material-assign"},
    {DeleteUnusedMaterials, "ID_DELETE_UNUSED_MATERIALS", "Delete Unused Materials", "Delete the materials that nothing uses"},
    {Dependencies, "ID_DEPENDENCIES", "&Dependencies", "List the files that the scene uses", "dependencies"},
    {CheckScene, "ID_CHECK_SCENE", "&Check Scene", "Look for objects without a material and for missing files"},
    {ConvertToMesh, "ID_CONVERT_TO_MESH", "&Convert to Mesh", "Replace the selected object by a mesh of its faces", "convert-to-mesh"},
    {SmoothMesh, "ID_SMOOTH_MESH", "&Smooth Mesh", "Shade the selected mesh as one round surface"},
    {SubdivideMesh, "ID_SUBDIVIDE_MESH", "Su&bdivide Mesh ...", "Make a finer and rounder copy of the selected mesh"},
    {AdjustAllLights, "ID_ADJUST_ALL_LIGHTS", "&Adjust All Lights", "Make all lights brighter or dimmer"},
    {EvaluateAllCsgs, "ID_EVALUATE_ALL_CSGS", "&Evaluate All CSGs", "Show CSG objects in the panes as the solids that they make"},
    {UnevaluateAllCsgs, "ID_UNEVALUATE_ALL_CSGS", "&Unevaluate All CSGs", "Show CSG objects in the panes as their parts again"},
    {Spare1, "ID_SPARE_1", "Spare 1", "Does nothing"},
    {Spare2, "ID_SPARE_2", "Spare 2", "Does nothing"},
    {Spare3, "ID_SPARE_3", "Spare 3", "Does nothing"},
    {EditSettings, "ID_SCENE_SETTINGS", "&Settings", "Set fog, sky color, radiosity, photons and what else holds for the whole scene", "settings"},
    {MaterialEditor, "ID_MATERIAL_EDITOR", "Material &Editor", "Make materials and give them to objects", "material"},

    // Rendering
    {Export, "ID_EXPORT", "&Export", "Write the scene as POV-Ray files", "export"},
    {Raytrace, "ID_RAYTRACE", "&Raytrace", "Render the scene with POV-Ray", "render"},
    {StopRendering, "ID_STOP_RENDERING", "&Stop Rendering", "Stop the running render", "render-stop"},
    {RenderOptions, "ID_RENDER_OPTIONS", "Render &Options", "Choose size, quality and file format of the picture", "render-options"},
    {ResetPovComms, "ID_RESET_POV_COMMS", "&Reset POV-Ray Comms", "Connect with POV-Ray anew"},

    // The window
    {CreateTab, "ID_CREATE_TAB", "Create Tab", "Show the objects that can be created"},
    {ModifyTab, "ID_MODIFY_TAB", "Modify Tab", "Show the settings of the selected object"},
    {SelectTab, "ID_SELECT_TAB", "Select Tab", "Show the list of the scene's objects"},
    {EditTab, "ID_EDIT_TAB", "Edit Tab", "Edit the points of the selected object"},
    {EditLayers, "ID_EDIT_LAYERS", "&Edit Layers", "Add, rename, color, hide and lock layers", "layers"},
    {ShowToolbar, "ID_SHOW_TOOLBAR", "&Toolbar", "Show or hide the toolbar", "", kCheckable},
    {ShowObjectBar, "ID_SHOW_OBJECT_BAR", "&Object Bar", "Show or hide the bar of objects to create", "", kCheckable},
    {WindowLayout, "ID_WINDOW_LAYOUT", "Window Layout", "Choose how the panes share the window", "layout"},
    {ShowNormals, "ID_SHOW_NORMALS", "Show Normals", "Show or hide the normals of surfaces", "", kCheckable},
    {ShowMaterialProxies, "ID_SHOW_MATERIAL_PROXIES", "Show Material Proxies", "Show or hide the outlines of mapped materials", "", kCheckable},
    {ShowLocalAxes, "ID_SHOW_LOCAL_AXES", "Show All Local Coords", "Go round: show the axes of no object, the selected one, its members too, or all"},
    {Configuration, "ID_CONFIGURATION", "&Configuration", "Choose snap steps, colors, folders and the other options of the program", "configuration"},
    {LoadedPlugins, "ID_LOADED_PLUGINS", "&Loaded Plugins", "List the plugins that are loaded, and what they offer", "plugin"},
    {TipOfTheDay, "ID_TIP_OF_THE_DAY", "&Tip Of The Day", "Show a tip on using the program", "tip"},
    {Help, "ID_HELP", "Help", "Read how the program is used", "help"},
    {OpenWebPage, "ID_OPEN_WEB_PAGE", "POV-Ray &Web Site", "Open the web site of POV-Ray in your browser"},
    {About, "ID_ABOUT", "&About ZeltoWin...", "Show the version of the program", "about"},
};
// clang-format on

} // namespace

QString CommandInfo::MenuText() const
{
    return QCoreApplication::translate("Commands", text);
}

QString CommandInfo::StatusTip() const
{
    return QCoreApplication::translate("Commands", tip).section('\n', 0, 0);
}

QString CommandInfo::ToolTip() const
{
    return QCoreApplication::translate("Commands", tip).section('\n', 1);
}

std::span<const CommandInfo> AllCommands()
{
    return kCommands;
}

const CommandInfo* FindCommandInfo(CommandId id)
{
    const auto found = std::ranges::find(kCommands, id, &CommandInfo::id);
    return found == std::end(kCommands) ? nullptr : found;
}

} // namespace zelto
