#include "renderer/java/JavaCall.h"

using namespace vextral::java;

/// The arrays are Java's: the library must not take them over.
constexpr int kCopy = 1;

PLAIN_NATIVE(SmoothTriBag, 3);

NATIVE(jlong, CreateTriBag, jlong scene, jint nv, jdoubleArray vertices, jdoubleArray normals, jint nf, jintArray faces)
{
    return Forward(env, __func__, CreateTriBag, scene, Count{"nv", nv}, In("vertices", vertices, nv, 3),
                   InOrNull("normals", normals, nv, 3), Count{"nf", nf}, In("faces", faces, nf, 3), kCopy);
}

NATIVE(jlong, CreateTriBag2, jlong scene, jint nv, jdoubleArray vertices, jdoubleArray normals, jdoubleArray uvs,
       jint nf, jintArray faces)
{
    return Forward(env, __func__, CreateTriBag2, scene, Count{"nv", nv}, In("vertices", vertices, nv, 3),
                   InOrNull("normals", normals, nv, 3), InOrNull("uvs", uvs, nv, 3), Count{"nf", nf},
                   In("faces", faces, nf, 3), kCopy);
}

NATIVE(jlong, CreateTriBag3, jlong scene, jint nv, jdoubleArray vertices, jint nn, jdoubleArray normals, jint nt,
       jdoubleArray uvs, jint nf, jintArray vertex_faces, jintArray normal_faces, jintArray uv_faces)
{
    return Forward(env, __func__, CreateTriBag3, scene, Count{"nv", nv}, In("vertices", vertices, nv, 3),
                   Count{"nn", nn}, InOrNull("normals", normals, nn, 3), Count{"nt", nt}, InOrNull("uvs", uvs, nt, 3),
                   Count{"nf", nf}, In("vertex_faces", vertex_faces, nf, 3),
                   InOrNull("normal_faces", normal_faces, nf, 3), InOrNull("uv_faces", uv_faces, nf, 3), kCopy);
}

NATIVE(jlong, ModifyTriBag, jlong scene, jlong bag, jint nv, jdoubleArray vertices, jdoubleArray normals,
       jdoubleArray uvs, jint nf, jintArray faces)
{
    return Forward(env, __func__, ModifyTriBag, scene, bag, Count{"nv", nv}, In("vertices", vertices, nv, 3),
                   InOrNull("normals", normals, nv, 3), InOrNull("uvs", uvs, nv, 3), Count{"nf", nf},
                   In("faces", faces, nf, 3));
}

NATIVE(jlong, CreateLoopSurface, jlong scene, jint nv, jdoubleArray vertices, jint nf, jintArray faces3)
{
    return Forward(env, __func__, CreateLoopSurface, scene, Count{"nv", nv}, In("vertices", vertices, nv, 3),
                   Count{"nf", nf}, In("faces3", faces3, nf, 3));
}

NATIVE(jlong, CreateSplineMesh, jlong scene, jint type, jint nv, jdoubleArray vertices, jint np, jintArray patches16)
{
    return Forward(env, __func__, CreateSplineMesh, scene, type, Count{"nv", nv}, In("vertices", vertices, nv, 3),
                   Count{"np", np}, In("patches16", patches16, np, 16));
}

IDLE_NATIVE(void, ModifySplineMeshVertices, jlong, jlong, jdoubleArray);
