/*
 * Puts the figure of a monster on a stage and lets it stand idle. Play hides the former figure,
 * takes the next one from LoadMonster, gives it an animation on its skeleton and leaves the start
 * of the clip to StandIdle. Figures are kept by id in monsterList, so showing one again just
 * switches it on.
 */
#include "game/progression/pages/previews/PlayAniBySpine.h"

#include "engine/physics/Body.h"
#include "engine/scene/files/Template.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/core/ResourceMgr.h"
#include "game/core/Util.h"
#include "game/presentation/effects/Shadow.h"
#include "game/progression/collections/MonsterReadData.h"
#include "game/tables/BaseDataMananger.h"

namespace {

Task StandIdle(Component& /*owner*/, Ref<SpineAnimation> figure, Vector3 place) {
  figure->Self().SetPosition(place);
  co_await NextFrame();
  // A frame has passed, in which the figure may have been destroyed.
  if (figure) figure->Play("W1_idle_1", true);
}

}

PlayAniBySpine::PlayAniBySpine(Component& page, bool isMonsterPanel)
    : m_Page(&page), m_Stage("UI/MonsterShow", page.Self().Child(isMonsterPanel ? "infoPanel" : "skillPanel")) {}

void PlayAniBySpine::Play(int id) {
  if (!m_Stage.Stands()) return;
  ToolBox::SetActiveSafe(m_CurMonster.Get(), false);
  m_Stage.Show(true);
  m_CurMonster = LoadMonster(id);
  // The stage is already shown and the former figure hidden, so a failed load leaves it empty.
  if (!m_CurMonster) return;
  m_CurMonster->SetActive(true);

  auto* figure = m_CurMonster->GetOrAdd<SpineAnimation>();
  figure->SetSkeleton(m_CurMonster->TryGetBelow<Skeleton>());
  figure->Init({});  // nothing that happens in its clips matters here
  StandIdle(*m_Page, figure, m_Stage.BornPoint());
}

Object* PlayAniBySpine::LoadMonster(int id) {
  // Failed loads aren't entered, so they are tried again at the next call.
  if (const auto made = monsterList.find(id); made != monsterList.end()) return made->second.Get();
  const MonsterReadInfo& row = BaseDataMananger::Instance().GetMonsterReadInfo(id);
  if (row.name.empty()) return nullptr;
  const auto actor = ResourceMgr::Instance().Load<Template>(ResourceType::Actor, row.name, row.name);
  if (!actor) return nullptr;

  Object* monster = actor->Instantiate(&m_Stage.Root());
  // Nothing need hold the figure up, so it must not fall; one without a body needs no change.
  if (auto* body = monster->TryGet<Body>()) body->SetGravityScale(0);
  monster->SetScale({row.scale, row.scale, 1});
  Shadow::Create(*monster);
  ToolBox::SetActiveSafe(monster->TryChild("HPBar"), false);
  // Reaches just the children present at this moment, so it follows the steps that build the
  // figure.
  Stage::PutInSight(*monster);
  monsterList[id] = monster;
  return monster;
}

void PlayAniBySpine::Close() {
  HideShow();
  Clear();
}
