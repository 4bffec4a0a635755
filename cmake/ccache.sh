#!/bin/sh
# Compiles through ccache, whose results all work trees on a machine share.
export CCACHE_BASEDIR="${0%/cmake/*}" CCACHE_NOHASHDIR=1 CCACHE_SLOPPINESS=pch_defines,time_macros
for argument; do
  case $argument in *.gch) rm -f "$argument" ;; esac # or the old precompiled header would count as a part of the new one
done
exec ccache "$@"
