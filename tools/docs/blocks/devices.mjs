// devices: the files of the device catalogue. The devices themselves are too many for a document that people edit.
import { table } from '../code.mjs'
import { filesBelow, readJson } from '../files.mjs'

const folder = 'app/src/data/devices/catalog'

/** Some categories have their devices in groups. */
const groupsIn = (category) => (Object.keys(category).length === 1 ? Object.values(category)[0] : category)

export default () =>
  table(
    ['File', 'For example'],
    filesBelow(folder, /\.json$/)
      .filter((file) => !file.includes('/reference/') && !Array.isArray(Object.values(readJson(file))[0]))
      .sort()
      .map((file) => {
        const devices = Object.keys(groupsIn(Object.values(readJson(file))[0]))
        return [`\`${file.slice(folder.length + 1)}\``, devices.slice(0, 2).join(', ')]
      }),
  )
