import { damageReports } from '@/data/records/damageReports'
import type { Companions } from '../companions'
import { damagePhotoFiles } from './services/damagePhotoFiles'

/** Photos go with their reports. */
export const companions: Companions = {
  async remove(_project, { reason, recordsOf }) {
    for (const { id } of recordsOf(damageReports))
      await damagePhotoFiles.forget(id, { isHereOnly: reason === 'elsewhere' })
  },
}
