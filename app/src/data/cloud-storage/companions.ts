import type { Companions } from '../companions'
import { findMirroredFile } from './mirroredFiles'
import { deleteProjectFiles } from './projectFiles'

/** Pictures that its records name. Mirrored files of other records are found here, too. */
export const companions: Companions = {
  async remove({ id }, { reason }) {
    if (reason === 'deleted') await deleteProjectFiles(id)
  },
  findFile: findMirroredFile,
}
