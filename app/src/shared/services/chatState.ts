import { createStore } from 'zustand/vanilla'

interface ChatState {
  /** The project whose chat is open. */
  openProjectId: string | null
  /** Messages that this person has not seen yet, by project. */
  unread: Readonly<Record<string, number>>
}

export const chatState = createStore<ChatState>(() => ({ openProjectId: null, unread: {} }))

export const openChat = (projectId: string): void => chatState.setState({ openProjectId: projectId })
export const closeChat = (): void => chatState.setState({ openProjectId: null })

export const setUnreadMessages = (projectId: string, count: number): void =>
  chatState.setState(({ unread }) => ({ unread: { ...unread, [projectId]: count } }))
