/*
 * Files one info notification under the given project, with the example text as title, message and
 * project name.
 */
import type { Example } from '../companions'
import { notificationCenterService } from '.'

export const example: Example = async ({ id }, text) => {
  await notificationCenterService.addNotification({
    type: 'info',
    title: text,
    message: text,
    projectId: id,
    projectName: text,
  })
}
