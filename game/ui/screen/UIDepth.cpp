/*
 * Sets or removes the override that orders a widget; a repeated lift reuses it and keeps the
 * pointer once that was allowed.
 */
#include "game/ui/screen/UIDepth.h"

#include "engine/scene/Classes.h"
#include "engine/ui/Canvas.h"

COMPONENT(UIDepth);

void UIDepth::SetDepth(Object& obj, int order, bool canClick) {
  if (auto* lift = obj.TryGet<OrderOverride>())
    lift->Set(order, canClick || lift->CatchesPointer());
  else
    obj.Add<OrderOverride>()->Set(order, canClick);
}

void UIDepth::RemoveDepth(Object& obj) {
  if (auto* lift = obj.TryGet<OrderOverride>()) Object::Destroy(*lift);
}
