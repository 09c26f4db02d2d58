import type { Companions } from '../companions'
import { deleteProjectFiles } from './projectFiles'

/** Pictures that its records name. */
export const companions: Companions = {
  async remove({ id }, { reason }) {
    if (reason === 'deleted') await deleteProjectFiles(id)
  },
}
