import { useMemo } from 'react'
import { isInBooksOf, seriesOf } from '@/core/companies'
import { getContacts, useContact } from '@/core/contacts'
import { businessDay, findBilledTwice, useBillingRecords } from '@/core/invoices'
import { findNewerOrder, isForOtherJob } from '@/core/quotes'
import { useRecord } from '@/core/records'
import { useSessionTime } from '@/data/auth'
import type { Issuer } from '@/data/companies'
import {
  customerSnapshotFromContact,
  doubtsAbout,
  freeLinesOf,
  importedNumberAhead,
  movedServiceDays,
  serviceLinesOf,
} from '@/data/invoices'
import { unprintableAmong } from '@/data/pdf'
import { quoteIdOf, soldCrewIds, textIdsOf } from '@/data/quotes'
import { customerQuotes } from '@/data/records/customerQuotes'
import type { Invoice } from '@/data/records/invoices'
import { projects } from '@/data/records/projects'

export type FoundDoubts = ReturnType<typeof useDoubts>

/** What somebody should look at before an invoice gets its number, and the records that say so. */
export function useDoubts(invoice: Invoice, issuer: Issuer, isComplete: boolean) {
  const records = useBillingRecords()
  const other = useMemo(() => findBilledTwice(invoice, records), [invoice, records])
  const newerOrder = useMemo(() => findNewerOrder(invoice, records), [invoice, records])
  const today = businessDay()
  const sessionTime = useSessionTime()
  const latestDay = sessionTime ? businessDay(sessionTime) : undefined
  const ahead = useMemo(() => {
    const own = records.invoices.filter(isInBooksOf(invoice))
    return importedNumberAhead(own, seriesOf(invoice).prefix ?? '', Number(today.slice(0, 4)))
  }, [invoice, records, today])
  const contact = useContact(invoice.customerSnapshot?.contactId)
  const inContacts = contact && customerSnapshotFromContact(contact, getContacts(), issuer)
  const project = useRecord(projects, invoice.linkedProjectId ?? '')
  // What was worked outside of the schedule stands in a timesheet.
  const isWorked =
    invoice.linkedTimesheetId || invoice.lineItems?.some(({ timeEntryIds }) => timeEntryIds?.length)
  const order = useRecord(customerQuotes, quoteIdOf(invoice) ?? '')
  const otherDays =
    isWorked || (order && isForOtherJob(order))
      ? null
      : movedServiceDays(invoice, project, {
          crewIds: order ? soldCrewIds(order) : [],
          lines: serviceLinesOf(invoice),
        })
  const { name, street, city } = invoice.customerSnapshot ?? {}
  const unprintable = unprintableAmong([name, street, city])
  const texts = textIdsOf(order)
  const doubts = isComplete
    ? doubtsAbout(invoice, issuer, today, {
        isBilledTwice: !!other,
        hasNewerOrder: !!newerOrder,
        inContacts,
        hasOtherDays: !!otherDays,
        hasNumberAhead: !!ahead,
        latestDay,
        isUnprintable: unprintable.length > 0,
        texts,
      })
    : []
  const freeLines = freeLinesOf(invoice, texts)
  return { doubts, other, newerOrder, ahead, inContacts, otherDays, unprintable, freeLines }
}
