/*
 * Hands a list of script command names to ScriptMgr::NotBuilt while static objects are set up, so
 * no other code has to call anything here for it to happen.
 */
#include "game/core/script/ScriptMgr.h"

static const bool registered = ScriptMgr::NotBuilt(
    {"setWeather",      "directionBlur",    "stunBlur",        "exposure",          "grayscale",
     "contrast",        "saturation",       "invert",          "motionBlur",        "setGhostEffect",
     "showShadow",      "yinShen",          "hideObj",         "recoverAllHideObj", "fadeObject",
     "fadeSceneSprite", "sceneObjEnable",   "lockDyingEff",    "showUIIcon",        "showSceneTips",
     "showEndTips",     "sceneBlackEffect", "setBossHPActive", "fadeMCUI",          "showNameCard"});
