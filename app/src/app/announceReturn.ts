import { notifyProjectSync } from '@/data/notifications/factories'
import { translate } from '@/i18n'
import { eventBus } from '@/shared/services/eventBus'
import { showToast } from '@/shared/services/showToast'
import type { Project } from '@/types'

/** Tells why a project is there again that was deleted here for good. */
export function announceReturn({ id, name }: Pick<Project, 'id' | 'name'>): void {
  showToast({
    type: 'info',
    persist: true,
    title: translate('sync.returned.title', '“{name}” is back', { name }),
    message: translate(
      'sync.returned.text',
      'You had deleted it here, but it was edited or restored elsewhere. So nothing is lost. Delete it again if you no longer need it.',
    ),
    action: {
      label: translate('sync.returned.open', 'Open the project'),
      onClick: () => eventBus.publish('page:open', { to: `/project/${id}` }),
    },
  })
  void notifyProjectSync({ projectId: id, projectName: name, changeType: 'returned' })
}
