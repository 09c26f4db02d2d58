/*
 * Words what is told about gear: upkeep, insurance, sub-rentals, requests, damage and missing
 * items. Each function turns the facts of one event into a title and a message in the language of
 * the `Speech` it gets, and `gearWords` finds it by the kind of event. Where a deadline matters,
 * the facts bring the number of days already counted, and the functions only choose the wording by
 * it; nothing here looks at the clock.
 */
import { damageStatusName } from '@/data/damage-reports'
import type { MaintenanceEntry } from '@/data/owned-gear/maintenance'
import { maintenanceLabel } from '@/data/owned-gear/maintenanceLabel'
import type { DamageReport } from '@/data/records/damageReports'
import { type Speech, sentences, type Wording } from './speech'

export interface MaintenanceDue {
  gearId?: string
  gearLabel: string
  maintenanceType: string
  dueDate?: string
  /**
   * Counted by whoever makes the event: negative once the date has passed, 0 on the day itself.
   */
  daysUntil: number
  notes?: string
}

function maintenance(speech: Speech, { gearLabel: gear, maintenanceType, daysUntil, notes }: MaintenanceDue) {
  const { t, tPlural } = speech
  // The type is plain text in the facts, and the cast checks nothing. One without a label is shown
  // as it was stored.
  const type = maintenanceLabel(t, maintenanceType as MaintenanceEntry['type']) ?? maintenanceType
  // Picks title and message together, so that the two cannot disagree. −3 reads "overdue by 3
  // days", 0 "due today", 1 "due tomorrow" and 5 "due in 5 days". The overdue text turns the sign
  // round, as its count must be positive. The last case starts at 2 for whole days, which is why
  // it does without `tPlural`.
  const [title, message] =
    daysUntil < 0
      ? [
          t('notifications.told.maintenance.overdue', 'Maintenance Overdue: {gear}', { gear }),
          tPlural(
            'notifications.told.maintenance.overdueText',
            -daysUntil,
            {
              one: '{type} maintenance is overdue by {count} day.',
              other: '{type} maintenance is overdue by {count} days.',
            },
            { type },
          ),
        ]
      : daysUntil === 0
        ? [
            t('notifications.told.maintenance.today', 'Maintenance Due Today: {gear}', { gear }),
            t('notifications.told.maintenance.todayText', '{type} maintenance is due today.', { type }),
          ]
        : daysUntil === 1
          ? [
              t('notifications.told.maintenance.tomorrow', 'Maintenance Due Tomorrow: {gear}', { gear }),
              t('notifications.told.maintenance.tomorrowText', '{type} maintenance is due tomorrow.', {
                type,
              }),
            ]
          : [
              t('notifications.told.maintenance.soon', 'Maintenance Due Soon: {gear}', { gear }),
              t('notifications.told.maintenance.soonText', '{type} maintenance due in {count} days.', {
                type,
                count: daysUntil,
              }),
            ]
  // The notes follow as a sentence of their own, and empty ones add nothing.
  return {
    title: `🔧 ${title}`,
    message: sentences(message, notes && t('notifications.told.notes', 'Notes: {notes}', { notes })),
  }
}

export interface InsuranceExpiry {
  gearId: string
  gearLabel: string
  policyProvider: string
  policyNumber: string
  expiryDate?: string
  daysUntilExpiry: number
  groupId?: string
}

/**
 * Tells of the insurance of one piece of gear by its provider and number; `policy` below words the
 * other kind of event, `policy_expiry`, without a number.
 */
