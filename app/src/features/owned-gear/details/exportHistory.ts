/*
 * Writes the history of one item as a CSV file with a row for each entry of listGearHistory.
 * exportHistory first loads the records it needs, then describe gives each entry its kind, notes,
 * place and any sums of its own, while a rental gets its income from the item's share in it.
 * Income in a foreign currency goes to the notes, which keeps the income column fit for adding up.
 * A failure at any step, from loading to saving, ends in one log entry and one message.
 */
import { toDay } from '@common/wallTime'
import { readRentalOnQuotes } from '@/core/quotes'
import { getLoaded, getRecords, loadRecords } from '@/core/records'
import { isMaintenance, readMaintenance } from '@/core/rental'
import { earnedWith, gearSharesOf, isInOwnCurrency } from '@/data/analytics'
import { typeLabel } from '@/data/calendar'
import { damageTypeName } from '@/data/damage-reports'
import { maintenanceLabel } from '@/data/owned-gear/maintenanceLabel'
import { asSold } from '@/data/quotes'
import { customerQuotes } from '@/data/records/customerQuotes'
import { damageReports } from '@/data/records/damageReports'
import { invoices } from '@/data/records/invoices'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { timelineEvents } from '@/data/records/timelineEvents'
import { netOf } from '@/data/rental'
import { getLocale, translate as t } from '@/i18n'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { formatCurrency } from '@/shared/utils/currency'
import { formatDate } from '@/shared/utils/dates'
import { buildCsv, csvBlob, spreadsheetForm } from '@/shared/utils/io/buildCsv'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import { saveFile } from '@/shared/utils/io/saveFile'
import { placeNames } from '../list/gearFacts'
import { type GearHistoryEntry, listGearHistory } from './listGearHistory'

/** What somebody did to the item, what it cost, and for which project it was away. */
function describe(entry: GearHistoryEntry, nameOf: (id: string) => string) {
  // Each case returns just the fields it has. exportHistory fills the gaps with defaults, so a new
  // kind needs a case here but no change to the columns.
  switch (entry.kind) {
    case 'project':
      return { kind: t('ownedGear.table.shoot', 'Shoot'), place: nameOf(entry.id) }
    case 'rental':
      return { kind: t('ownedGear.rentedOut', 'Rented out'), place: nameOf(entry.id) }
    case 'report':
      return {
        kind: t('damageReports.one', 'Damage report'),
        notes: damageTypeName(t, entry.report.damage_type),
      }
    case 'maintenance':
      return { kind: maintenanceLabel(t, entry.work.type), notes: entry.work.notes }
    case 'event': {
      const { event } = entry
      const { event_type, cost, revenue, notes, project_id } = event
      // An event that isn't maintenance passes on its revenue; the maintenance branch below leaves
      // it out, so such a row has no income. In both, an event without a project_id looks up an
      // empty id and gets no place unless one is listed under it.
      if (!isMaintenance(event))
        return { kind: typeLabel(event_type), notes, cost, revenue, place: nameOf(project_id ?? '') }
      const work = readMaintenance(event)
      return {
        kind: work.type === 'calibration' ? maintenanceLabel(t, work.type) : typeLabel(work.type),
        notes: [work.provider, work.notes].filter(Boolean).join(', '),
        cost,
        place: nameOf(project_id ?? ''),
      }
    }
  }
}

/** Francs don't add up with the other sums of their column: they stand beside it. */
const foreignIncome = (rental: RentalTransaction, gearId: string): string =>
  isInOwnCurrency(rental)
    ? ''
    : formatCurrency(netOf(rental) * (gearSharesOf(rental).get(gearId) ?? 0), rental.currency)

/**
 * Reads the rental together with its quotes and the invoices linked to it, and gives undefined
 * when that yields no result. It takes quotes and invoices from getLoaded, so exportHistory has to
 * await loadRecords for both first.
 */
const soldFor = (rental: RentalTransaction) =>
  readRentalOnQuotes(
    rental,
    getLoaded(customerQuotes),
    getLoaded(invoices).filter(({ linkedSubrentalId }) => linkedSubrentalId === rental.id),
  )?.sold

/** Saves what an item went through as a table, for the tax adviser. */
export async function exportHistory(item: ListedGear): Promise<void> {
  try {
    // Must finish before the records are read below, or the table could miss events and the sums
    // could miss quotes or invoices. If one of the three fails to load, the catch takes over and
    // no partial file is saved.
    await Promise.all([timelineEvents, customerQuotes, invoices].map((kind) => loadRecords(kind)))
    const records = {
      projects: getRecords(projects),
      rentalTransactions: getRecords(rentalTransactions),
      timelineEvents: getRecords(timelineEvents),
      damageReports: getRecords(damageReports),
      ownedGear: getRecords(ownedGear),
    }
    const names = placeNames(t, records.projects, records.rentalTransactions)
    // Separator and number format come as a pair from the locale, so the figures suit the
    // separator that buildCsv is given.
    const { separator, figure } = spreadsheetForm(getLocale())
    const rows = listGearHistory(item, records).map((entry) => {
      // What is left after kind, notes and place is money: cost and revenue for some events, cost
      // alone for maintenance events, and nothing for the other kinds.
      const { kind, notes = '', place = '', ...money } = describe(entry, (id) => names.get(id)?.name ?? '')
      // The kind is checked along with the id, so an entry of another kind that shares an id with
      // a rental can't pick up its income. For entries other than rentals, agreed stays undefined,
      // and so does rental.
      const agreed = records.rentalTransactions.find(({ id }) => entry.kind === 'rental' && id === entry.id)
      // Income is reckoned from the rental as sold, not as first agreed, so soldFor goes in before
      // any share is taken.
      const rental = agreed && asSold(agreed, soldFor(agreed))
      // The spread comes last so that an event's own sums win over these defaults. A rental brings
      // none, so its revenue from earnedWith stands.
      const { cost, revenue } = {
        cost: null,
        revenue: rental ? earnedWith(rental, item.id) : null,
        ...money,
      }
      // The seven cells follow the order of the header below; a column has to be added in both. A
      // rental has no notes from describe, which frees that cell for foreign income: 30 francs
      // with a share of 1 become 30.00 CHF. Sums of 0 or null leave the cell empty.
      return [
        formatDate(toDay(entry.first)),
        formatDate(toDay(entry.last)),
        kind,
        notes || (rental ? foreignIncome(rental, item.id) : ''),
        cost ? figure(cost) : '',
        revenue ? figure(revenue) : '',
        place,
      ]
    })
    const header = [
      t('ownedGear.table.first', 'First day'),
      t('ownedGear.table.last', 'Last day'),
      t('ownedGear.table.kind', 'Kind'),
      t('ownedGear.notes', 'Notes'),
      t('ownedGear.table.cost', 'Cost'),
      t('ownedGear.table.income', 'Income'),
      t('ownedGear.table.place', 'Project or renter'),
    ]
    const name = t('ownedGear.table.file', '{name} history', { name: item.__title })
    // The title goes through toSafeFileName because it may hold characters that a file name can't.
    await saveFile(csvBlob(buildCsv(header, rows, { separator })), `${toSafeFileName(name)}.csv`)
  } catch (error) {
    reportError({ message: 'The history of an item was not saved', error, source: 'exportHistory' })
    showToast({
      type: 'error',
      code: 'FILE_NOT_SAVED',
      message: t('workspace.notSaved', 'The file was not saved. Try again.'),
    })
  }
}
