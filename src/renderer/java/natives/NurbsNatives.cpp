#include "renderer/java/JavaCall.h"

using namespace vextral::java;

PLAIN_NATIVE(AddNURBTrimCurve, 3);
PLAIN_NATIVE(SetNURBHint, 3);
PLAIN_NATIVE(SetNURBTesselationAngle, 3);
PLAIN_NATIVE(SetNURBMinTesselationDist, 3);
PLAIN_NATIVE(SetNURBTesselationTris, 3);
PLAIN_NATIVE(SetNURBTesselationStrategy, 3);
PLAIN_NATIVE(TesselateNURB, 2);
PLAIN_NATIVE(TesselateNURBUniform, 2);
PLAIN_NATIVE(SetSplineDomain, 4);
PLAIN_NATIVE(LimitSplineDomain, 4);
PLAIN_NATIVE(SetSplineMate, 3);
PLAIN_NATIVE(SetSplineNURB, 3);
PLAIN_NATIVE(DeleteSpline, 2);
PLAIN_NATIVE(DeleteAllSplines, 1);
PLAIN_NATIVE(UntesselateAllSplines, 1);

NATIVE(jlong, CreateNURB, jlong scene, jint u_order, jint u_count, jint v_order, jint v_count, jdoubleArray u_knots,
       jdoubleArray v_knots, jdoubleArray points4)
{
    return Forward(
        env, __func__, CreateNURB, scene, Count{"u_order", u_order}, Count{"u_count", u_count},
        Count{"v_order", v_order}, Count{"v_count", v_count}, In("u_knots", u_knots, int64_t(u_order) + u_count),
        In("v_knots", v_knots, int64_t(v_order) + v_count), In("points4", points4, int64_t(u_count) * v_count, 4));
}

NATIVE(jlong, CreateNURB2, jlong scene, jint u_order, jint u_count, jint v_order, jint v_count, jdoubleArray u_knots,
       jdoubleArray v_knots, jdoubleArray points3)
{
    return Forward(
        env, __func__, CreateNURB2, scene, Count{"u_order", u_order}, Count{"u_count", u_count},
        Count{"v_order", v_order}, Count{"v_count", v_count}, In("u_knots", u_knots, int64_t(u_order) + u_count),
        In("v_knots", v_knots, int64_t(v_order) + v_count), In("points3", points3, int64_t(u_count) * v_count, 3));
}

NATIVE(void, AddTrimCurve, jlong scene, jlong surface, jint n, jdoubleArray points3)
{
    Forward(env, __func__, AddTrimCurve, scene, surface, Count{"n", n}, In("points3", points3, n, 3));
}

NATIVE(void, EvaluateNURBPoint, jlong scene, jlong prim, jdouble u, jdouble v, jdoubleArray point3,
       jdoubleArray normal3)
{
    Forward(env, __func__, EvaluateNURBPoint, scene, prim, u, v, Out("point3", point3, 3), Out("normal3", normal3, 3));
}

NATIVE(jlong, CreateSpline, jlong scene, jint kind, jint n, jdoubleArray points4)
{
    return Forward(env, __func__, CreateSpline, scene, kind, Count{"n", n}, In("points4", points4, n, 4));
}

NATIVE(jlong, CreateNURBSpline, jlong scene, jint order, jint n, jdoubleArray knots, jdoubleArray points4)
{
    return Forward(env, __func__, CreateNURBSpline, scene, Count{"order", order}, Count{"n", n},
                   In("knots", knots, int64_t(order) + n), In("points4", points4, n, 4));
}

NATIVE(jlong, CreateNURBSpline2, jlong scene, jint order, jint n, jdoubleArray knots, jdoubleArray points3)
{
    return Forward(env, __func__, CreateNURBSpline2, scene, Count{"order", order}, Count{"n", n},
                   In("knots", knots, int64_t(order) + n), In("points3", points3, n, 3));
}

IDLE_NATIVE(void, ModifyNURB2Vertices, jlong, jlong, jdoubleArray);
IDLE_NATIVE(void, GetSplineDomain, jlong, jlong, jdoubleArray, jdoubleArray);
