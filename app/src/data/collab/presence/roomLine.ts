import { collabChannelManager } from '../collabChannelManager'

/** How the pages of one project talk to each other. Nothing of the project itself goes this way. */
export interface RoomLine {
  hear(event: string, listener: (message: Record<string, unknown>) => void): () => void
  send(event: string, message: object): void
  onJoined(listener: () => void): () => void
}

export const openRoomLine = (projectId: string): RoomLine => ({
  hear: (event, listener) =>
    collabChannelManager.subscribeProjectBroadcast(projectId, event, ({ payload }) => {
      if (payload && typeof payload === 'object') listener(payload as Record<string, unknown>)
    }),
  send: (event, message) => collabChannelManager.sendProjectBroadcast(projectId, event, message),
  onJoined: (listener) => collabChannelManager.onProjectChannelJoined(projectId, listener),
})

/** One open page of a person. */
export interface PageSelf {
  uid: string
  instanceId: string
}

/** Who sent a message, as they say. Null where it names nobody, or came from this very page. */
export function senderOf(message: Record<string, unknown>, self: PageSelf): PageSelf | null {
  const { uid, instanceId } = message
  if (typeof uid !== 'string' || typeof instanceId !== 'string') return null
  return uid && instanceId && instanceId !== self.instanceId ? { uid, instanceId } : null
}
