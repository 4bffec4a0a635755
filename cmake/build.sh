#!/usr/bin/env bash
# build.sh FOLDER TYPE TARGET: installs the packages that are missing and builds TARGET in build/FOLDER.
set -eu
cd -P "$(dirname "${BASH_SOURCE[0]}")/.."

mapfile -t needed < <(grep '^[a-z]' cmake/packages.txt)
installed=" $(dpkg-query -W -f '${db:Status-Abbrev}${Package} ' "${needed[@]}" 2>/dev/null || true)"
missing=()
for package in "${needed[@]}"; do
  [[ $installed == *" ii $package "* ]] || missing+=("$package")
done
if ((${#missing[@]})); then
  echo "Installing ${missing[*]}"
  root=()
  ((EUID == 0)) || root=(sudo)
  apt=("${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -qq -o DPkg::Lock::Timeout=600)
  "${apt[@]}" update || true
  "${apt[@]}" install --no-install-recommends "${missing[@]}" >/dev/null
fi

# Two builds in one folder would break each other, so the second waits.
mkdir -p "build/$1"
exec {lock}>"build/$1/lock"
flock "$lock"
# What CMake writes holds only where it was written, so a game that was moved or copied since begins anew.
[ -f "build/$1/build.ninja" ] && grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "build/$1/CMakeCache.txt" ||
  cmake --fresh -S . -B "build/$1" -G Ninja -DCMAKE_BUILD_TYPE="$2" >/dev/null
# Each compiler takes up to a gigabyte, so fewer run where memory is short.
jobs=$(awk '/^MemAvailable:/ { print int(($2 / 1024 - 500) / 1100) + 1 }' /proc/meminfo)
limit=()
((jobs >= $(nproc))) || limit=(--parallel "$jobs")
cmake --build "build/$1" --target "$3" "${limit[@]}"
