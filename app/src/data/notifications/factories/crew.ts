/*
 * Turns events about timesheets, contracts and crew connections into notifications, by handing
 * `tell` a type, the facts for its wording, and the fields to store. Most ids are built from what
 * the event is about, so that a repeat gets the same id; where that subject is missing, `fixedId`
 * gives undefined instead. Group ids are built apart from the ids and are often coarser.
 */
import type {
  ContractOffered,
  ContractSigned,
  CrewAccepted,
  TimesheetReminder,
  TimesheetReviewed,
  TimesheetSubmitted,
} from '../words/crew'
import { fixedId } from './fixedId'
import { tell } from './tell'

/**
 * Being overdue is not part of the id: the later reminder for a week has the id of the first, and
 * only its urgency rises from medium to high.
 */
export function notifyTimesheetReminder(event: TimesheetReminder) {
  const { projectId, projectName, weekLabel, totalHours, isOverdue = false } = event
  return tell('timesheet_reminder', event, {
    id: fixedId('timesheet_reminder', projectId, weekLabel),
    projectId,
    projectName,
    metadata: {
      weekLabel,
      totalHours,
      isOverdue,
      urgency: isOverdue ? 'high' : 'medium',
      groupId: `timesheet:${projectId ?? ''}:${weekLabel}`,
    },
  })
}

/** Part of the id of an event that can come again about the same thing: each time is news. */
const laterOnly = (version = 1) => (version > 1 ? [String(version)] : [])

/**
 * The submitter is in the id because several people hand in the same week of one project; the uid
 * stands in where the name is empty. Version 3 adds `_3` at the end, while version 1 or none adds
 * nothing.
 */
export function notifyTimesheetSubmitted(event: TimesheetSubmitted) {
  const { projectId, projectName, submitterName, submitterUid, weekLabel, totalHours, version } = event
  return tell('timesheet_submission', event, {
    id: fixedId(
      'timesheet_submission',
      projectId,
      weekLabel,
      submitterName || submitterUid || 'unknown',
      ...laterOnly(version),
    ),
    projectId,
    projectName,
    senderName: submitterName,
    metadata: { weekLabel, totalHours, groupId: `timesheet_submit:${projectId ?? ''}:${weekLabel}` },
  })
}

/**
 * The status is in the id, so approval and rejection of one week are separate entries in the same
 * group. A missing week leaves its place empty, as in `timesheet_review_p1__approved`. Any status
 * but `approved` is told as a rejection.
 */
export function notifyTimesheetReviewed(event: TimesheetReviewed) {
  const { projectId, projectName, status, rejectionReason = '', weekStart = '', version } = event
  const isApproved = status === 'approved'
  return tell(isApproved ? 'timesheet_approved' : 'timesheet_rejected', event, {
    id: fixedId('timesheet_review', projectId, weekStart, status, ...laterOnly(version)),
    projectId,
    projectName,
    metadata: {
      weekLabel: weekStart,
      status,
      rejectionReason,
      urgency: isApproved ? 'low' : 'medium',
      groupId: `timesheet_review:${projectId ?? ''}:${weekStart}`,
    },
  })
}

/** Where somebody reads and signs a contract. */
export const contractRoute = (projectId = '', contractId = '') =>
  projectId && `/project/${encodeURIComponent(projectId)}?tab=contracts&contract=${contractId}`

/**
 * The type starts the id, so a signature and the completed signing of one contract are two
 * entries, joined by one group id. Without a project the route is an empty string.
 */
export function notifyContractSigned(event: ContractSigned) {
  const { projectId, projectName, contractId, fullySigned = false } = event
  const type = fullySigned ? 'contract_fully_signed' : 'contract_signed'
  return tell(type, event, {
    id: fixedId(type, contractId),
    projectId,
    projectName,
    metadata: {
      contractId,
      fullySigned,
      urgency: 'medium',
      groupId: `contract_sign:${contractId ?? ''}`,
      route: contractRoute(projectId, contractId),
    },
  })
}

/** `id`: a changed text asks anew, on all devices once. */
export function notifyContractOffered(id: string, event: ContractOffered) {
  const { projectId, projectName, contractId } = event
  return tell('contract_signed', event, {
    id,
    projectId,
    projectName,
    metadata: { contractId, urgency: 'medium', route: contractRoute(projectId, contractId) },
  })
}

/**
 * The facts hold only the name; the connection appears in the id alone.
 */
export const notifyCrewRequest = (connectionId: string, name: string) =>
  tell('crew_request', { name }, { id: `crew_request_${connectionId}`, senderName: name })

/**
 * The email comes first, since two people can share a name. With neither, the id is undefined and
 * the group id ends in its colon.
 */
export function notifyCrewAccepted(event: CrewAccepted) {
  const person = event.byUserEmail || event.byUserName
  return tell('crew_accepted', event, {
    id: fixedId('crew_accepted', person),
    metadata: { ...event, groupId: `crew_accepted:${person ?? ''}` },
  })
}
