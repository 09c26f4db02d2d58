import { type FeedConfig, feedEntries } from '../../../common/calendar/feed'
import { icsEvents } from '../../../common/calendar/icsEvents'
import { toIcsFile, writeIcs } from '../../../common/calendar/writeIcs'
import { cutPeriods } from './cutPeriods'
import { readFeedRecords } from './readFeedRecords'

const names: Record<string, readonly [english: string, german: string]> = {
  prep: ['Prep', 'Prep'],
  shooting: ['Shooting', 'Dreh'],
  return: ['Return', 'Rückgabe'],
  travel: ['Travel', 'Reise'],
  rental_out: ['Out', 'Verliehen'],
  rental_in: ['Back', 'Zurück'],
  maintenance: ['Maintenance', 'Wartung'],
  purchase: ['Purchase', 'Kauf'],
  repair: ['Repair', 'Reparatur'],
  project_use: ['In use', 'Im Einsatz'],
  subrental: ['Sub-rental', 'Untervermietung'],
  pickup: ['Pickup', 'Abholung'],
  bring_back: ['Return', 'Rückgabe'],
  gear: ['Gear', 'Gear'],
}

/** A calendar feed as other applications read it. */
export function feedFile(
  calendarName: string,
  config: FeedConfig,
  stored: Readonly<Record<string, unknown>>,
): string {
  const words = (type: string) => names[type]?.[config.language === 'de' ? 1 : 0] ?? type
  const read = readFeedRecords(stored)
  const records = { ...read, projects: cutPeriods(read.projects) }
  const entries = feedEntries(records, config, words)
  const events = icsEvents(entries, records.calendarEvents, words, config.timeZone)
  return toIcsFile(writeIcs(events, { calendarName, description: '', feed: config }))
}
