/*
 * Words what is told about timesheets, contracts and connections between crew members. Each
 * function takes a `Speech` and the facts of one event, and gives back a title and a message;
 * `crewWords` finds the function by the kind of event. Weeks, hours and days pass through small
 * helpers first, so that they read alike in the different texts. Facts that may be missing have a
 * fallback or leave out their sentence.
 */
import { figuresIn } from '@/data/time-tracking'
import { formatDate } from '@/shared/utils/dates'
import { money, type Speech, sentences, type Wording } from './speech'

interface ProjectEvent {
  projectId?: string
  projectName: string
}

/** "W51" is how it is stored. */
const weekName = ({ t }: Speech, label: string) => {
  // "W51" yields "51", which goes into the translated pattern. A label that does not match as a
  // whole, such as "Week 51", is shown as it is.
  const week = /^W(\d+)$/.exec(label)?.[1]
  return week ? t('notifications.told.week', 'W{week}', { week }) : label
}

/** Facts come from other versions too, which may lack a number. */
const hoursIn = ({ locale }: Speech, hours: number | undefined) => figuresIn(locale).hours(hours ?? 0)

/**
 * Reformats the day for German alone; readers of other languages see it as it was stored.
 */
const dayIn = ({ locale }: Speech, day: string) => (locale === 'de' ? formatDate(day) : day)

export interface TimesheetReminder extends ProjectEvent {
  weekLabel: string
  totalHours: number
  /**
   * Missing counts as not overdue, and gives the milder wording.
   */
  isOverdue?: boolean
}

/**
 * Both wordings take the same `facts`, so a placeholder renamed in one text has to be renamed in
 * the other and here.
 */
function reminder(
  speech: Speech,
  { projectName: project, weekLabel, totalHours, isOverdue }: TimesheetReminder,
) {
  // `t` is taken out of `speech` and called on its own, so it must work without `this`.
  const { t } = speech
  const facts = { week: weekName(speech, weekLabel), hours: hoursIn(speech, totalHours) }
  return isOverdue
    ? {
        title: `⏰ ${t('notifications.told.timesheet.overdue', 'Timesheet Overdue: {project}', { project })}`,
        message: t(
          'notifications.told.timesheet.overdueText',
          'Your timesheet for {week} ({hours}h logged) has not been submitted. Please submit it now.',
          facts,
        ),
      }
    : {
        title: `⏰ ${t('notifications.told.timesheet.due', 'Submit Your Timesheet: {project}', { project })}`,
        message: t(
          'notifications.told.timesheet.dueText',
          "Don't forget to submit your timesheet for {week}. {hours}h logged so far.",
          facts,
        ),
      }
}

export interface TimesheetSubmitted extends ProjectEvent {
  submitterName?: string
  /** Tells people apart whose names nobody knows. */
  submitterUid?: string
  weekLabel: string
  totalHours: number
  /** Which of the times that the week was handed in. */
  version?: number
}

/**
 * An empty name is replaced as well as a missing one, because `||` is used and not `??`. The
 * message then begins "A crew member submitted their timesheet".
 */
function submission(speech: Speech, event: TimesheetSubmitted): Wording {
  const { t } = speech
  return {
    title: t('notifications.told.timesheet.submitted', 'Timesheet Submitted: {project}', {
      project: event.projectName,
    }),
    message: t(
      'notifications.told.timesheet.submittedText',
      '{name} submitted their timesheet for {week} ({hours}h).',
      {
        name: event.submitterName || t('notifications.told.crewMember', 'A crew member'),
        week: weekName(speech, event.weekLabel),
        hours: hoursIn(speech, event.totalHours),
      },
    ),
  }
}

export interface TimesheetReviewed extends ProjectEvent {
  /**
   * Not read for the wording: the key in `crewWords` decides between approved and rejected.
   */
  status: string
  rejectionReason?: string
  weekStart?: string
  version?: number
  /** Both sums, where production approved other pay than was handed in. */
  change?: { approved: number; submitted: number; currency: string; reason?: string }
}

/**
 * Builds up to three sentences, and those whose facts are missing are left out. With a `change` of
 * 450 approved for 500 submitted, the message names the week, then says that it pays 450 in place
 * of 500, then gives the reason if there is one. Without a `change` only the first sentence
 * remains.
 */
function approved(speech: Speech, event: TimesheetReviewed): Wording {
  const { t } = speech
  const { projectName: project, weekStart, change } = event
  return {
    title: `✅ ${t('notifications.told.timesheet.approved', 'Timesheet approved: {project}', { project })}`,
    message: sentences(
      weekStart
        ? t('notifications.told.timesheet.approvedWeek', 'Your week of {day} was approved.', {
            day: dayIn(speech, weekStart),
          })
        : t('notifications.told.timesheet.approvedText', 'Your timesheet was approved.'),
      change &&
        t('notifications.told.timesheet.changed', 'It pays {approved} in place of {submitted}.', {
          approved: money(speech, change.approved, change.currency),
          submitted: money(speech, change.submitted, change.currency),
        }),
      change?.reason && t('notifications.told.reason', 'Reason: {reason}', { reason: change.reason }),
    ),
  }
}

