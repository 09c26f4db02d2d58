import type { Changes } from '@/data/changes'
import { type asClient, clientNameOf } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { contracts } from '@/data/records/contracts'
import { projects } from '@/data/records/projects'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import { isSameName } from '@/shared/utils/shape'
import type { Project } from '@/types'
import { findContact } from '../contacts'
import { contractsOfSheets } from '../invoices/gearFees'
import { addFollower, getRecords, updateRecord } from '../records'

type Client = ReturnType<typeof asClient>

/** Papers and projects may know a client by their name alone, from before somebody noted them as a contact. */
export const isClient = (
  { client, productionContactId }: Client,
  name: string | undefined,
  contact: Contact | undefined,
): boolean => {
  if (!contact) return isSameName(name, client)
  return productionContactId
    ? contact.id === productionContactId
    : [contact.name, clientNameOf(contact)].some((called) => isSameName(called, client))
}

/** Whether a timesheet is billed to this client of its project. */
const isBilledTo = (
  client: Client,
  { productionCompany, customerContactId }: Pick<TimesheetProject, 'productionCompany' | 'customerContactId'>,
) => isClient(client, productionCompany, findContact(customerContactId))

const timesheetsOf = (projectId: string) =>
  getRecords(timesheetProjects).filter(({ linkedProjectId }) => linkedProjectId === projectId)

/**
 * Bills the timesheets of a project to another client. Where somebody has chosen one for them, that stays, and so does
 * whoever has signed their contract.
 */
export function leadTimesheets(
  projectId: string,
  before: Client,
  after: Client,
  others: ReadonlySet<string> = new Set(),
): void {
  for (const sheet of timesheetsOf(projectId)) {
    const isLed = !others.has(sheet.id) && isBilledTo(before, sheet)
    if (isLed && !contractsOfSheets(getRecords(contracts), [sheet]).length)
      updateRecord(timesheetProjects, sheet.id, {
        productionCompany: after.client,
        customerContactId: after.productionContactId || null,
      })
  }
}

const clientOf = ({ client = '', productionContactId = '' }: Project): Client => ({
  client,
  productionContactId,
})

/** Whoever stops for longer has finished the name. */
const longestPauseMs = 30_000

/**
 * The project whose client somebody is typing, and its timesheets for others. On its way to "Nordlicht Wien" the name is that
 * of "Nordlicht", too, to whom one of them may be billed.
 */
let typed: { project: object; others: ReadonlySet<string>; at: number } | undefined

function follow(changes: Changes): void {
  for (const { id, before, after } of changes) {
    if (!before || !after) continue
    const [was, is] = [before, after].map((project) => clientOf(project as Project)) as [Client, Client]
    if (was.client === is.client && was.productionContactId === is.productionContactId) continue
    const at = Date.now()
    const isOther = (sheet: TimesheetProject) => !isBilledTo(was, sheet) && !isBilledTo(is, sheet)
    const others =
      typed?.project === before && at - typed.at < longestPauseMs
        ? typed.others
        : new Set(timesheetsOf(id).flatMap((sheet) => (isOther(sheet) ? sheet.id : [])))
    typed = { project: after, others, at }
    leadTimesheets(id, was, is, others)
  }
}

/** Makes timesheets go with their project to its next client, from now on and in the step that names them. */
export const followClient = (): (() => void) => addFollower({ keys: [projects.key], follow })
