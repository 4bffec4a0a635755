/*
 * Sets up a separate scene object with a camera and feeds its picture to a page's raw image. The
 * constructor swaps the still image for the raw one and builds the stage, Update then passes the
 * camera's texture on, and Show switches the stage.
 */
#include "game/progression/pages/previews/Stage.h"

#include "engine/base/Fields.h"
#include "engine/scene/Layers.h"
#include "engine/scene/files/Template.h"
#include "engine/ui/Image.h"
#include "game/core/ResourceMgr.h"
#include "game/presentation/CameraParallax.h"

Stage::Stage(const std::string& templatePath, const Object& panel)
    : m_AnimationVedio(&panel.Child("animationVedio").Get<RawImage>()) {
  panel.Child("animation").SetActive(false);
  m_AnimationVedio->Self().SetActive(true);
  const auto stage = ResourceMgr::Instance().Load<Template>(templatePath);
  if (!stage) throw ContentError("there is no stage " + templatePath);
  m_Root = stage->Instantiate();
}

Stage::~Stage() {
  // The stage may already have gone with its scene.
  if (m_Root) m_Root->Destroy();
}

void Stage::Show(bool shown) const {
  if (m_Root) m_Root->SetActive(shown);
}

void Stage::Update() const {
  if (m_Root && m_AnimationVedio)
    m_AnimationVedio->SetTexture(m_Root->Child("Camera").Get<CameraToSprite>().m_Texture2D);
}

void Stage::PutInSight(Object& object) {
  object.m_Layer = Layers::Number("UI");
  // Goes down the whole tree as it is now; a child added later keeps its own layer.
  for (Object* child : object.Children()) PutInSight(*child);
}
