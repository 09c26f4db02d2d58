import { createStore } from 'zustand/vanilla'

/** A row or a category of the gear list. */
export interface CommentPlace {
  projectId: string
  /** A card of the gear list may stand for several categories. What is new goes to the first. */
  ids: readonly string[]
  name: string
  /** Set for a single row: people can ask for a change of it. */
  isItem?: boolean
}

/** Which requests are shown, and for which row somebody is about to ask. */
export interface RequestsPlace {
  projectId: string
  itemId?: string | undefined
}

interface TalkState {
  comments: CommentPlace | null
  requests: RequestsPlace | null
}

/** What members of a shared project write to each other besides the chat, where it is open. */
export const talkState = createStore<TalkState>(() => ({ comments: null, requests: null }))

export const openComments = (place: CommentPlace): void =>
  talkState.setState({ comments: place, requests: null })
export const openRequests = (place: RequestsPlace): void =>
  talkState.setState({ requests: place, comments: null })
export const closeTalk = (): void => talkState.setState({ comments: null, requests: null })
