import { collabChannelManager, type TableBinding } from './collabChannelManager'

/** Hears of a project's rows as they are written, and each time that some may have been missed. */
export function followProjectRows<Row>(
  projectId: string,
  { event, table }: Pick<TableBinding, 'event' | 'table'>,
  onRow: (row: Row) => void,
  onMissed: () => void,
): () => void {
  const binding = { event, table, filter: `project_id=eq.${projectId}` }
  const stopHearing = collabChannelManager.subscribeProjectTable(projectId, binding, ({ new: row }) =>
    onRow(row as Row),
  )
  const stopListening = collabChannelManager.onProjectChannelJoined(projectId, onMissed)
  return () => {
    stopListening()
    stopHearing()
  }
}
