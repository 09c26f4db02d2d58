/*
 * Keeps the number of waiting files in inboxState up to date from the start on. Records are
 * counted on every platform; on native ones the staged files are added and counted again on each
 * change.
 */
import { getRecords, subscribeToRecords } from '@/core/records'
import { sharedDocuments } from '@/data/records/sharedDocuments'
import { eventBus } from '@/shared/services/eventBus'
import { inboxState } from '@/shared/services/inboxState'
import { reportWarn } from '@/shared/services/logger'
import { isNativePlatform } from '@/shared/services/native'

/** Counts what waits in the inbox. Only phones can have files that are on the device alone. */
export default function countSharedFiles(): void {
  // Remembers the last staged ids, so a change in the records can be counted without reading the
  // device again.
  let staged: string[] = []
  // A file may be both staged and in the records. The set counts it once: staged a and b with
  // records b and c make 3.
  const count = () =>
    inboxState.setState({
      waiting: new Set([...staged, ...getRecords(sharedDocuments).map(({ id }) => id)]).size,
    })
  const countStaged = async () => {
    const { listStagedFiles } = await import('@/data/share')
    staged = (await listStagedFiles()).map(({ id }) => id)
    count()
  }
  const start = () =>
    void countStaged().catch((error: unknown) =>
      reportWarn({ message: 'Shared files could not be counted', error, source: 'countSharedFiles' }),
    )
  // The records count at once, before the slower look at the device.
  count()
  subscribeToRecords([sharedDocuments.key], count)
  if (!isNativePlatform()) return
  start()
  eventBus.subscribe('share:staged-changed', start)
}
