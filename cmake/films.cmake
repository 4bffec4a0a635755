# The target "films": the game, and the films of its skill page, which it makes of itself. They are made again when her
# moves, the two actors or the studio change, but not for every change of code. Where they can't be made the build goes
# on, and tries again the next time.
file(GLOB_RECURSE filmed CONFIGURE_DEPENDS
  content/Studio/[^.]* content/Effect/[^.]* content/Skeletons/MC/[^.]* content/Skeletons/QJSwordman/[^.]*)
foreach(file Config/MoveDemos.csv Config/AttackForms.csv Config/BulletTemplate.xml Config/ActorData/MC.xml
    Skeletons/MC.skeleton Skeletons/PaperFigure.skeleton Skeletons/QJSwordman.skeleton)
  list(APPEND filmed ${CONTENT_SOURCES}/${file})
endforeach()

add_custom_command(OUTPUT films.made DEPENDS ${filmed} game/devtools/SkillFilms.cpp
  COMMENT "Filming the moves of the skill page"
  COMMAND heroine --films "${CONTENT_BUILT}/SkillAni" && touch films.made || echo "The skill page will have no films.")
add_custom_target(films DEPENDS films.made)
add_dependencies(films heroine)
