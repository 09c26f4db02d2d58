import type { Companions } from '../companions'

export const companions: Companions = {
  /** How far its cards had come. Their files stay on the drives. */
  async remove({ id }) {
    const { forgetJournal, listJournals } = await import('./services/copyJournal')
    for (const { id: copy, job } of await listJournals()) {
      if (job.projectId === id) await forgetJournal(copy)
    }
  },
}
