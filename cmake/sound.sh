#!/usr/bin/env bash
# sound.sh RECIPE OUT: makes a sound. A recipe's lines say, in sox's own words (man sox):
#   stereo          two channels instead of one
#   synth …         a layer; all layers sound together
#   all …           what is done to the whole
#   loop SECONDS    the end passes over into the beginning, for a sound that goes round and round
set -euE
recipe=$1 out=$2 number=0 channels=1 layers=()
work=$(mktemp -d)
trap 'rm -r "$work"' EXIT
trap 'echo "$recipe:$number: this line makes no sound" >&2' ERR

whole() {
  ((${#layers[@]} == 0)) && return
  if ((${#layers[@]} == 1)); then mv "${layers[0]}" "$work/all.wav"; else sox -m "${layers[@]}" "$work/all.wav"; fi
  layers=()
}

while read -ra words; do
  number=$((number + 1))
  case ${words[0]-} in
    '' | '#'*) ;;
    stereo) channels=2 ;;
    synth)
      layers+=("$work/$number.wav")
      sox -n -r 44100 -b 32 -c $channels "$work/$number.wav" "${words[@]}" ;;
    all)
      whole
      sox "$work/all.wav" "$work/next.wav" "${words[@]:1}"
      mv "$work/next.wav" "$work/all.wav" ;;
    loop)
      whole
      sox "$work/all.wav" "$work/end.wav" trim "-${words[1]}" fade q 0 "${words[1]}" "${words[1]}"
      sox "$work/all.wav" "$work/begin.wav" trim 0 "-${words[1]}" fade q "${words[1]}"
      sox -m -v 1 "$work/begin.wav" -v 1 "$work/end.wav" "$work/all.wav" ;;
    *) false ;;
  esac
done <"$recipe"
whole
sox "$work/all.wav" -b 16 "$out"
