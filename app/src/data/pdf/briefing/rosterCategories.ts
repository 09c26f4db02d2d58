import type { RosterEntry } from './briefingData'

/** The groups of the list, in the order in which a camera is built. */
export const rosterCategories: Readonly<Record<string, RosterEntry['label']>> = {
  camera: ['briefing.roster.camera', 'Camera'],
  monitoring: ['briefing.roster.monitoring', 'Monitoring'],
  lensControl: ['briefing.roster.lensControl', 'Lens control'],
  power: ['briefing.roster.power', 'Power'],
  support: ['briefing.roster.support', 'Support'],
}