function insurance({ t, tPlural }: Speech, event: InsuranceExpiry): Wording {
  const { gearLabel: gear, daysUntilExpiry: left } = event
  const policy = { provider: event.policyProvider, number: event.policyNumber }
  // The days choose the wording: −1 gives "expired 1 day ago", 0 "expires today", and from 1 on
  // the days that are left. Within that last case only the title changes, between 7 ("Expires
  // Soon") and 8 ("Expiring"); the message is the same for both.
  const [title, message] =
    left < 0
      ? [
          t('notifications.told.insurance.expired', 'Insurance Expired: {gear}', { gear }),
          tPlural(
            'notifications.told.insurance.expiredText',
            -left,
            {
              one: '{provider} policy #{number} expired {count} day ago.',
              other: '{provider} policy #{number} expired {count} days ago.',
            },
            policy,
          ),
        ]
      : left === 0
        ? [
            t('notifications.told.insurance.today', 'Insurance Expires Today: {gear}', { gear }),
            t('notifications.told.insurance.todayText', '{provider} policy #{number} expires today.', policy),
          ]
        : [
            left <= 7
              ? t('notifications.told.insurance.soon', 'Insurance Expires Soon: {gear}', { gear })
              : t('notifications.told.insurance.expiring', 'Insurance Expiring: {gear}', { gear }),
            tPlural(
              'notifications.told.insurance.expiringText',
              left,
              {
                one: '{provider} policy #{number} expires in {count} day.',
                other: '{provider} policy #{number} expires in {count} days.',
              },
              policy,
            ),
          ]
  return { title: `🛡️ ${title}`, message }
}

export interface PolicyExpiry {
  gearId: string
  gearName: string
  policyId: string
  provider?: string
  expiryDate?: string
  daysUntilExpiry: number
}

function policy({ t }: Speech, { gearName, provider, daysUntilExpiry: count }: PolicyExpiry): Wording {
  // The provider goes into the name itself, as "Camera (Provider)", so the texts below need just
  // one placeholder, with or without it.
  const gear = provider ? `${gearName} (${provider})` : gearName
  return {
    title: t('notifications.told.policy.title', 'Insurance policy expiring'),
    message:
      count <= 0
        ? t('notifications.told.policy.today', '{gear} — policy expires today', { gear })
        : count === 1
          ? t('notifications.told.policy.tomorrow', '{gear} — policy expires tomorrow', { gear })
          : t('notifications.told.policy.soon', '{gear} — policy expires in {count} days', { gear, count }),
  }
}

export interface GearPartialAcceptance {
  requestId?: string
  projectTitle: string
  ownerName: string
  acceptedCount: number
  declinedCount: number
}

/**
 * Both counts are put in as they come, without plural forms, so the text has to read well for 1 as
 * for 5.
 */
const partial = ({ t }: Speech, event: GearPartialAcceptance): Wording => ({
  title: t('notifications.told.gearPartial.title', 'Partial acceptance from {name}', {
    name: event.ownerName,
  }),
  message: t(
    'notifications.told.gearPartial.text',
    '"{project}" — {accepted} accepted, {declined} declined. Reassign declined items.',
    { project: event.projectTitle, accepted: event.acceptedCount, declined: event.declinedCount },
  ),
})

export interface SubrentalStatus {
  transactionId?: string
  /** Name of the renter, or for borrowed gear that of its owner. */
  renterName: string
  /** A status of the sub-rental, "overdue", or "borrowed" for gear that the reader should have given back. */
  status: string
  route?: string
}

/**
 * Checks the statuses one after the other, and each has its own title and sign. The name of the
 * other side stands in the title each time, but only the overdue message repeats it.
 */
