// Each folder says what it is for: in the first sentence of its README, or in the first line of its front door.
import { isFile } from '../files.mjs'
import { openingOf, purposeOf, roomsIn } from '../rooms.mjs'

export const isAboutAll = true

export default function* rooms(documents) {
  for (const { path } of documents) {
    if (path.endsWith('README.md') && !openingOf(path))
      yield { path, line: 1, text: 'say in a sentence below the title what this folder is for' }
  }
  for (const { folder } of ['features', 'data', 'core'].flatMap((top) => roomsIn(`app/src/${top}`))) {
    if (purposeOf(folder) || isFile(`${folder}/README.md`)) continue
    const [path, place] = isFile(`${folder}/index.ts`)
      ? [`${folder}/index.ts`, 'the first line, as a comment,']
      : ['app/src/features/README.md', 'the table']
    yield { path, line: 1, text: `say in ${place} what ${folder} is for` }
  }
}
