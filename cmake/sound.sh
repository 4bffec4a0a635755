#!/usr/bin/env bash
# sound.sh RECIPE OUT: makes a sound, packed when OUT ends in .ogg. A recipe's lines say, in sox's own words (man sox):
#   stereo          two channels instead of one
#   synth …         a layer; all layers sound together
#   all …           what is done to the whole
#   loop SECONDS    the end passes over into the beginning, for a sound that goes round and round
# A tune is written in steps of equal length:
#   step SECONDS
#   voice STEPS …   a layer: how NOTE sounds, which rings for so many steps at the most
#   notes D4 . F4   what that voice plays, a word a step; a dot is none, and bars | are for the eye
#                   (a voice without any plays those of the voice before it)
#   at STEP …       where that voice begins, each time anew; without this, once at 0
#   round STEPS     the tune's length; what still rings then is heard at its beginning
set -euE
export LC_ALL=C # or awk would write 1,5 where the language does, and sox read 1
recipe=$(realpath "$1") out=$(realpath "$2") number=0 channels=1 layers=() step=0 voice=() notes=() before=() entries=()
work=$(mktemp -d)
trap 'rm -r "$work"' EXIT
trap 'echo "$recipe:$number: this line makes no sound" >&2' ERR
cd "$work" # sox hands its pipes to a shell, in which a path might fall apart

# Notes that lie the voice's steps apart never overlap, so each such lane is its notes one after the other.
sing() {
  ((${#voice[@]} == 0)) && return
  ((${#notes[@]} == 0)) && notes=("${before[@]}")
  local rings=${voice[0]} lanes=() lane at note row
  for ((lane = 0; lane < rings && lane < ${#notes[@]}; lane++)); do
    row=()
    for ((at = lane; at < ${#notes[@]}; at += rings)); do
      note=${notes[at]}
      row+=("$number-$note.wav")
      [[ -e ${row[-1]} ]] && continue
      local sound=("${voice[@]:1}")
      [[ $note == . ]] && sound=(synth 0.01 sine 1 vol 0)
      sox -V1 -r 44100 -n -b 32 -c 1 "${row[-1]}" "${sound[@]//NOTE/$note}" gain -12 \
        pad 0 $((rings * step))s trim 0 $((rings * step))s
    done
    lanes+=(-v 1 "|sox ${row[*]} -p pad $((lane * step))s")
  done
  sox -m "${lanes[@]}" -b 32 "voice-$number.wav"
  for at in "${entries[@]}"; do layers+=("|sox voice-$number.wav -p pad $((at * step))s"); done
  before=("${notes[@]}") notes=() voice=()
}

whole() {
  sing
  ((${#layers[@]} == 0)) && return
  if ((${#layers[@]} == 1)); then sox "${layers[0]}" all.wav; else sox -m "${layers[@]}" all.wav; fi
  layers=()
}

while read -ra words; do
  number=$((number + 1))
  case ${words[0]-} in
    '' | '#'*) ;;
    stereo) channels=2 ;;
    synth)
      layers+=($number.wav)
      sox -n -r 44100 -b 32 -c $channels $number.wav "${words[@]}" ;;
    step) step=$(awk "BEGIN { print int(${words[1]} * 44100) }") ;;
    voice)
      sing
      voice=("${words[@]:1}") entries=(0) ;;
    at) entries=("${words[@]:1}") ;;
    notes) for note in "${words[@]:1}"; do [[ $note == '|' ]] || notes+=("$note"); done ;;
    round)
      whole
      length=$(awk "BEGIN { printf \"%.5f\", ${words[1]} * $step / 44100 }")
      sox -V1 all.wav begin.wav pad 0 "$length" trim 0 "$length"
      sox -V1 all.wav end.wav pad 0 "$length" trim "$length" "$length"
      sox -m -v 1 begin.wav -v 1 end.wav all.wav ;;
    all)
      whole
      sox all.wav next.wav "${words[@]:1}"
      mv next.wav all.wav ;;
    loop)
      whole
      sox all.wav end.wav trim "-${words[1]}" fade q 0 "${words[1]}" "${words[1]}"
      sox all.wav begin.wav trim 0 "-${words[1]}" fade q "${words[1]}"
      sox -m -v 1 begin.wav -v 1 end.wav all.wav ;;
    *) false ;;
  esac
done <"$recipe"
whole
if [[ $out == *.ogg ]]; then sox all.wav -C 6 "$out"; else sox all.wav -b 16 "$out"; fi
