import type { AppNotification } from '@/types'

const text = (value: unknown) => (typeof value === 'string' ? value : '')

/** Only within the application: another browser, or another person, may have written it. */
const ownRoute = (route: string) => (/^\/(?![/\\])/.test(route) ? route : '')

/** Where a notification leads; empty where there is nothing to open. */
export function routeForNotification({ type, projectId, metadata }: AppNotification): string {
  const inviteId = text(metadata.inviteId)
  if (type === 'invite' || inviteId) return inviteId ? `/invites?id=${encodeURIComponent(inviteId)}` : '/'
  if (metadata.action === 'delete' && metadata.permanent) return ''
  const route = ownRoute(text(metadata.route))
  if (route) return route
  return projectId ? `/project/${encodeURIComponent(projectId)}` : ''
}
