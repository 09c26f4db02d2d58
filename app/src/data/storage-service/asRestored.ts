import { isClosedRecord } from '@/data/changes'
import { recordKinds } from '@/data/records'
import { cashRegisters } from '@/data/records/cashRegisters'
import { contracts } from '@/data/records/contracts'
import { damageReports } from '@/data/records/damageReports'
import { dataProjects } from '@/data/records/dataProjects'
import { offloads } from '@/data/records/offloads'
import { type Preferences, preferences } from '@/data/records/preferences'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { projects } from '@/data/records/projects'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { type DayCard, type ShootingDay, shootingDays } from '@/data/records/shootingDays'
import { transferSessions } from '@/data/records/transferSessions'
import { isEqual } from '@/shared/utils/difference'
import { mapList, withFields } from '@/shared/utils/shape'
import type { Project } from '@/types'

interface Deletable {
  deleted?: boolean
  deletedAt?: string | null
}

type AsRestored<T> = (older: T, present: T) => T

const higher = <T extends string | number | null | undefined>(one: T, other: T): T =>
  (one ?? '') > (other ?? '') ? one : other

/** Versions that were kept since then are out on paper, and so are their numbers. */
function withVersionsSince(older: Project, present: Project): Project {
  const { versionHistory = [], version = 1, versionStarts, baseline } = present
  if (!versionHistory.length || version < (older.version ?? 1)) return older
  const known = new Set(versionHistory.map(({ id }) => id))
  const gone = (older.versionHistory ?? []).filter(({ id }) => !known.has(id))
  const { lastExportedAt, lastExportedVersion } = present
  return withFields(older, {
    versionHistory: [...gone, ...versionHistory],
    version,
    versionStarts,
    baseline,
    lastExportedAt,
    lastExportedVersion,
  })
}

/** Takes and cards that were noted since then: what was shot is there, whatever a copy says. */
function withRowsSince<Row extends { id: string }>(older: Row[] = [], present: Row[] = []): Row[] {
  const known = new Set(older.map(({ id }) => id))
  const since = present.filter(({ id }) => !known.has(id))
  return since.length ? [...older, ...since] : older
}

/** A shooting day with the cards that were noted since then, and the report that others have got. */
export const dayWithCardsSince = (older: ShootingDay, { sentReport, cards }: ShootingDay): ShootingDay =>
  withFields(older, { sentReport, cards: withRowsSince(older.cards, cards) })

/**
 * Cards as they are called now, and as another application was given them: by an earlier name somebody would format one that
 * was never copied.
 */
const withNamesOfNow = (older: DayCard[] = [], present: DayCard[] = []): DayCard[] =>
  mapList(older, (card) => {
    const now = present.find(({ id }) => id === card.id)
    if (!now) return card
    const { cardLabel, reelNumber, reelOverridden, cameraLetter, cameraName, handedOff } = now
    return withFields(card, { cardLabel, reelNumber, reelOverridden, cameraLetter, cameraName, handedOff })
  })

/** The crew goes on reading what is published by now, and only its sheet can take that down. */
function withPublishedSince(older: CallSheet[] = [], present: CallSheet[] = []): CallSheet[] {
  const sheets = mapList(older, (sheet) => {
    const now = present.find(({ id }) => id === sheet.id)
    return now ? withFields(sheet, { published: now.published, _withdrawn: now._withdrawn }) : sheet
  })
  return withRowsSince(
    sheets,
    present.filter(({ published }) => published),
  )
}

/** An older copy of a project with what has left the house since. */
export const projectAsRestored: AsRestored<Project> = (older, present) => {
  const callSheets = withPublishedSince(older.callSheets, present.callSheets)
  const cameraLogs = withRowsSince(older.cameraLogs, present.cameraLogs)
  const lists = { ...(callSheets.length && { callSheets }), ...(cameraLogs.length && { cameraLogs }) }
  return withVersionsSince(withFields(older, lists), present)
}

const isSettled = ({
  renter_signature,
  invoice_number,
  issuedInvoices,
  deliveryNote,
  returnNote,
  deliveryNotes = [],
  returnNotes = [],
}: RentalTransaction): boolean =>
  Boolean(renter_signature || invoice_number || issuedInvoices?.length) ||
  [deliveryNote, returnNote, ...deliveryNotes, ...returnNotes].some((note) => note?.finalizedAt)

const preferencesAsRestored: AsRestored<Preferences> = (older, present) =>
  withFields(older, {
    lastRentalQuote: higher(older.lastRentalQuote, present.lastRentalQuote),
    lastRentalInvoice: higher(older.lastRentalInvoice, present.lastRentalInvoice),
    ...(present.erasedContacts && {
      erasedContacts: { ...older.erasedContacts, ...present.erasedContacts },
    }),
  })

/** Kinds in which something may have happened since that no copy takes back. */
const rules = new Map<string, AsRestored<object>>()
const define = <T extends object>(kind: { key: string; read?: (stored: T) => T }, rule: AsRestored<T>) =>
  rules.set(kind.key, rule as unknown as AsRestored<object>)

define(projects, projectAsRestored)
define(preferences, preferencesAsRestored)
define(cashRegisters, (older, present) =>
  withFields(older, { closedUntil: higher(older.closedUntil, present.closedUntil) }),
)
define(shootingDays, (older, present) =>
  dayWithCardsSince(withFields(older, { cards: withNamesOfNow(older.cards, present.cards) }), present),
)
// Others have got these, and go by them.
define(contracts, (older, present) =>
  present.status === 'draft' && !present.signedVersions?.length ? older : present,
)
define(damageReports, (older, present) => ((present.status ?? 'draft') === 'draft' ? older : present))
define(rentalTransactions, (older, present) => (isSettled(present) ? present : older))
// What was copied lies on the drives, and a drive that was lost since is not back.
define(offloads, (_, present) => present)
define(transferSessions, (_, present) => present)
define(dataProjects, (older, { drives, lostDrives }) => withFields(older, { drives, lostDrives }))

/**
 * What a restore puts in the place of a record: the older copy, with what no copy can take back, such as a signature or a
 * number on paper. What is closed by now stays as it is, unless it was deleted.
 */
export function asRestored<T extends object>(key: string, older: T, present: T): T {
  if (isEqual(older, present)) return present
  const isClosed = isClosedRecord(recordKinds.get(key), present)
  const restored = isClosed ? present : (rules.get(key)?.(older, present) ?? older)
  if (restored !== present) return restored as T
  const { deleted, deletedAt } = older as Deletable
  return withFields<Deletable>(present, { deleted, deletedAt }) as T
}
