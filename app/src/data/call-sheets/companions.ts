import type { Companions } from '../companions'
import { takeDownCallSheets } from './services/takeDownCallSheets'

export const companions: Companions = {
  /** Whoever leaves a project has published its sheets for others, who still need them. */
  async remove(project, { reason }) {
    if (reason === 'deleted') await takeDownCallSheets(project)
  },
}
