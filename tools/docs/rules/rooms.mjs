// Each folder says what it is for: in the first sentence of its README, or in the first line of its front door.
import { isFile, isFolder, readText } from '../files.mjs'
import { openingOf, purposeOf, roomsIn } from '../rooms.mjs'

export const isAboutAll = true

const map = 'app/src/features/README.md'
const floors = ['features', 'core', 'data']

/** Which folders the table of areas names, floor by floor. */
function placedFolders() {
  const rows = [...readText(map).matchAll(/^\| [^|`]+ \| (`[^|]+)\| (`[^|]+)\| (`[^|]+)\|$/gm)]
  return rows.flatMap(([, ...cells]) =>
    cells.flatMap((cell, index) =>
      [...cell.matchAll(/`([^`]+)`/g)].map(([, name]) => `app/src/${floors[index]}/${name}`),
    ),
  )
}

export default function* rooms(documents) {
  for (const { path } of documents) {
    if (path.endsWith('README.md') && !openingOf(path))
      yield { path, line: 1, text: 'say in a sentence below the title what this folder is for' }
  }
  const placed = placedFolders()
  for (const { folder } of floors.flatMap((top) => roomsIn(`app/src/${top}`))) {
    const times = placed.filter((name) => name === folder).length
    if (times !== 1)
      yield { path: map, line: 1, text: `name ${folder} once in the table of areas, not ${times} times` }
    if (purposeOf(folder) || isFile(`${folder}/README.md`)) continue
    const [path, place] = isFile(`${folder}/index.ts`)
      ? [`${folder}/index.ts`, 'the first line, as a comment,']
      : [map, 'the table']
    yield { path, line: 1, text: `say in ${place} what ${folder} is for` }
  }
  for (const folder of new Set(placed)) {
    if (!isFolder(folder))
      yield { path: map, line: 1, text: `${folder} is gone: take it out of the table of areas` }
  }
}
