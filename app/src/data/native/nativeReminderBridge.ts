import { reportWarn } from '@/shared/services/logger'
import { loadPlugin } from '@/shared/services/native'

interface LocalNotificationsPlugin {
  schedule: (options: { notifications: object[] }) => Promise<unknown>
  cancel: (options: { notifications: { id: number }[] }) => Promise<unknown>
}

interface NativeReminder {
  title: string
  body: string
  tag?: string
  projectId?: string
  route?: string
}

/** The phone knows its notifications by a number, which has to come out the same when one is taken back. */
function idOf({ tag, projectId }: Pick<NativeReminder, 'tag' | 'projectId'>, date: Date): number {
  let hash = 0
  for (const letter of `${tag ?? projectId ?? ''} ${date.getTime()}`)
    hash = (Math.imul(hash, 31) + letter.charCodeAt(0)) | 0
  return hash & 0x7fffffff
}

async function ask(task: (plugin: LocalNotificationsPlugin) => Promise<unknown>): Promise<void> {
  try {
    const plugin = await loadPlugin<LocalNotificationsPlugin>('LocalNotifications')
    if (plugin) await task(plugin)
  } catch (error) {
    reportWarn({ message: 'The phone refused a reminder', error, source: 'nativeReminderBridge' })
  }
}

/** Phones ring by themselves, whether the application is open or not. */
export const nativeReminderBridge = {
  schedule: (reminder: NativeReminder, date: Date) =>
    ask((plugin) => {
      const { title, body, route, projectId } = reminder
      const extra = { route, projectId }
      return plugin.schedule({
        notifications: [{ id: idOf(reminder, date), title, body, schedule: { at: date }, extra }],
      })
    }),
  cancel: (reminder: Pick<NativeReminder, 'tag' | 'projectId'>, date: Date) =>
    ask((plugin) => plugin.cancel({ notifications: [{ id: idOf(reminder, date) }] })),
}
