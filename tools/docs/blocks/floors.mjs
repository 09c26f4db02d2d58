// floors: which folder may import which.
import { floors } from '../../floors.mjs'
import { table } from '../code.mjs'

export default () =>
  table(
    ['Folder of `app/src`', 'Job'],
    floors.map(({ folders, job }) => [folders.map((folder) => `\`${folder}\``).join(', '), job]),
  )
