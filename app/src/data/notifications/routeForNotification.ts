import { text } from '@/shared/utils/shape'
import type { AppNotification, Project } from '@/types'
import { rentalRequestTypes } from './notificationConfig'

const encoded = (value: unknown) => encodeURIComponent(text(value))

/** A route within the application, and no other: another browser, or another person, may have written it. */
const ownRoute = (route: string) => (/^\/(?![/\\])/.test(route) ? route : '')

/** Where a notification leads; empty where there is nothing to open. */
export function routeForNotification(
  notification: AppNotification | null | undefined,
  projects: readonly Pick<Project, 'id'>[] = [],
): string {
  if (!notification) return ''
  const { type, projectId, metadata } = notification
  const { inviteId, invoiceId, quoteId, gearId } = metadata
  const project = projects.find(({ id }) => id === projectId)
  const isAccepted = type === 'invite' && project
  if ((type === 'invite' || inviteId) && !isAccepted)
    return text(inviteId) ? `/invites?id=${encoded(inviteId)}` : '/'
  if (metadata.action === 'delete' && metadata.permanent) return ''
  const route = ownRoute(text(metadata.route))
  if (route) return route
  if (text(invoiceId)) return `/accounting/invoices/${encoded(invoiceId)}`
  if (text(quoteId)) return `/accounting/quotes/${encoded(quoteId)}`
  if (type === 'maintenance' && text(gearId)) return `/owned-gear?focus=gear:${encoded(gearId)}`
  if (type === 'insurance_expiry') return '/insurance'
  if (type === 'policy_expiry') return `/insurance?focus=insured:${encoded(gearId)}`
  if (type === 'subrental_status' || rentalRequestTypes.has(type)) return '/subrentals'
  if (type === 'crew_request' || type === 'crew_accepted') return '/contacts?tab=crew'
  // The project is named by its id: somebody else's may have the same name, and with it the same short address.
  return projectId ? `/project/${encodeURIComponent(projectId)}` : ''
}
