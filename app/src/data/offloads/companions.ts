import type { Companions } from '../companions'

export const companions: Companions = {
  /** Forgets how far the project's cards had come. Their files stay on the drives. */
  async remove({ id }) {
    const { forgetJournal, listJournals } = await import('./services/copyJournal')
    for (const { id: copy, job } of await listJournals()) {
      if (job.projectId === id) await forgetJournal(copy)
    }
  },
}
