#!/usr/bin/env bash
# Takes icons out of their free sets into this folder: content/icons/add.sh ph/heart-fill game-icons/yarn
# The sets: ph (signs of the interface, MIT), game-icons (skills and states, CC BY 3.0), fluent-emoji-flat (things in colour, MIT).
# To look for one: https://icon-sets.iconify.design
set -euo pipefail
here=$(cd "$(dirname "$0")" && pwd)
sets=${TMPDIR:-/tmp}/pipkin-icon-sets
[ -d "$sets/node_modules" ] || npm install --silent --ignore-scripts --prefix "$sets" @iconify-json/ph@1.2.2 @iconify-json/game-icons@1.2.4 @iconify-json/fluent-emoji-flat@1.2.6 >/dev/null
node - "$sets/node_modules/@iconify-json" "$here" "$@" <<'JS'
const fs = require('fs'), [sets, here, ...names] = process.argv.slice(2);
for (const name of names) {
  const [set, icon] = name.split('/'), data = JSON.parse(fs.readFileSync(`${sets}/${set}/icons.json`));
  const found = data.icons[icon];
  if (!found) { console.error(`${set} has no icon '${icon}'.`); process.exitCode = 1; continue; }
  const width = found.width ?? data.width ?? data.height ?? 16, height = found.height ?? data.height ?? 16;
  fs.mkdirSync(`${here}/${set}`, { recursive: true });
  fs.writeFileSync(`${here}/${set}/${icon}.svg`, `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${found.body}</svg>\n`);
}
JS
