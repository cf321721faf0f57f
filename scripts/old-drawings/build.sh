#!/bin/bash
# Builds what reads old drawings, src/desktop/main/oldDrawings/built/, from Debian's source packages.
# Run it as root on Debian after a change in this folder, and commit what it writes.
set -euo pipefail
here=$(cd "$(dirname "$0")" && pwd)
target=$here/../../src/desktop/main/oldDrawings/built
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
chmod 755 "$work"
cd "$work"

apt-get update -qq
DEBIAN_FRONTEND=noninteractive apt-get install -qq -y --no-install-recommends emscripten libboost-dev dpkg-dev

# The sources come from where the machine gets its packages, with Debian's patches.
. /etc/os-release
mirror=$(sed -n 's/^URIs: //p' /etc/apt/sources.list.d/debian.sources | head -n 1)
mkdir -p lists/partial
echo "deb-src [signed-by=/usr/share/keyrings/debian-archive-keyring.gpg] $mirror $VERSION_CODENAME main" >sources.list
apt=(apt-get -qq -o "Dir::Etc::sourcelist=$work/sources.list" -o Dir::Etc::sourceparts=/dev/null
  -o "Dir::State::lists=$work/lists" -o Dir::Cache::pkgcache= -o Dir::Cache::srcpkgcache=)
"${apt[@]}" update
"${apt[@]}" source libvisio librevenge libxml2 zlib
visio=$(echo "$work"/libvisio-*/) revenge=$(echo "$work"/librevenge-*/)
xml=$(echo "$work"/libxml2-*/) zlib=$(echo "$work"/zlib-*/)

# Numbers up to 2^32 don't fit into a long here.
sed -i 's/lexical_cast<long,/lexical_cast<long long,/' "$visio"/src/lib/libvisio_xml.cpp

# Debian's emscripten has a frozen cache, and a Node.js from elsewhere doesn't find Debian's acorn.
export EM_FROZEN_CACHE=0 NODE_PATH=/usr/share/nodejs
mkdir include objects xml
ln -s /usr/include/boost include/boost
(
  cd xml
  emconfigure "$xml/configure" --host=wasm32-unknown-linux --disable-shared --with-minimum --with-tree --with-reader \
    --with-push --with-sax1 --with-output
  emmake make -j"$(nproc)" ACLOCAL=: AUTOMAKE=: AUTOCONF=: AUTOHEADER=: libxml2.la
) >xml.log 2>&1 || { tail xml.log; exit 1; }

export flags="-Os -fexceptions -DNDEBUG -I$work/include -I$here -I$revenge/inc -I$visio/inc -I$zlib -I$xml/include -I$work/xml/include"
ls "$visio"/src/lib/*.cpp "$revenge"/src/lib/*.cpp "$here"/*.cpp "$zlib"/{adler32,crc32,inflate,inffast,inftrees,zutil}.c |
  xargs -P"$(nproc)" -I{} sh -c 'case {} in
    *.c) emcc -Os -c {} -o objects/$(basename {}).o ;;
    *) em++ -std=c++17 $flags -c {} -o objects/$(basename {}).o ;;
  esac'
em++ -Os -fexceptions objects/*.o xml/.libs/libxml2.a -o reader.js --extern-post-js "$here/thread.js" \
  -sMODULARIZE=1 -sEXPORT_NAME=createReader -sSINGLE_FILE=1 -sENVIRONMENT=node -sNODEJS_CATCH_EXIT=0 -sNODEJS_CATCH_REJECTION=0 \
  -sALLOW_MEMORY_GROWTH=1 -sFILESYSTEM=0 -sDYNAMIC_EXECUTION=0 -sEXPORTED_FUNCTIONS=_malloc,_convertVSDToSVG_JS

mkdir -p "$target"
cp reader.js "$target"
{
  echo "reader.js is made by scripts/old-drawings/build.sh from these source packages of Debian:"
  ls -- *.dsc | sed 's/\.dsc$//; s/^/  /'
  echo "and with the libraries of emscripten. Their licences follow."
  for file in "$visio" "$revenge" "$xml" "$zlib"; do printf '\n\n%s\n\n' "=== $(basename "$file")" && cat "$file/debian/copyright"; done
  printf '\n\n=== emscripten\n\n' && cat /usr/share/doc/emscripten/copyright
} >"$target/LICENCES.txt"
ls -l "$target"
