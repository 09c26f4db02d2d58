import { reportWarn } from '@/shared/services/logger'
import { isNativePlatform, loadPlugin } from '@/shared/services/native'
import { isRecord } from '@/shared/utils/plain'
import { type IncomingItem, type IntakeResult, intakeSharedFiles } from './intakeSharedFiles'

interface ShareReceiverPlugin {
  getReceived: () => Promise<unknown>
  /** Forgets these files, and none that came meanwhile; older shells do that by themselves. */
  markHandled?: (handled: { urls: string[] }) => Promise<void>
}

/** The shell tells the page about new files by this event of the window. */
const receivedEvent = 'kvrShareReceived'
const source = 'shareInboxService'

const textOf = (value: unknown) => (typeof value === 'string' ? value : undefined)

function itemsOf(answer: unknown): IncomingItem[] {
  const items = isRecord(answer) && Array.isArray(answer.items) ? answer.items : []
  return items.filter(isRecord).map(({ url, name, mimeType }) => ({
    url: textOf(url),
    name: textOf(name),
    mimeType: textOf(mimeType),
  }))
}

async function readBlob(url: string): Promise<Blob> {
  const response = await fetch(url)
  if (!response.ok) throw new Error(`The phone answered ${response.status}`)
  return response.blob()
}

interface ShareInboxOptions {
  onResult?: (result: IntakeResult) => void
  onFailure?: () => void
}

/** Takes in what people share from other applications of their phone. */
export const shareInboxService = {
  async initialise({ onResult, onFailure }: ShareInboxOptions = {}): Promise<(() => void) | null> {
    if (!isNativePlatform()) return null
    try {
      const plugin = await loadPlugin<ShareReceiverPlugin>('ShareReceiver')
      if (!plugin) throw new Error('The phone shell has no plugin for shared files')
      const take = async () => {
        try {
          const items = itemsOf(await plugin.getReceived())
          if (!items.length) return
          const result = await intakeSharedFiles(items, { readBlob })
          // The phone may forget the files only now: until they are kept here, it has to keep them.
          await plugin.markHandled?.({ urls: items.flatMap(({ url }) => url ?? []) })
          onResult?.(result)
        } catch (error) {
          reportWarn({ message: 'Failed to process shared intent', error, source })
          onFailure?.()
        }
      }
      // One after another: the phone answers the same files until they are marked.
      let running = take()
      const handle = () => {
        running = running.then(take)
      }
      window.addEventListener(receivedEvent, handle)
      return () => window.removeEventListener(receivedEvent, handle)
    } catch (error) {
      reportWarn({ message: 'Failed to initialize share inbox', error, source })
      return null
    }
  },
}