/**
 * The same shape as `approved`, but the reason comes from `rejectionReason` and needs no `change`
 * beside it. Without `weekStart` the text speaks of the timesheet and names no week.
 */
function rejected(speech: Speech, event: TimesheetReviewed): Wording {
  const { t } = speech
  const { projectName: project, weekStart, rejectionReason: reason } = event
  return {
    title: `❌ ${t('notifications.told.timesheet.returned', 'Timesheet returned: {project}', { project })}`,
    message: sentences(
      weekStart
        ? t('notifications.told.timesheet.returnedWeek', 'Your week of {day} needs revisions.', {
            day: dayIn(speech, weekStart),
          })
        : t('notifications.told.timesheet.returnedText', 'Your timesheet needs revisions.'),
      reason && t('notifications.told.reason', 'Reason: {reason}', { reason }),
    ),
  }
}

export interface ContractSigned extends ProjectEvent {
  contractId?: string
  contractorName?: string
  fullySigned?: boolean
  /** Whether those who are told have a timesheet: only the contractor gets one. */
  hasTimesheet?: boolean
}

/**
 * `offeredBy` is what tells an offer from a signature in `signed`, so `ContractSigned` must not
 * gain a field of that name.
 */
export interface ContractOffered extends ProjectEvent {
  contractId: string
  offeredBy: string
}

const offered = ({ t }: Speech, { projectName: project, offeredBy: name }: ContractOffered): Wording => ({
  title: t('contracts.offered.title', 'A contract for {project} waits for you', { project }),
  message: t('contracts.offered.text', '{name} sends it to you. Read it, and sign it here.', { name }),
})

/** Signed by the crew, or waiting for that. */
function signed(speech: Speech, event: ContractSigned | ContractOffered): Wording {
  // Asks whether the key is there, not whether it holds a name: an offer with an empty `offeredBy`
  // is still worded as an offer. It has to come first, since the wording below tells of a contract
  // that was already signed.
  if ('offeredBy' in event) return offered(speech, event)
  const { t } = speech
  const { projectName: project, contractorName: name } = event
  // Two fallbacks for one missing name: the title has it in the middle, in small letters, while
  // the message begins with it and needs a capital.
  return {
    title: `✍️ ${t('notifications.told.contract.signed', 'Contract signed by {name} — {project}', {
      name: name || t('notifications.told.contract.somebody', 'crew member'),
      project,
    })}`,
    message: t(
      'notifications.told.contract.signedText',
      '{name} signed their contract. Open the Contracts tab to countersign.',
      { name: name || t('notifications.told.crewMember', 'A crew member') },
    ),
  }
}

/**
 * Facts without `hasTimesheet` count as true, so only an explicit false drops the sentence about
 * the timesheet.
 */
const fullySigned = (
  { t }: Speech,
  { projectName: project, hasTimesheet = true }: ContractSigned,
): Wording => ({
  title: `📝 ${t('notifications.told.contract.settled', 'Contract fully signed — {project}', { project })}`,
  message: sentences(
    t('notifications.told.contract.settledText', 'Both parties have signed.'),
    hasTimesheet && t('notifications.told.contract.timesheet', 'Timesheet was auto-created.'),
  ),
})

export interface CrewAccepted {
  byUserName?: string
  byUserEmail?: string
}

/**
 * The address stands in for a missing name in the title only. With nothing but an address, the
 * title shows it and the message says "a crew member".
 */
const accepted = ({ t }: Speech, { byUserName, byUserEmail }: CrewAccepted): Wording => ({
  title: `✅ ${t('notifications.told.connection.title', '{name} accepted your connection', {
    name: byUserName || byUserEmail || t('notifications.told.someone', 'Someone'),
  })}`,
  message: t(
    'notifications.told.connection.text',
    'You are now connected with {name}. You can share gear and manage permissions.',
    { name: byUserName || t('notifications.told.connection.somebody', 'a crew member') },
  ),
})

const request = ({ t }: Speech, { name }: { name: string }): Wording => ({
  title: t('contacts.connect.requestTitle', '{name} wants to connect', { name }),
  message: t('contacts.connect.requestText', 'You then see when the other is away, if you both share it.'),
})

/**
 * The keys are kinds of events. `contract_signed` serves offers too, which `signed` tells apart by
 * their facts.
 */
export const crewWords = {
  crew_request: request,
  timesheet_reminder: reminder,
  timesheet_submission: submission,
  timesheet_approved: approved,
  timesheet_rejected: rejected,
  contract_signed: signed,
  contract_fully_signed: fullySigned,
  crew_accepted: accepted,
}
