import { findRecord } from '@/core/records/read'
import type { AssistantCall } from '@/data/auth/assistantCalls'
import type { Translate } from '@/i18n'
import { text } from '@/shared/utils/shape'

/** What a tool of the server did, and whether it changed something. Tools of a newer server are called as they are. */
export function toolWords(t: Translate, tool: string): { label: string; isChange: boolean } {
  const reads: Record<string, string> = {
    get_account_status: t('account.agents.did.status', 'Asked for the account'),
    find: t('account.agents.did.find', 'Searched'),
    get: t('account.agents.did.get', 'Read'),
    get_schedule: t('account.agents.did.schedule', 'Read the schedule'),
    check_gear: t('account.agents.did.checkGear', 'Looked for free gear'),
    find_devices: t('account.agents.did.devices', 'Looked up devices'),
    get_finances: t('account.agents.did.finances', 'Read the finances'),
  }
  const changes: Record<string, string> = {
    save_project: t('account.agents.did.project', 'Changed project'),
    save_gear: t('account.agents.did.gear', 'Changed gear'),
    save_own_gear: t('account.agents.did.ownGear', 'Changed own gear'),
    save_sub_rental: t('account.agents.did.subRental', 'Changed sub-rental'),
    save_quote_draft: t('account.agents.did.quote', 'Wrote quote draft'),
    create_call_sheet: t('account.agents.did.callSheet', 'Created call sheet'),
    create_timesheet: t('account.agents.did.timesheet', 'Created timesheet'),
    save_call_sheet: t('account.agents.did.callSheets', 'Changed call sheets'),
    archive: t('account.agents.did.archive', 'Archived'),
    restore: t('account.agents.did.restore', 'Took back'),
    import_document: t('account.agents.did.document', 'Handed over a document'),
    accept_invitation: t('account.agents.did.invitation', 'Accepted an invitation'),
    answer_gear_request: t('account.agents.did.request', 'Answered a gear request'),
    share_gear_list: t('account.agents.did.gearList', 'Changed the public gear list'),
  }
  const isChange = Object.hasOwn(changes, tool)
  return { isChange, label: (isChange ? changes : reads)[tool] ?? tool }
}

const pages: Readonly<Record<string, readonly [key: string, address: string]>> = {
  project: ['projects', '/project/'],
  contact: ['contacts', '/contacts?focus=contact:'],
  ownedGear: ['ownedGear', '/owned-gear?focus=gear:'],
  subrental: ['rentalTransactions', '/subrentals?focus=rental:'],
  timesheet: ['timesheetProjects', '/time-tracking?sheet='],
  quote: ['customerQuotes', '/accounting/quotes/'],
  invoice: ['invoices', '/accounting/invoices/'],
  expense: ['expenses', '/accounting/expenses/'],
}

/** The record of a call, as this device knows it: the server keeps no names. */
export function placeOfCall({ kind, recordId }: AssistantCall): { name: string; to: string } | null {
  const [key, address] = pages[kind ?? ''] ?? []
  if (!key || !recordId) return null
  const record = findRecord(key, recordId) as Record<string, unknown> | undefined
  const customer = record?.customerSnapshot as { name?: string } | undefined
  const name = text(record?.name) || text(record?.label) || customer?.name || text(record?.vendor)
  return record ? { name: name ?? '', to: `${address}${encodeURIComponent(recordId)}` } : null
}

export interface CallLine extends AssistantCall {
  /** How many calls in a row were the same. */
  count: number
}

/** Assistants ask many times for one answer: those are one line. */
export function foldCalls(calls: readonly AssistantCall[]): CallLine[] {
  const lines: CallLine[] = []
  for (const call of calls) {
    const last = lines.at(-1)
    const isSame = last?.tool === call.tool && last.recordId === call.recordId
    if (last && isSame) last.count += 1
    else lines.push({ ...call, count: 1 })
  }
  return lines
}
