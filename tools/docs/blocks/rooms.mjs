// rooms FOLDER: the folders in it, in their own words.
import { table, words } from '../code.mjs'
import { Problem, pathFrom } from '../documents.mjs'
import { isFile, isFolder } from '../files.mjs'
import { purposeOf, roomsIn } from '../rooms.mjs'

export default ([place], { path }) => {
  const folder = [place, `app/src/${place}`].find(isFolder)
  if (!folder) throw new Problem(`there is no folder ${place}`)
  return table(
    ['Folder', 'What it is for'],
    roomsIn(folder).map(({ name, folder }) => {
      const readme = `${folder}/README.md`
      return [
        isFile(readme) ? `[\`${name}\`](${pathFrom(path, readme)})` : `\`${name}\``,
        words(purposeOf(folder)),
      ]
    }),
  )
}
