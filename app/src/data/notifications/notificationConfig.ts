import { dayMs } from '@common/wallTime'

export const notificationCategories = [
  'comments',
  'invites',
  'projects',
  'gear',
  'crew',
  'business',
  'system',
] as const
export type NotificationCategory = (typeof notificationCategories)[number]

export interface NotificationType {
  /** People can mute a category. */
  category: NotificationCategory
  /** How long a notification stays in the bell, in milliseconds; then it is archived. 30 days where this is missing. */
  maxAge?: number
  /** Gone in a moment: never sent to other devices. */
  ephemeral?: true
}

const week = 7 * dayMs

export const notificationConfig: Readonly<Record<string, NotificationType>> = {
  maintenance: { category: 'gear', maxAge: 90 * dayMs },
  insurance_expiry: { category: 'gear', maxAge: 90 * dayMs },
  policy_expiry: { category: 'gear', maxAge: 90 * dayMs },
  missing_item_overdue: { category: 'gear', maxAge: 90 * dayMs },
  gear_request: { category: 'gear' },
  gear_accepted: { category: 'gear' },
  gear_declined: { category: 'gear' },
  gear_partial: { category: 'gear' },
  gear_twice: { category: 'gear' },
  gear_kept: { category: 'gear' },
  damage_status: { category: 'gear' },
  subrental_status: { category: 'gear' },
  pickup_reminder: { category: 'gear', maxAge: week },
  return_reminder: { category: 'gear', maxAge: week },
  crew_request: { category: 'crew' },
  crew_accepted: { category: 'crew' },
  timesheet_reminder: { category: 'crew' },
  timesheet_submission: { category: 'crew' },
  timesheet_approved: { category: 'crew' },
  timesheet_rejected: { category: 'crew' },
  expense_submission: { category: 'crew' },
  expense_answer: { category: 'crew' },
  contract_signed: { category: 'crew' },
  contract_fully_signed: { category: 'crew' },
  invite: { category: 'invites' },
  chat: { category: 'comments', maxAge: 2 * week },
  mention: { category: 'comments' },
  conflict: { category: 'projects' },
  comment: { category: 'comments' },
  days_moved: { category: 'projects' },
  approval_request: { category: 'projects' },
  approval_resolved: { category: 'projects' },
  departure_reminder: { category: 'projects', maxAge: dayMs },
  project_reminder: { category: 'projects', maxAge: 2 * week },
  offload: { category: 'projects', maxAge: week },
  invoice_paid: { category: 'business' },
  payment_shared: { category: 'business' },
  payment_owed_back: { category: 'business' },
  invoice_partially_paid: { category: 'business' },
  quote_converted_to_invoice: { category: 'business' },
  quote_answer: { category: 'business' },
  mahnung_issued: { category: 'business' },
  dunning_due: { category: 'business', maxAge: 2 * week },
  income_limit: { category: 'business', maxAge: 90 * dayMs },
  mailed_file: { category: 'business' },
  sync: { category: 'system', maxAge: week },
  late_edit: { category: 'system', maxAge: week },
  export: { category: 'system', maxAge: week },
  import: { category: 'system', maxAge: week },
  system: { category: 'system' },
  toast: { category: 'system', maxAge: dayMs, ephemeral: true },
}

const own = (type: string) => (Object.hasOwn(notificationConfig, type) ? notificationConfig[type] : undefined)

export const typeConfig = (type: string): NotificationType => own(type) ?? { category: 'system' }

export const newsTabs = ['all', 'mentions', 'activity', 'gear', 'invites'] as const
export type NewsTab = (typeof newsTabs)[number]

const mentions = ['mention', 'comment']
/** Connections are asked for like projects. */
const invites = ['invite', 'crew_request']
const activity = [
  'chat',
  'sync',
  'conflict',
  'crew_accepted',
  'days_moved',
  'approval_request',
  'approval_resolved',
]

/** Whether the bell shows a notification there. What fits none of the others stands under "all". */
export function isInTab(type: string, tab: NewsTab): boolean {
  if (tab === 'all') return true
  if (tab === 'gear') return typeConfig(type).category === 'gear'
  return { mentions, activity, invites }[tab].includes(type)
}

/** The age at which one leaves the bell; of an unknown type after 30 days. */
export const maxAgeOf = (type: string): number => own(type)?.maxAge ?? 30 * dayMs

/** Types of notifications that follow a person to other devices. */
export const persistableTypes = Object.keys(notificationConfig).filter((type) => !own(type)?.ephemeral)

/** Announced again, these ask again, whatever became of them before. */
export const startsAfresh: ReadonlySet<string> = new Set(['invite', 'conflict'])

export const rentalRequestTypes: ReadonlySet<string> = new Set([
  'gear_request',
  'gear_accepted',
  'gear_declined',
  'gear_partial',
])
