import { notificationAddHandler } from '@/shared/services/notificationAddHandler'
import { fixedId } from './words'

interface ProjectEvent {
  projectId?: string
  projectName: string
}

interface TimesheetReminder extends ProjectEvent {
  weekLabel: string
  totalHours: number
  isOverdue?: boolean
}

export const notifyTimesheetReminder = ({
  projectId,
  projectName,
  weekLabel,
  totalHours,
  isOverdue = false,
}: TimesheetReminder) =>
  notificationAddHandler({
    id: fixedId('timesheet_reminder', projectId, weekLabel),
    type: 'timesheet_reminder',
    title: `⏰ ${isOverdue ? 'Timesheet Overdue' : 'Submit Your Timesheet'}: ${projectName}`,
    message: isOverdue
      ? `Your timesheet for ${weekLabel} (${totalHours}h logged) has not been submitted. Please submit it now.`
      : `Don't forget to submit your timesheet for ${weekLabel}. ${totalHours}h logged so far.`,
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

interface TimesheetSubmitted extends ProjectEvent {
  submitterName?: string
  weekLabel: string
  totalHours: number
}

export const notifyTimesheetSubmitted = ({
  projectId,
  projectName,
  submitterName,
  weekLabel,
  totalHours,
}: TimesheetSubmitted) =>
  notificationAddHandler({
    id: fixedId('timesheet_submission', projectId, weekLabel, submitterName || 'unknown'),
    type: 'timesheet_submission',
    title: `Timesheet Submitted: ${projectName}`,
    message: `${submitterName || 'A crew member'} submitted their timesheet for ${weekLabel} (${totalHours}h).`,
    projectId,
    projectName,
    senderName: submitterName,
    metadata: { weekLabel, totalHours, groupId: `timesheet_submit:${projectId ?? ''}:${weekLabel}` },
  })

interface TimesheetReviewed extends ProjectEvent {
  status: string
  rejectionReason?: string
  weekStart?: string
}

export function notifyTimesheetReviewed(event: TimesheetReviewed) {
  const { projectId, projectName, status, rejectionReason = '', weekStart = '' } = event
  const isApproved = status === 'approved'
  const week = weekStart ? `Your week of ${weekStart}` : 'Your timesheet'
  return notificationAddHandler({
    id: fixedId('timesheet_review', projectId, weekStart, status),
    type: isApproved ? 'timesheet_approved' : 'timesheet_rejected',
    title: `${isApproved ? '✅ Timesheet approved' : '❌ Timesheet returned'}: ${projectName}`,
    message: isApproved
      ? `${week} was approved.`
      : `${week} needs revisions.${rejectionReason && ` Reason: ${rejectionReason}`}`,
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

interface ContractSigned extends ProjectEvent {
  contractId?: string
  contractorName?: string
  fullySigned?: boolean
  /** Of whoever is told: only the contractor gets one. */
  hasTimesheet?: boolean
}

export function notifyContractSigned(event: ContractSigned) {
  const {
    projectId,
    projectName,
    contractorName,
    contractId,
    fullySigned = false,
    hasTimesheet = true,
  } = event
  const type = fullySigned ? 'contract_fully_signed' : 'contract_signed'
  return notificationAddHandler({
    id: fixedId(type, contractId),
    type,
    title: fullySigned
      ? `📝 Contract fully signed — ${projectName}`
      : `✍️ Contract signed by ${contractorName || 'crew member'} — ${projectName}`,
    message: fullySigned
      ? `Both parties have signed.${hasTimesheet ? ' Timesheet was auto-created.' : ''}`
      : `${contractorName || 'A crew member'} signed their contract. Open the Contracts tab to countersign.`,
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

export function notifyCrewAccepted(event: { byUserName?: string; byUserEmail?: string }) {
  const { byUserName, byUserEmail } = event
  const person = byUserEmail || byUserName
  return notificationAddHandler({
    id: fixedId('crew_accepted', person),
    type: 'crew_accepted',
    title: `✅ ${byUserName || byUserEmail || 'Someone'} accepted your connection`,
    message: `You are now connected with ${byUserName || 'a crew member'}. You can share gear and manage permissions.`,
    metadata: { ...event, groupId: `crew_accepted:${person ?? ''}` },
  })
}
