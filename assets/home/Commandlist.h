/* Maps command names to the numbers that stand for them, as text parsed at run time: the semicolon
   comments are not C++, so no source can include it. Each number occurs once, and a new command
   needs one that is still free. Related commands mostly share a block, such as 61xx for patches
   and 62xx for sweeps, but the order within a block need not follow the list. Layers and
   visibility levels do count up: layer n is 5110 + n and level n is 5120 + n, with the command for
   all of them at 5110 and 5120. */
; The numbers of the commands that CommandList.txt names. The program reads this file at start-up.

; Materials editor
#define ID_MATERIAL_PASTE_TOP_LEVEL      5400
#define ID_MATERIAL_PASTE                5401
#define ID_MATERIAL_CUT                  5402
#define ID_MATERIAL_COPY                 5403
#define ID_MATERIAL_UNDO                 5404
#define ID_MATERIAL_REDO                 5405
#define ID_MATERIAL_RENAME               5408
#define ID_MATERIAL_ASSIGN               5412
#define ID_MATERIAL_CLEAR                5413
#define ID_MATERIAL_DELETE               5414
#define ID_MATERIAL_CREATE               5415

; Editing a sweep
#define ID_SWEEP_MARK_ALL                6200
#define ID_SWEEP_UNMARK_ALL              6201
#define ID_SWEEP_TOGGLE_MARKS            6202
#define ID_SWEEP_MIRROR_X                6203
#define ID_SWEEP_MIRROR_Y                6204
#define ID_SWEEP_INSERT_NODE             6205
#define ID_SWEEP_DELETE_NODE             6206
#define ID_SWEEP_TOGGLE_ON_CURVE         6207
#define ID_SWEEP_SHOW_WIRE               6208
#define ID_SWEEP_SHOW_MESH               6209
#define ID_SWEEP_SHOW_REST_OF_SCENE      6210
#define ID_SWEEP_LOCAL_COORDINATES       6211
#define ID_SWEEP_WORLD_COORDINATES       6212
#define ID_SWEEP_SNAP                    6213

; Editing a patch
#define ID_PATCH_MARK_ALL                6100
#define ID_PATCH_UNMARK_ALL              6101
#define ID_PATCH_TOGGLE_MARKS            6102
#define ID_PATCH_MIRROR_X                6103
#define ID_PATCH_MIRROR_Y                6104
#define ID_PATCH_MIRROR_Z                6105
#define ID_PATCH_SHOW_WIRE               6106
#define ID_PATCH_SHOW_MESH               6107
#define ID_PATCH_SHOW_CONTROL_MESH       6108
#define ID_PATCH_SHOW_REST_OF_SCENE      6109
#define ID_PATCH_DEPTH_TEST              6110
#define ID_PATCH_ADD_MODE                6112
#define ID_PATCH_REMOVE_MODE             6113
#define ID_PATCH_TOGGLE_MODE             6114
#define ID_PATCH_LOCAL_COORDINATES       6115
#define ID_PATCH_WORLD_COORDINATES       6116

; The pane under the mouse
#define ID_PANE_OPENGL_SETTINGS          5047
#define ID_PANE_BACKDROP                 5021
#define ID_PANE_CLEAR_BACKDROP           5022
#define ID_CLEAR_RENDER_REGION           5023
#define ID_PANE_ZOOM_TO_FIT              5024
#define ID_PANE_ZOOM_TO_OBJECT           5025
#define ID_PANE_GRID                     5026
#define ID_PANE_LOCK_GRID                5027
#define ID_PANE_REDRAW                   5028
#define ID_PANE_SHOW_BACKDROP            5029
#define ID_PANE_ENABLE                   5030
#define ID_PANE_DISABLE                  5031
#define ID_PANE_MAXIMIZE                 5032
#define ID_PANE_PAN                      5033
#define ID_PANE_ZOOM                     5034
#define ID_PANE_TRACK                    5036
#define ID_PANE_DOLLY                    5037
#define ID_PANE_SELECT                   5038
#define ID_PANE_REGION                   5039
#define ID_PANE_UV                       5040
#define ID_PANE_TOP                      5041
#define ID_PANE_FRONT                    5042
#define ID_PANE_SIDE                     5043
#define ID_SNAP                          5046
#define ID_PANE_TEXTURED                 5050
#define ID_PANE_SOLID                    5051
#define ID_PANE_WIREFRAME                5052
#define ID_PANE_HIDDEN_LINE              5053
#define ID_PANE_SMOOTH_WIREFRAME         5054
#define ID_PANE_POINTS                   5055

; The object browser
#define ID_BROWSER_OVERVIEW              5001
#define ID_BROWSER_NAMES                 5002
#define ID_BROWSER_DETAILS               5003
#define ID_BROWSER_VIEW                  5004
#define ID_BROWSER_RENAME                5005
#define ID_BROWSER_DESELECT              5006
#define ID_BROWSER_SELECT                5007
#define ID_BROWSER_MATERIAL              5008
#define ID_BROWSER_GOTO_SELECTED         5009
#define ID_BROWSER_EXPAND                5010
#define ID_BROWSER_COLLAPSE              5011
#define ID_BROWSER_EXPAND_CHILDREN       5012
#define ID_BROWSER_COLLAPSE_CHILDREN     5013
#define ID_BROWSER_EXPAND_ALL            5014
#define ID_BROWSER_COLLAPSE_ALL          5015
#define ID_BROWSER_MAXIMIZE              5016
#define ID_TOGGLE_BROWSER                5020
#define ID_PANE_BROWSER                  5045

