import { translate } from '@/i18n'
import { eventBus } from '@/shared/services/eventBus'
import { notificationAddHandler } from '@/shared/services/notificationAddHandler'
import { showToast } from '@/shared/services/showToast'
import type { Project } from '@/types'

/** Tells why a project is there again that was deleted here for good. */
export function announceReturn({ id, name }: Pick<Project, 'id' | 'name'>): void {
  const title = translate('sync.returned.title', '“{name}” is back', { name })
  const message = translate(
    'sync.returned.text',
    'You had deleted it here, but it was edited or restored elsewhere. So nothing is lost. Delete it again if you no longer need it.',
  )
  const to = `/project/${id}`
  showToast({
    type: 'info',
    persist: true,
    title,
    message,
    action: {
      label: translate('sync.returned.open', 'Open the project'),
      onClick: () => eventBus.publish('page:open', { to }),
    },
  })
  void notificationAddHandler({
    id: `project_returned_${id}_${Date.now()}`,
    type: 'sync',
    title,
    message,
    metadata: { projectId: id, route: to },
  })
}