function subrental({ t }: Speech, { renterName: renter, status }: SubrentalStatus): Wording {
  if (status === 'active') {
    return {
      title: `📤 ${t('notifications.told.subrental.active', 'Sub-Rental Active: {renter}', { renter })}`,
      message: t(
        'notifications.told.subrental.activeText',
        'Gear has been checked out and sub-rental is now active.',
      ),
    }
  }
  if (status === 'returned') {
    return {
      title: `📥 ${t('notifications.told.subrental.returned', 'Sub-Rental Returned: {renter}', { renter })}`,
      message: t(
        'notifications.told.subrental.returnedText',
        'Gear has been returned and sub-rental is completed.',
      ),
    }
  }
  // Here the reader is the one who borrowed, and `renterName` holds the owner, so it fills
  // `{owner}`.
  if (status === 'borrowed') {
    return {
      title: `⚠️ ${t('notifications.told.subrental.borrowed', '{owner} waits for gear', { owner: renter })}`,
      message: t('notifications.told.subrental.borrowedText', 'What you borrowed was due back by now.'),
    }
  }
  // Reached by "overdue" and by every status without a branch above. A further status needs its
  // own branch before this line, or it is told as overdue.
  return {
    title: `⚠️ ${t('notifications.told.subrental.overdue', 'Sub-Rental Overdue: {renter}', { renter })}`,
    message: t('notifications.told.subrental.overdueText', 'Gear return from {renter} is overdue.', {
      renter,
    }),
  }
}

export interface GearTwice {
  /** The rental that came last. */
  transactionId: string
  renterName: string
  gearName: string
  /** The others who have the same gear, one after the other. */
  others: string
}

/**
 * `others` is put in whole, so the names must already be joined into one readable text.
 */
const twice = ({ t }: Speech, { renterName, gearName, others }: GearTwice): Wording => ({
  title: `⚠️ ${t('notifications.told.gearTwice.title', 'Booked twice: {gear}', { gear: gearName })}`,
  message: t(
    'notifications.told.gearTwice.text',
    '{renter} has agreed, but it is also booked for {others}.',
    {
      renter: renterName,
      others,
    },
  ),
})

export interface GearKept {
  requestId: string
  projectName: string
  ownerName: string
  /** Otherwise it belongs to somebody else, and is closed to the reader. */
  isInTrash: boolean
}

/**
 * The title is the same in both cases; `isInTrash` only decides why the project is out of reach,
 * and with it the advice in the message.
 */
const kept = ({ t }: Speech, { projectName: project, ownerName, isInTrash }: GearKept): Wording => ({
  title: t('notifications.told.gearKept.title', 'Your request to {owner} still stands', { owner: ownerName }),
  message: isInTrash
    ? t(
        'notifications.told.gearKept.text',
        '“{project}” is in the trash. Cancel the request if you don’t need the gear.',
        { project },
      )
    : t(
        'notifications.told.gearKept.closed',
        '“{project}” is no longer shared with you. Cancel the request if nobody needs the gear.',
        { project },
      ),
})

export interface DamageStatus {
  reportId: string
  status: NonNullable<DamageReport['status']>
  /** Names of the gear; empty for a report that names none. */
  gearName: string
}

/**
 * The message is nothing but the names of the gear, so it is empty for a report that names none.
 * The title alone has to tell the news, and carries the translated status.
 */
const damage = ({ t }: Speech, { status, gearName }: DamageStatus): Wording => ({
  title: t('notifications.told.damageStatus.title', 'Damage report: {status}', {
    status: damageStatusName(t, status),
  }),
  message: gearName,
})

export interface MissingGear {
  projectId: string
  projectName: string
  rowId: string
  name: string
  dayCount: number
}

/**
 * `n` is passed twice: once as the count that chooses the plural form, and once as a value,
 * because the texts write `{n}` and not `{count}`.
 */
const missing = ({ t, tPlural }: Speech, { name: item, dayCount: n }: MissingGear): Wording => ({
  title: t('checklists.missing.title', 'Gear not returned'),
  message: tPlural(
    'checklists.missing.overdue',
    n,
    {
      one: '{item} has been missing for {n} days — invoice it now',
      other: '{item} has been missing for {n} days — invoice it now',
    },
    { item, n },
  ),
})

/**
 * The keys have to match the kinds that events carry. The functions take different facts, so a key
 * moved to another function would fill its text with missing values.
 */
export const gearWords = {
  damage_status: damage,
  missing_item_overdue: missing,
  maintenance,
  insurance_expiry: insurance,
  policy_expiry: policy,
  gear_partial: partial,
  gear_twice: twice,
  gear_kept: kept,
  subrental_status: subrental,
}