; Visibility levels and layers
#define ID_VISIBILITY_ALL                5120
#define ID_VISIBILITY_1                  5121
#define ID_VISIBILITY_2                  5122
#define ID_VISIBILITY_3                  5123
#define ID_VISIBILITY_4                  5124
#define ID_VISIBILITY_5                  5125
#define ID_VISIBILITY_6                  5126
#define ID_VISIBILITY_7                  5127
#define ID_VISIBILITY_8                  5128
#define ID_VISIBILITY_9                  5129
#define ID_TOGGLE_ALL_LAYERS             5110
#define ID_TOGGLE_LAYER_1                5111
#define ID_TOGGLE_LAYER_2                5112
#define ID_TOGGLE_LAYER_3                5113
#define ID_TOGGLE_LAYER_4                5114
#define ID_TOGGLE_LAYER_5                5115
#define ID_TOGGLE_LAYER_6                5116
#define ID_TOGGLE_LAYER_7                5117
#define ID_TOGGLE_LAYER_8                5118
#define ID_TOGGLE_LAYER_9                5119

; What a drag does
#define ID_CAMERA_MOVE_LOOK_AT           5290
#define ID_CAMERA_MOVE_POSITION          5291
#define ID_LOCAL_COORDINATES             5292
#define ID_MODE_UNIFORM_SCALE            5293
#define ID_MODE_SCALE                    5294
#define ID_MODE_ROTATE                   5295
#define ID_MODE_TRANSLATE                5296
#define ID_MODE_INVERSE_KINEMATICS       5297
#define ID_LOCK_X                        5300
#define ID_LOCK_Y                        5301
#define ID_LOCK_Z                        5302

; New objects
#define ID_CREATE_CUBE                   5140
#define ID_CREATE_SPHERE                 5141
#define ID_CREATE_TORUS                  5142
#define ID_CREATE_CYLINDER               5143
#define ID_CREATE_AREA_LIGHT             5144
#define ID_CREATE_CAMERA                 5146
#define ID_CREATE_CONE                   5147
#define ID_CREATE_CSG                    5148
#define ID_CREATE_DISC                   5149
#define ID_CREATE_GROUP                  5150
#define ID_CREATE_HEIGHT_FIELD           5151
#define ID_CREATE_PLANE                  5152
#define ID_CREATE_POINT_LIGHT            5153
#define ID_CREATE_SPOT_LIGHT             5156
#define ID_CREATE_BLOB                   5159
#define ID_CREATE_SUPER_QUAD             5161
#define ID_CREATE_TRANSLATIONAL_SWEEP    5158
#define ID_CREATE_ROTATIONAL_SWEEP       5155
#define ID_CREATE_TAPERING_SWEEP         5157
#define ID_CREATE_BEZIER_PATCH           5145
#define ID_CREATE_USER_OBJECT            5160
#define ID_CREATE_TRIANGLE_MESH          5154
#define ID_CREATE_TEXT                   5162

; Files
#define ID_FILE_NEW                      5200
#define ID_FILE_OPEN                     5211
#define ID_FILE_SAVE                     5212
#define ID_FILE_SAVE_AS                  5213
#define ID_FILE_MERGE                    5214
#define ID_FILE_SAVE_OBJECT              5215
#define ID_FILE_MERGE_OBJECT             5216
#define ID_FILE_EXIT                     5232

; The scene and its objects
#define ID_UNDO                          5241
#define ID_CUT                           5242
#define ID_COPY                          5243
#define ID_PASTE                         5244
#define ID_DELETE                        5181
#define ID_DUPLICATE                     5240
#define ID_RENAME                        5180
#define ID_SELECT_NEXT                   5182
#define ID_SELECT_PREVIOUS               5183
#define ID_SELECT_PARENT                 5184
#define ID_SELECT_BOUND                  5185
#define ID_SELECT_TEXTURE                5186
#define ID_SELECT_HIGHLIGHTED            5248
#define ID_REMOVE_MATERIAL               5188
#define ID_ASSIGN_MATERIAL               5190
#define ID_DELETE_UNUSED_MATERIALS       5187
#define ID_DEPENDENCIES                  5260
#define ID_CHECK_SCENE                   5189
#define ID_CONVERT_TO_MESH               5249
#define ID_SMOOTH_MESH                   5250
#define ID_SUBDIVIDE_MESH                5251
#define ID_ADJUST_ALL_LIGHTS             5268
#define ID_EVALUATE_ALL_CSGS             5269
#define ID_UNEVALUATE_ALL_CSGS           5270
#define ID_SPARE_1                       5490
#define ID_SPARE_2                       5491
#define ID_SPARE_3                       5492
#define ID_SCENE_SETTINGS                5245
#define ID_MATERIAL_EDITOR               5191

; Rendering
#define ID_EXPORT                        5275
#define ID_RAYTRACE                      5276
#define ID_STOP_RENDERING                5277
#define ID_RENDER_OPTIONS                5278
#define ID_RESET_POV_COMMS               5280

; The window
#define ID_CREATE_TAB                    5263
#define ID_MODIFY_TAB                    5264
#define ID_SELECT_TAB                    5265
#define ID_EDIT_TAB                      5246
#define ID_EDIT_LAYERS                   5247
#define ID_SHOW_TOOLBAR                  5271
#define ID_SHOW_OBJECT_BAR               5272
#define ID_WINDOW_LAYOUT                 5273
#define ID_SHOW_NORMALS                  5281
#define ID_SHOW_MATERIAL_PROXIES         5282
#define ID_SHOW_LOCAL_AXES               5283
#define ID_CONFIGURATION                 5262
#define ID_TIP_OF_THE_DAY                5316
#define ID_HELP                          5313
#define ID_OPEN_WEB_PAGE                 5315
#define ID_ABOUT                         5314
