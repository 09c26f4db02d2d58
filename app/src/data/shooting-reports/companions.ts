import { removeCloudFolder } from '../cloud-storage/removeFromCloud'
import type { Companions } from '../companions'
import { dataProjects } from '../records/dataProjects'
import { reportBucket } from './services/uploadShootingReport'

/** Reports that were sent as links. */
export const companions: Companions = {
  async remove(_project, { reason, recordsOf }) {
    if (reason !== 'deleted') return
    for (const { id } of recordsOf(dataProjects)) await removeCloudFolder(reportBucket, id)
  },
}
